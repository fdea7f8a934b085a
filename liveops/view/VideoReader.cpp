/*
 * Decodes a Theora video, held in memory as a whole, into pictures of red, green, blue and alpha.
 * Open has Begin hand the file to the Ogg library, read the headers and decode the first picture.
 * Next gives out that one, and on later calls decodes another packet first. When the packets run
 * out it calls Begin again with the same bytes, which is how the video repeats. All state of the
 * libraries sits in Stream, and Begin replaces it as a whole.
 */
#include "liveops/view/VideoReader.h"

#include <theora/theoradec.h>

#include <algorithm>
#include <cstring>
#include <utility>

namespace VUV::Liveops::DynamicRenderer {
namespace {

// Holds for the coded frame, which may be larger than the part that is shown.
constexpr unsigned longestSide = 2048;

// Clamped before the cast, because casting a float that a byte can't hold is undefined.
std::uint8_t ToByte(float value) { return static_cast<std::uint8_t>(std::clamp(value, 0.0f, 255.0f)); }

// Brightness, and how far from it blue and red are. Those may come for several pixels at once.
Engine::Picture ToPicture(const th_info& info, th_ycbcr_buffer planes) {
    Engine::Picture picture(static_cast<int>(info.pic_width), static_cast<int>(info.pic_height));
    // Shifts for the two colour planes: 4:4:4 has them in full, 4:2:2 halves the columns, 4:2:0
    // the rows as well. There pixel (5, 3) takes its colour from sample (2, 1).
    const int narrower = info.pixel_fmt == TH_PF_444 ? 0 : 1, lower = info.pixel_fmt == TH_PF_420 ? 1 : 0;
    const auto at = [&](int plane, int x, int y) {
        const th_img_plane& part = planes[plane];
        // Rows are a stride apart, not a picture's width, and the stride is signed; hence the
        // signed offset.
        return part.data[static_cast<std::ptrdiff_t>(y) * part.stride + x];
    };
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            // The shown part may begin somewhere inside the coded frame.
            const int column = x + static_cast<int>(info.pic_x), row = y + static_cast<int>(info.pic_y);
            // Brightness runs from 16 to 235: 16 becomes 0, and 235 becomes 254.9, stored as 254.
            const float light = 1.164f * static_cast<float>(at(0, column, row) - 16);
            // 128 stands for no colour; with both at 128 the three channels are equal.
            const auto blue = static_cast<float>(at(1, column >> narrower, row >> lower) - 128);
            const auto red = static_cast<float>(at(2, column >> narrower, row >> lower) - 128);
            std::uint8_t* pixel = picture.At(x, y);
            pixel[0] = ToByte(light + 1.596f * red);
            pixel[1] = ToByte(light - 0.392f * blue - 0.813f * red);
            pixel[2] = ToByte(light + 2.017f * blue);
            pixel[3] = 255;
        }
    }
    return picture;
}

}  // namespace

// What the library knows of a file that is read from its beginning.
struct VideoReader::Stream {
    Stream() {
        ogg_sync_init(&sync);
        th_info_init(&info);
        th_comment_init(&comment);
    }
    ~Stream() {
        if (decoder) th_decode_free(decoder);
        th_setup_free(setup);
        th_comment_clear(&comment);
        th_info_clear(&info);
        // The packets are set up in Read, once a stream is found, so they are cleared only then.
        if (hasPackets) ogg_stream_clear(&packets);
        ogg_sync_clear(&sync);
    }

