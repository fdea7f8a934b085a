#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <span>
#include <vector>

struct hb_blob_t;

namespace Engine {

// Pictures of a font's letters that were drawn when the game was built, so that the first text with them
// needn't wait. They lie in a file beside the font, of which only what is looked at comes into memory.
class DrawnLetters {
public:
    using Pixels = std::vector<std::uint8_t>;

    // Without the file there are none.
    explicit DrawnLetters(const std::filesystem::path& file);
    ~DrawnLetters();
    DrawnLetters(const DrawnLetters&) = delete;
    DrawnLetters& operator=(const DrawnLetters&) = delete;

    // By the letter's number within the font; nothing when it wasn't drawn.
    std::span<const std::uint8_t> Find(std::uint32_t glyph) const;
    static void Write(const std::filesystem::path& file, const std::map<std::uint32_t, Pixels>& pictures);

private:
    // Of these the file has one for each letter, in order, before the pictures.
    struct Entry {
        std::uint32_t glyph, begin, end;
    };

    hb_blob_t* file;
    std::span<const std::uint8_t> bytes;
    std::span<const Entry> entries;
};

}  // namespace Engine
