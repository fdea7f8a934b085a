#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace MakeSounds {

// A number that may travel while a sound lasts: "C5", "400>2500", "3k>800>2k". It moves by ratios, as pitches
// do.
struct Sweep {
    std::vector<float> points;

    // `at` goes from 0 to 1.
    float At(float at) const;
};

struct Recipe;

// One layer of a sound: what is heard, how it begins and ends, and when. Times are in seconds, levels in
// decibels, pitches in hertz, and steps between pitches in semitones.
struct Layer {
    enum class Kind { Sine, Triangle, Saw, Noise, Struck, Played, Part };

    Kind kind = Kind::Sine;
    std::string of;  // the material struck, or the instrument played
    std::shared_ptr<const Recipe> part;
    std::vector<Sweep> pitches;  // one hit each

    float at = 0;
    int times = 1;
    float every = 0;    // from hit to hit
    float scatter = 0;  // hits fall at random within this time instead
    float spread = 0;   // and at random this far from their pitch
    float climb = 0;    // each hit is so much higher than the one before
    float swell = 0;    // and so much louder

    float level = 0;
    float up = 0;

    float attack = 0.001f;
    float hold = 0;
    // Ends like something struck, quickly and then slowly, or like a breath.
    float decay = 0;
    float fade = 0;

    std::optional<Sweep> low, high, band;  // what is let through: below, above, around
    float width = 1;                       // of the band, in octaves
    float glide = 0;                       // how long all that travels takes; 0: the whole length
    float trembleRate = 0, trembleDepth = 0;
    float vibratoRate = 0, vibratoDepth = 0;
};

// A sound to be made, or a part that others are built from.
struct Recipe {
    std::string name;
    bool isPart = false;
    int takes = 1;
    float room = 0;
    float loop = 0;  // seconds after which it begins again; 0: it ends
    std::vector<Layer> layers;
};

// Reads recipes as they stand in a file; lines that begin with # are remarks:
//
//     part tap                          something to build with
//         wood G4 decay 70ms
//
//     sound button room 0.1             becomes button.ogg
//         tap                           the part as it is
//         tap up 5 at 60ms level -6     again, a fourth higher, later and softer
//         bell C6 E6 G6 every 50ms      three bells, one after the other
//         noise band 400>3k fade 200ms  a breath of air that rises
//
// Parts stay known to the files read after.
class RecipeBook {
public:
    // Throws std::runtime_error, which names the line.
    std::vector<Recipe> Read(std::string_view text);

private:
    Layer ReadLayer(const std::vector<std::string>& words) const;

    std::map<std::string, std::shared_ptr<const Recipe>> parts;
};

// "C5", "F#3", "440", "2.5k"; none for anything else.
std::optional<float> ReadPitch(std::string_view word);
// "60ms", "0.4s"; throws for anything else.
float ReadTime(const std::string& word);
float ReadNumber(const std::string& word);

}  // namespace MakeSounds
