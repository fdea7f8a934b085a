#include <cstddef>
#include <cstdint>
#include <cstdlib>
#include <string>

#include "liveops/view/VideoReader.h"

using VUV::Liveops::DynamicRenderer::VideoReader;

// Whatever an offer calls a video has pictures of one size, or isn't shown.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const auto video = VideoReader::Open(std::string(reinterpret_cast<const char*>(data), size));
    if (!video) return 0;
    const Engine::Picture first = video->Next();
    for (int i = 0; i < 3; ++i) {
        const Engine::Picture next = video->Next();
        if (next.width != first.width || next.height != first.height) std::abort();
    }
    return 0;
}
