#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Service.h"
#include "engine/text/Font.h"

namespace Engine {

// The fonts that ship with the game, as "fonts/fonts.json" lists them: its own in several weights, then
// others that help out with letters that it lacks. Each is read when it is first needed.
class Fonts : public Service<Fonts> {
public:
    Fonts();

    // The game's own in the nearest weight that there is.
    Font& Own(int weight);
    // Takes in a font that somebody brings along, until the game ends. Texts with this for their weight have
    // its letters. None for a file that is no font.
    std::optional<int> Add(const std::filesystem::path& file);
    // The first of the others that has a letter; none when nobody has it.
    Font* OtherWith(char32_t codePoint);
    // What is shown then: a box.
    Letter& Missing() { return missing; }

private:
    struct Entry {
        std::string file;
        int weight = 0;
        float bolder = 0;
        std::unique_ptr<Font> font;
    };

    void Load();
    static Font& Open(Entry& entry);

    std::vector<Entry> own, others;
    bool isLoaded = false;
    Letter missing;
};

}  // namespace Engine
