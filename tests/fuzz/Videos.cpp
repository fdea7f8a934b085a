#include <ogg/ogg.h>

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <string>

#include "liveops/view/VideoReader.h"

using VUV::Liveops::DynamicRenderer::VideoReader;

namespace {

// Each page of a stream has a sum, and one whose sum is wrong is passed over: nothing in it would ever be
// read.
void MendSums(std::string& film) {
    constexpr std::size_t head = 27;
    for (std::size_t at = 0; (at = film.find("OggS", at)) != film.npos && film.size() - at >= head;) {
        auto* const begin = reinterpret_cast<unsigned char*>(film.data() + at);
        const std::size_t parts = std::min<std::size_t>(begin[head - 1], film.size() - at - head);
        std::size_t size = 0;
        for (std::size_t i = 0; i < parts; ++i) size += begin[head + i];
        size = std::min(size, film.size() - at - head - parts);
        ogg_page page{begin, static_cast<long>(head + parts), begin + head + parts, static_cast<long>(size)};
        ogg_page_checksum_set(&page);
        at += head + parts + size;
    }
}

}  // namespace

// Whatever an offer calls a video has pictures of one size, or isn't shown.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    std::string film(reinterpret_cast<const char*>(data), size);
    MendSums(film);
    const auto video = VideoReader::Open(std::move(film));
    if (!video) return 0;
    const Engine::Picture first = video->Next();
    for (int i = 0; i < 3; ++i) {
        const Engine::Picture next = video->Next();
        if (next.width != first.width || next.height != first.height) std::abort();
    }
    return 0;
}
