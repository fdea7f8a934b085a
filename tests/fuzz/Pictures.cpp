#include <cstddef>
#include <cstdint>
#include <cstdlib>

#include "engine/draw/Picture.h"

// Offers and web pages bring pictures along. Whatever can be read has all of its pixels.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const auto picture = Engine::Picture::From({data, size});
    if (picture && picture->pixels.size() != std::size_t(picture->width) * picture->height * 4) std::abort();
    return 0;
}
