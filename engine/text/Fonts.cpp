/*
 * Keeps the lists of fonts and opens each font the first time it is asked for. The first call of
 * Own or Add loads the lists, and from then on own has at least one entry, which Own relies on.
 * OtherWith searches only what is loaded, so one of those two has to come first, as FontFor does
 * it. Entries hold their Font by pointer, so references that were given out stay valid while the
 * lists grow.
 */
#include "engine/text/Fonts.h"

#include <hb.h>

#include <algorithm>
#include <cstdlib>

#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"
#include "engine/text/GlyphAtlas.h"

namespace Engine {
namespace {

struct Listed {
    static auto Fields() { return Members<&Listed::file, &Listed::weight, &Listed::bolder>(); }

    std::string file;
    int weight = 0;
    float bolder = 0;  // in ems
};

struct List {
    static auto Fields() { return Members<&List::own, &List::others>(); }

    std::vector<Listed> own, others;
};

}  // namespace

Fonts::Fonts() { missing.area = GlyphAtlas::AreaOf({0.06f, 0, 0.5f, 0.68f}); }

void Fonts::Load() {
    // Set before reading, so that a list that can't be read is logged once and not tried again.
    isLoaded = true;
    try {
        const std::optional<std::string> text = Content::Current().Text("fonts/fonts");
        if (!text) throw DataError("there is no such file");
        const auto list = ReadAs<List>(ParseJson(*text));
        for (const Listed& font : list.own) own.push_back({font.file, font.weight, font.bolder, nullptr});
        for (const Listed& font : list.others)
            others.push_back({font.file, font.weight, font.bolder, nullptr});
    } catch (const DataError& error) {
        LogError(error.Within("fonts/fonts.json").what());
    }
    // Texts keep their places even without a font: every letter is a box then.
    if (own.empty()) own.push_back({"", 0, 0, std::make_unique<Font>()});
}

Font& Fonts::Open(Entry& entry) {
    // A file that isn't found leaves a font without letters in the entry, so it too is looked for
    // and logged only once.
    if (!entry.font) {
        const auto file = Content::Current().Find("fonts/" + entry.file, {""});
        if (!file) LogError("There is no font '" + entry.file + "'");
        entry.font = file ? std::make_unique<Font>(*file, entry.bolder) : std::make_unique<Font>();
    }
    return *entry.font;
}

Font& Fonts::Own(int weight) {
    if (!isLoaded) Load();
    // Of two equally near weights the first in the list wins: with 400 before 700, 550 gives 400.
    return Open(*std::ranges::min_element(own, {},
                                          [&](const Entry& font) { return std::abs(font.weight - weight); }));
}

std::optional<int> Fonts::Add(const std::filesystem::path& file) {
    if (!isLoaded) Load();
    // Far from all weights that letters have.
    constexpr int first = 10'000;
    const auto known = std::ranges::find(own, file.string(), &Entry::file);
    if (known != own.end()) return known->weight;
    auto font = std::make_unique<Font>(file, 0);
    // HarfBuzz makes an empty face of data that it can't read, hence the count.
    if (hb_face_get_glyph_count(hb_font_get_face(font->Measures())) == 0) return std::nullopt;
    // With three fonts there already, the new one gets 10003. Own finds it by exactly that number,
    // while an ordinary 800 is still nearer to a 400.
    const int weight = first + static_cast<int>(own.size());
    own.push_back({file, weight, 0, std::move(font)});
    return weight;
}

Font* Fonts::OtherWith(char32_t codePoint) {
    for (Entry& other : others) {
        if (Font& font = Open(other); font.Has(codePoint)) return &font;
    }
    return nullptr;
}

}  // namespace Engine
