/*
 * Turns recipe text into a list of sounds made of layers. RecipeBook::Read goes line by line: a
 * head line opens a recipe, and the lines after it become its layers through ReadLayer, which
 * finds what the first word names and then takes the rest as options or pitches. Words is the
 * cursor both share, so that a keyword can take the values behind it. A finished part leaves the
 * list for a map that lasts beyond the call, so a part has to stand before the layers that use it.
 * Errors are thrown from deep inside and get their line number in Read.
 */
#include "Recipe.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <sstream>
#include <stdexcept>

#include "Instruments.h"

namespace MakeSounds {
namespace {

// Cuts the word at each '>' and reads the pieces as pitches, so "3k>800>2k" gives 3000, 800 and
// 2000. An empty piece, as in "400>", is no pitch and spoils the whole word. A single 0 passes,
// but not as one of several points, since At divides by them. A sweep that is returned has at
// least one point.
std::optional<Sweep> ReadSweep(std::string_view word) {
    Sweep sweep;
    while (true) {
        const std::size_t end = word.find('>');
        const std::optional<float> point = ReadPitch(word.substr(0, end));
        if (!point) return std::nullopt;
        sweep.points.push_back(*point);
        // From nothing no ratio leads on, nor to it.
        if (sweep.points.size() > 1 && std::ranges::count(sweep.points, 0) > 0) return std::nullopt;
        if (end == word.npos) return sweep;
        word.remove_prefix(end + 1);
    }
}

Sweep SweepOf(const std::string& word) {
    const std::optional<Sweep> sweep = ReadSweep(word);
    if (!sweep) throw std::runtime_error("'" + word + "' is no pitch");
    return *sweep;
}

// The words that follow a keyword.
class Words {
public:
    // Keeps a reference, so the list must outlive this object. A copy reads the same list but
    // moves on by itself.
    explicit Words(const std::vector<std::string>& words) : words(words) {}

