/*
 * Makes OGG files out of the files named on the command line, then brings the list up to date. A
 * score becomes one piece of music; any other file is read as recipes, with one sound per take.
 * Each result is levelled before it is written. The old list is only looked at once all files have
 * succeeded, so a failure among them leaves it as it was and removes nothing.
 */
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <set>
#include <sstream>
#include <stdexcept>

#include "Recipe.h"
#include "Score.h"
#include "Stereo.h"
#include "Synth.h"
#include "apps/command-line/CommandLine.h"

namespace fs = std::filesystem;
using namespace MakeSounds;

namespace {

constexpr const char* help = R"(make-sounds FOLDER LIST FILE...

Makes the game's sounds out of recipes and scores. Every sound becomes an OGG file in the folder. The list tells what was
made, so that a sound taken out of its recipe goes from the folder too.
)";

// All sounds come out alike; how loud each is in the game is said in its sound bank.
constexpr float soundLoudness = -16, shortStretch = 0.1f;
// Over its whole length music is a little softer than its loudest three seconds, and comes to -20.
constexpr float musicLoudness = -18.5f, longStretch = 3;

// A sound measured at -22 that should come to -16 is scaled by 10^(6/20), about 2. Peaks are bent
// last, because scaling afterwards would move them away from the height again.
void Level(Stereo& sound, float loudness, float stretch) {
    sound.Scale(std::pow(10.0f, (loudness - sound.Loudness(stretch)) / 20));
    sound.RoundOffPeaks(0.7f);
}

// Peeking at an empty file only marks its end, which doesn't count as a failure, so the result is
// an empty string. A file that didn't open has failed already and throws.
std::string ReadFile(const fs::path& path) {
    std::ifstream file(path);
    std::ostringstream text;
    // Of an empty one there is nothing to take.
    if (file.peek() != EOF) text << file.rdbuf();
    if (!file || !text) throw std::runtime_error("it can't be read");
    return std::move(text).str();
}

class Maker {
public:
    explicit Maker(fs::path folder) : folder(std::move(folder)) {}

    void Make(const fs::path& file) {
        if (file.extension() == ".score") {
            const Score score = Score::Read(ReadFile(file));
            Stereo music = score.Play();
            if (score.EndsOnce()) {
                Level(music, soundLoudness, shortStretch);
            } else {
                Level(music, musicLoudness, longStretch);
            }
            return Keep(music, file.stem());
        }
        for (const Recipe& recipe : book.Read(ReadFile(file))) {
            for (int take = 1; take <= recipe.takes; ++take) {
                Stereo sound = synth.Make(recipe, take);
                if (recipe.loop > 0) {
                    sound.Loop(recipe.loop);
                } else {
                    sound.Trim();
                }
                // Comes after looping or trimming, since both change what there is to measure.
                Level(sound, soundLoudness, shortStretch);
                Keep(sound, recipe.takes == 1 ? recipe.name : recipe.name + '-' + std::to_string(take));
            }
        }
    }

    const std::set<std::string>& Made() const { return made; }

private:
    // The name is noted before anything is written, so a second sound of that name throws and the
    // first one's file survives.
    void Keep(const Stereo& sound, const std::string& name) {
        if (!made.insert(name).second) throw std::runtime_error("there are two sounds called " + name);
        sound.Write(folder / (name + ".ogg"));
    }

    fs::path folder;
    RecipeBook book;
    Synth synth;
    std::set<std::string> made;
};

}  // namespace

int main(int count, char** words) try {
    CommandLine line(count, words, help);
    const fs::path folder = line.Text(), list = line.Text();
    fs::create_directories(folder);
    Maker maker(folder);
    do {
        const std::string file = line.Text();
        try {
            maker.Make(file);
        } catch (const std::exception& error) {
            std::cerr << file << ": " << error.what() << '\n';
            return 1;
        }
    } while (!line.IsOver());
    // Without a list, as on a first run, the loop ends at once. Reading must come before `now`
    // opens the same path, which empties it.
    std::ifstream before(list);
    for (std::string name; std::getline(before, name);) {
        if (!maker.Made().contains(name)) fs::remove(folder / (name + ".ogg"));
    }
    std::ofstream now(list);
    for (const std::string& name : maker.Made()) now << name << '\n';
    if (!now.flush()) throw std::runtime_error(list.string() + " can't be written");
    return 0;
} catch (const std::exception& error) {
    std::cerr << "make-sounds: " << error.what() << '\n';
    return 1;
}