    // The next packet of the video.
    bool Read(ogg_packet& packet) {
        // Takes packets from the pages it already has, and fetches another page when no whole
        // packet is ready.
        while (!hasPackets || ogg_stream_packetout(&packets, &packet) != 1) {
            ogg_page page;
            const int found = ogg_sync_pageout(&sync, &page);
            // The file was handed over in one piece, so no further page means its end.
            if (found == 0) return false;
            // Bytes were skipped in search of a page; the next try may find one.
            if (found < 0) continue;
            if (!hasPackets && ogg_page_bos(&page)) {
                // Each stream introduces itself with its first packet.
                ogg_stream_init(&packets, ogg_page_serialno(&page));
                hasPackets = true;
                ogg_stream_pagein(&packets, &page);
                ogg_packet first;
                // Peeking leaves the packet in place, so that Begin still gets it as the first
                // header.
                if (ogg_stream_packetpeek(&packets, &first) == 1 && IsVideo(first)) continue;
                // Some other stream, such as sound: let go, so that the next one that begins can
                // be tried.
                ogg_stream_clear(&packets);
                hasPackets = false;
            } else if (hasPackets) {
                // Pages of other streams are refused.
                ogg_stream_pagein(&packets, &page);
            }
        }
        return true;
    }

    static bool IsVideo(const ogg_packet& packet) {
        return packet.bytes > 7 && std::memcmp(packet.packet, "\x80theora", 7) == 0;
    }

    ogg_sync_state sync{};
    ogg_stream_state packets{};
    bool hasPackets = false;
    th_info info{};
    th_comment comment{};
    th_setup_info* setup = nullptr;
    th_dec_ctx* decoder = nullptr;
    // The first picture wasn't shown yet.
    bool isFresh = true;
};

VideoReader::VideoReader(std::string file) : file(std::move(file)) {}
// Stands here because destroying the Stream needs its full type, which the header doesn't have.
VideoReader::~VideoReader() = default;

std::unique_ptr<VideoReader> VideoReader::Open(std::string file) {
    std::unique_ptr<VideoReader> reader(new VideoReader(std::move(file)));
    return reader->Begin() ? std::move(reader) : nullptr;
}

bool VideoReader::Begin() {
    // A fresh Stream frees the earlier one with its decoder, so reading starts over.
    stream = std::make_unique<Stream>();
    char* const room = ogg_sync_buffer(&stream->sync, static_cast<long>(file.size()));
    if (file.empty() || room == nullptr) return false;
    std::memcpy(room, file.data(), file.size());
    ogg_sync_wrote(&stream->sync, static_cast<long>(file.size()));
    ogg_packet packet;
    int header = 1;
    // The result is positive for a header, zero for the first packet of pictures and negative for
    // an error. When the loop ends with zero, the packet still holds that first picture.
    while (header > 0) {
        if (!stream->Read(packet)) return false;
        header = th_decode_headerin(&stream->info, &stream->comment, &stream->setup, &packet);
    }
    const th_info& info = stream->info;
    // SecondsAPicture divides by the numerator, so a zero is turned away here.
    const bool isShown = info.pic_width > 0 && info.pic_height > 0 && info.fps_numerator > 0;
    if (header < 0 || !isShown || std::max(info.frame_width, info.frame_height) > longestSide) return false;
    stream->decoder = th_decode_alloc(&info, stream->setup);
    // Behind the headers comes the first picture, and until it is read there is none at all. A later one that
    // is broken leaves the one before.
    return stream->decoder && th_decode_packetin(stream->decoder, &packet, nullptr) == 0;
}

float VideoReader::SecondsAPicture() const {
    // 30000 / 1001 pictures a second give about 0.0334 seconds.
    return static_cast<float>(stream->info.fps_denominator) / static_cast<float>(stream->info.fps_numerator);
}

Engine::Picture VideoReader::Next() {
    // Begin has already decoded the first picture; without this flag it would be passed over.
    if (!std::exchange(stream->isFresh, false)) {
        ogg_packet packet;
        if (stream->Read(packet)) {
            th_decode_packetin(stream->decoder, &packet, nullptr);
        } else {
            Begin();
            // This call shows the first picture itself, and the next one must move on.
            stream->isFresh = false;
        }
    }
    th_ycbcr_buffer planes;
    // The planes point into the decoder's own memory, so they are copied out before another packet
    // goes in.
    th_decode_ycbcr_out(stream->decoder, planes);
    return ToPicture(stream->info, planes);
}

}  // namespace VUV::Liveops::DynamicRenderer