    bool AtEnd() const { return next == words.size(); }
    const std::string& Take() {
        // The last word of the line is the one left waiting, so it is named. The list must not be
        // empty; Read skips lines without words.
        if (AtEnd()) throw std::runtime_error("'" + words.back() + "' lacks its value");
        return words[next++];
    }
    float Time() { return ReadTime(Take()); }
    float Number() { return ReadNumber(Take()); }

private:
    const std::vector<std::string>& words;
    std::size_t next = 0;
};

using Option = std::function<void(Layer&, Words&)>;
// Each option takes exactly the values it needs, which leaves the cursor on the next keyword.
// Where there are two, the comma fixes their order: "tremble 6 3" sets the rate to 6 and the depth
// to 3.
const std::map<std::string, Option, std::less<>> options{
    {"at", [](Layer& l, Words& w) { l.at = w.Time(); }},
    {"times", [](Layer& l, Words& w) { l.times = static_cast<int>(w.Number()); }},
    {"every", [](Layer& l, Words& w) { l.every = w.Time(); }},
    {"scatter", [](Layer& l, Words& w) { l.scatter = w.Time(); }},
    {"spread", [](Layer& l, Words& w) { l.spread = w.Number(); }},
    {"climb", [](Layer& l, Words& w) { l.climb = w.Number(); }},
    {"swell", [](Layer& l, Words& w) { l.swell = w.Number(); }},
    {"level", [](Layer& l, Words& w) { l.level = w.Number(); }},
    {"up", [](Layer& l, Words& w) { l.up = w.Number(); }},
    {"down", [](Layer& l, Words& w) { l.up = -w.Number(); }},
    {"attack", [](Layer& l, Words& w) { l.attack = w.Time(); }},
    {"for", [](Layer& l, Words& w) { l.hold = w.Time(); }},
    {"decay", [](Layer& l, Words& w) { l.decay = w.Time(); }},
    {"fade", [](Layer& l, Words& w) { l.fade = w.Time(); }},
    {"low", [](Layer& l, Words& w) { l.low = SweepOf(w.Take()); }},
    {"high", [](Layer& l, Words& w) { l.high = SweepOf(w.Take()); }},
    {"band", [](Layer& l, Words& w) { l.band = SweepOf(w.Take()); }},
    {"width", [](Layer& l, Words& w) { l.width = w.Number(); }},
    {"glide", [](Layer& l, Words& w) { l.glide = w.Time(); }},
    {"tremble", [](Layer& l, Words& w) { l.trembleRate = w.Number(), l.trembleDepth = w.Number(); }},
    {"vibrato", [](Layer& l, Words& w) { l.vibratoRate = w.Number(), l.vibratoDepth = w.Number(); }},
};

const std::map<std::string, Layer::Kind, std::less<>> kinds{
    {"sine", Layer::Kind::Sine},
    {"triangle", Layer::Kind::Triangle},
    {"saw", Layer::Kind::Saw},
    {"noise", Layer::Kind::Noise},
};

// Words comes by value, but ReadHead alone uses that copy. The first word is already known to be
// "sound" or "part"; the second is taken as the name, whatever it is, and only then do options
// begin.
Recipe ReadHead(Words words) {
    Recipe recipe;
    recipe.isPart = words.Take() == "part";
    recipe.name = words.Take();
    while (!words.AtEnd()) {
        const std::string& word = words.Take();
        if (word == "takes") {
            recipe.takes = static_cast<int>(words.Number());
        } else if (word == "room") {
            recipe.room = words.Number();
        } else if (word == "loop") {
            recipe.loop = words.Time();
        } else {
            throw std::runtime_error("'" + word + "' means nothing here");
        }
    }
    return recipe;
}

}  // namespace

float Sweep::At(float at) const {
    // Places the moment among the points: with 3000, 800 and 2000, 0.75 gives place 1.5, halfway
    // from 800 to 2000, and the result is 800 * 2.5^0.5, about 1265. There must be at least one
    // point, or size() - 1 wraps around.
    const float place = std::clamp(at, 0.0f, 1.0f) * static_cast<float>(points.size() - 1);
    const auto from = std::min(static_cast<std::size_t>(place), points.size() - 1);
    // At the very end both indices are the last point and the exponent is 0. The same holds for a
    // single point, even 0, because pow gives 1 for an exponent of 0 whatever the base.
    const std::size_t to = std::min(from + 1, points.size() - 1);
    return points[from] * std::pow(points[to] / points[from], place - static_cast<float>(from));
}

std::optional<float> ReadPitch(std::string_view word) {
    if (word.empty()) return std::nullopt;
    if (word[0] >= '0' && word[0] <= '9') {
        const bool thousands = word.back() == 'k';
        if (thousands) word.remove_suffix(1);
        if (word.find_first_not_of("0123456789.") != word.npos) return std::nullopt;
        return std::stof(std::string(word)) * (thousands ? 1000 : 1);
    }
    // The place of a letter in this string is its distance from C in semitones; the blanks stand
    // for the black keys. "A4" gives 9, and 261.6256 * 2^(9/12) is 440. "F#3" gives 5 + 1 - 12 =
    // -6, about 185.
    constexpr std::string_view letters = "C D EF G A B";
    const std::size_t step = letters.find(word[0]);
    // A blank would be found among the letters, so it is turned away by itself.
    if (step == letters.npos || word[0] == ' ') return std::nullopt;
    const bool isSharp = word.size() == 3 && word[1] == '#';
    if (word.size() != (isSharp ? 3u : 2u) || word.back() < '0' || word.back() > '9') return std::nullopt;
    const int semitones = static_cast<int>(step) + (isSharp ? 1 : 0) + 12 * (word.back() - '4');
    return 261.6256f * std::exp2(static_cast<float>(semitones) / 12);
}

float ReadNumber(const std::string& word) {
    std::size_t end = 0;
    float number = 0;
    // When stof throws, `end` stays 0 and the check below reports it in our own words. That check
    // also refuses leftovers, as in "12x".
    try {
        number = std::stof(word, &end);
    } catch (const std::exception&) {
    }
    if (end == 0 || end != word.size()) throw std::runtime_error("'" + word + "' is no number");
    return number;
}

float ReadTime(const std::string& word) {
    // "ms" has to be tried first: "60ms" ends with "s" too and would leave "60m", which is no
    // number.
    if (word.ends_with("ms")) return ReadNumber(word.substr(0, word.size() - 2)) / 1000;
    if (word.ends_with("s")) return ReadNumber(word.substr(0, word.size() - 1));
    throw std::runtime_error("'" + word + "' is no time: write 60ms or 0.4s");
}

Layer RecipeBook::ReadLayer(const std::vector<std::string>& list) const {
    Words words(list);
    Layer layer;
    layer.of = words.Take();
    // The first match wins, so a part hides a material or an instrument of the same name, but
    // never one of the basic kinds.
    if (const auto kind = kinds.find(layer.of); kind != kinds.end()) {
        layer.kind = kind->second;
    } else if (const auto part = parts.find(layer.of); part != parts.end()) {
        layer.kind = Layer::Kind::Part;
        layer.part = part->second;
    } else if (FindMaterial(layer.of)) {
        layer.kind = Layer::Kind::Struck;
    } else if (FindInstrument(layer.of)) {
        layer.kind = Layer::Kind::Played;
    } else {
        throw std::runtime_error("nothing is called '" + layer.of + "'");
    }
    while (!words.AtEnd()) {
        const std::string& word = words.Take();
        if (const auto option = options.find(word); option != options.end()) {
            option->second(layer, words);
        } else {
            layer.pitches.push_back(SweepOf(word));
        }
    }
    const bool needsPitch = layer.kind != Layer::Kind::Noise && layer.kind != Layer::Kind::Part;
    // Throws in both wrong cases: a pitch is needed and there is none, or none is needed and there
    // is one.
    if (needsPitch == layer.pitches.empty()) {
        throw std::runtime_error("'" + layer.of + (needsPitch ? "' lacks a pitch" : "' takes no pitch"));
    }
    return layer;
}

std::vector<Recipe> RecipeBook::Read(std::string_view text) {
    std::vector<Recipe> recipes;
    std::istringstream lines{std::string(text)};
    std::string line;
    // A part is complete only when the next head or the end of the text comes, so it is put away
    // then. Until that moment it can't be found under its name, and so can't contain itself. A
    // later part of the same name replaces it for new layers; those read before keep the old one
    // through their pointer.
    const auto keepPart = [&] {
        if (recipes.empty() || !recipes.back().isPart) return;
        parts[recipes.back().name] = std::make_shared<const Recipe>(recipes.back());
        recipes.pop_back();
    };
    for (int number = 1; std::getline(lines, line); ++number) {
        std::istringstream letters(line);
        std::vector<std::string> words;
        for (std::string word; letters >> word;) words.push_back(word);
        // Only a '#' at the start of the first word makes a remark, so "F#3" further on is left
        // alone.
        if (words.empty() || words[0].starts_with('#')) continue;
        try {
            if (words[0] == "sound" || words[0] == "part") {
                keepPart();
                recipes.push_back(ReadHead(Words(words)));
            } else if (recipes.empty()) {
                throw std::runtime_error("a sound begins with 'sound' and its name");
            } else {
                recipes.back().layers.push_back(ReadLayer(words));
            }
        } catch (const std::exception& error) {
            throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
        }
    }
    // No head follows the last recipe, so a part there would otherwise be returned as a sound.
    keepPart();
    return recipes;
}

}  // namespace MakeSounds
