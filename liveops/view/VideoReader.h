#pragma once

#include <memory>
#include <string>

#include "engine/draw/Picture.h"

namespace VUV::Liveops::DynamicRenderer {

// Reads the pictures of a video, a Theora stream in an Ogg file. Its sounds are passed over.
class VideoReader {
public:
    // The whole file. None for what is no such video, or larger than any screen.
    static std::unique_ptr<VideoReader> Open(std::string file);
    ~VideoReader();

    float SecondsAPicture() const;
    // After the last one comes the first.
    Engine::Picture Next();

private:
    struct Stream;

    explicit VideoReader(std::string file);
    bool Begin();

    std::string file;
    std::unique_ptr<Stream> stream;
};

}  // namespace VUV::Liveops::DynamicRenderer
