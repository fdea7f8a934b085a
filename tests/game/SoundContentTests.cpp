/*
 * Checks the sounds that the game names against those that its content offers, by searching the
 * source tree with regular expressions and comparing the results with a real runtime. Names found
 * in code and data are posted to the audio manager, and the journal tells whether a sound came of
 * it. Recipes and scores are compared with the banks in both directions, so a file without a use
 * fails as does a use without a file. The journal is one for the whole process, which is why it's
 * reset before each test and emptied before each question.
 */
#include <gtest/gtest.h>

#include <fstream>
#include <regex>
#include <set>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "game/sound/AudioManager.h"
#include "game/sound/SoundComponents.h"

namespace Game {
namespace {

namespace fs = std::filesystem;
const fs::path source = LOOPRIDE_SOURCE;

// Calls back with each match of the pattern in the files of a folder and below it.
void Search(const fs::path& folder, const std::set<std::string>& endings, const std::regex& pattern,
            const std::function<void(const fs::path&, const std::smatch&)>& found) {
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file() || !endings.contains(entry.path().extension())) continue;
        // The matches point into this text, so a callback may use its match only until it returns.
        const std::string text = Engine::ReadWholeFile(entry.path()).value();
        for (std::sregex_iterator match(text.begin(), text.end(), pattern), end; match != end; ++match) {
            found(entry.path(), *match);
        }
    }
}

class SoundContentTest : public testing::Test {
protected:
    SoundContentTest() {
        Engine::Journal::Instance().Reset();
        Engine::Journal::Instance().SetEcho(false);
        // The types are registered first, because the next line builds an AudioManager from its
        // template.
        RegisterSoundComponents(runtime.componentTypes);
        manager = runtime.templates.Make("sound/AudioManager").Get<AudioManager>();
    }

    // Posts the key and looks for an entry of kind Sound among those written since. Without the
    // first TakeNew, a sound from an earlier key would make an unknown one look known.
    bool IsKnown(const std::string& key) {
        Engine::Journal::Instance().TakeNew();
        manager->PostEvent(key);
        for (const auto& entry : Engine::Journal::Instance().TakeNew()) {
            if (entry.kind == Engine::Journal::Kind::Sound) return true;
        }
        return false;
    }

    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {source / "content"}}};
    AudioManager* manager;
};

TEST_F(SoundContentTest, EverySoundNamedInCodeAndDataExists) {
    // Group 1 is the name without its quotes. The last character must be a letter or digit, so a
    // beginning such as "sfx_ui_", to be completed at run time, isn't taken for a key.
    const std::regex named("\"((play_)?(sfx|mus)_[a-z0-9_]*[a-z0-9])\"");
    const auto expectKnown = [&](const fs::path& file, const std::smatch& match) {
        EXPECT_TRUE(IsKnown(match[1])) << match[1] << " in " << file;
    };
    for (const char* room : {"game", "liveops", "support"}) {
        // A folder that doesn't exist is skipped, since the directory iterator would throw on it.
        if (fs::exists(source / room)) Search(source / room, {".cpp", ".h"}, named, expectKnown);
    }
    for (const char* folder : {"templates", "scenes", "animators"}) {
        if (fs::exists(source / "content" / folder)) {
            Search(source / "content" / folder, {".json"}, named, expectKnown);
        }
    }
}

TEST_F(SoundContentTest, BanksAndRecipesAgree) {
    // Works as a ledger: recipes and scores enter their files, each use by a bank strikes one out,
    // and what remains at the end is an error.
    std::map<std::string, std::string> files;  // those that the build makes, and whether they go round
    Search(source / "content/sounds/recipes", {".sounds"}, std::regex("\nsound (\\w+)([^\n]*)"),
           [&](const fs::path&, const std::smatch& match) {
               const std::string options = match[2];
               const std::string loops = options.find("loop") != options.npos ? "loop" : "once";
               std::smatch takes;
               const bool several = std::regex_search(options, takes, std::regex("takes (\\d+)"));
               // "sound pop takes 3" enters pop-1, pop-2 and pop-3, whereas a line without takes
               // enters the bare name.
               for (int take = 1; take <= (several ? std::stoi(takes[1]) : 1); ++take) {
                   files[match[1].str() + (several ? '-' + std::to_string(take) : "")] = loops;
               }
           });
    std::map<std::string, double> bars;
    // The tail [^]* also matches line breaks, so the match holds the rest of the score and "once"
    // can be looked for in it.
    const std::regex head("tempo (\\d+)\nbeats (\\d+)[^]*");
    Search(source / "content/sounds/music", {".score"}, head,
           [&](const fs::path& file, const std::smatch& match) {
               files[file.stem()] = match.str().find("\nonce") != std::string::npos ? "once" : "loop";
               // Seconds in a bar: 4 beats at tempo 120 give 4 * 60 / 120 = 2.
               bars[file.stem()] = std::stod(match[2]) * 60 / std::stod(match[1]);
           });

    const auto use = [&](const std::string& file, const Engine::Sound& sound) {
        // A file that nobody makes, or that was already struck out, reads as an empty string here.
        // That equals neither word, so the check fails for it too.
        EXPECT_EQ(files[file], sound.loop ? "loop" : "once") << file;
        files.erase(file);
    };
    for (const std::string& path : runtime.content.List("sounds/banks")) {
        for (const auto& [name, sound] : runtime.sound.Describe(fs::path(path).filename()).sounds) {
            for (int take = 1; take <= sound.takes; ++take) {
                use(sound.takes == 1 ? name : name + '-' + std::to_string(take), sound);
            }
            for (const auto& [state, file] : sound.byState.files) use(file, sound);
            // Recordings are as loud as they can be. Several of them at a time need room.
            if (sound.bus == "sfx") {
                EXPECT_LE(sound.volume, -3) << name;
            }
            if (sound.bar > 0) {
                EXPECT_NEAR(sound.bar, bars[name], 0.001) << "where " << name << " may change";
            }
        }
    }
    for (const auto& [file, loops] : files) ADD_FAILURE() << file << " is made, but no bank plays it";
}

TEST_F(SoundContentTest, TheSetsOfSoundsForEachSceneLoad) {
    for (const std::string& name : runtime.content.List("templates/sound")) {
        EXPECT_EQ(runtime.templates.Check(name), "");
        // List gives names such as "templates/sound/X", which Check takes whole, while Make wants
        // "sound/X".
        runtime.templates.Make(name.substr(std::string("templates/").size()));
    }
    runtime.RunFor(1);
    for (const auto& entry : Engine::Journal::Instance().TakeNew()) {
        // The journal hasn't been emptied since the fixture's reset, so a complaint from loading
        // fails the test as well as one from the second that was run.
        EXPECT_EQ(entry.kind, Engine::Journal::Kind::Sound) << entry.text;
    }
}

}  // namespace
}  // namespace Game
