/*
 * Loads the game's real content into a runtime and checks that its parts fit together: templates,
 * scenes, animators, lessons, pictures, and the rules that name pictures. Most tests list the
 * files of some folders, then either walk the raw JSON text by text or build the template and look
 * at its components. Templates that only serve as a beginning for others are found first, so that
 * tests can pass over what these may lack. The journal is shared by the whole process: the fixture
 * resets it before a test and fails the test afterwards if an error was written.
 */
#include <gtest/gtest.h>

#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "engine/animation/Animator.h"
#include "engine/animation/Timeline.h"
#include "engine/core/Journal.h"
#include "engine/data/Json.h"
#include "engine/frame/Runtime.h"
#include "engine/ui/AnimatedButton.h"
#include "game/level/popups/AtStake.h"
#include "game/park/section/SectionLook.h"
#include "game/startup/GameComponents.h"
#include "game/state/ProfilePictures.h"
#include "game/ui/GenericTimer.h"
#include "game/ui/ReadFirst.h"
#include "localization/LocalizedText.h"
#include "localization/Localizer.h"
#include "protocol/reward.pb.h"
#include "rules/Goods.h"
#include "rules/Parks.h"
#include "rules/ProfilePictures.h"

namespace Engine {
namespace {

// Looks at every file of the game's content: what it names has to be there.
class ContentTest : public testing::Test {
protected:
    ContentTest() {
        Journal::Instance().Reset();
        // Templates name their components, so the game's own have to be registered before a test
        // loads the first template.
        Game::RegisterGameComponents(runtime.componentTypes);
    }
    // Many faults in content are only written to the journal. Looking here turns them into
    // failures of the test that loaded the file, without a check of its own. The runtime is a
    // member and still alive at this point, so errors from its end aren't counted.
    ~ContentTest() override {
        for (const Journal::Entry& entry : Journal::Instance().TakeNew()) {
            EXPECT_NE(entry.kind, Journal::Kind::Error) << entry.text;
        }
    }

    // Calls `look(key, text)` for every text in a file; those in a list come with the list's key.
    template <class Look>
    static void ForEachText(const Json& json, const std::string& key, const Look& look) {
        // Keys themselves are never reported, nor are numbers and booleans. For {"look": ["a",
        // "b"]} the calls are ("look", "a") and ("look", "b"); an object inside a list goes back
        // to using its own keys.
        if (json.is_string()) look(key, json.get<std::string>());
        if (json.is_object()) {
            for (const auto& member : json.items()) ForEachText(member.value(), member.key(), look);
        }
        if (json.is_array()) {
            for (const Json& element : json) ForEachText(element, key, look);
        }
    }

    std::vector<std::string> Files(std::initializer_list<const char*> folders) const {
        std::vector<std::string> files;
        for (const char* folder : folders) {
            const std::vector<std::string> found = runtime.content.List(folder);
            // A wrong folder name would leave the tests with nothing to loop over, and they would
            // pass without having looked at anything.
            EXPECT_FALSE(found.empty()) << folder;
            files.insert(files.end(), found.begin(), found.end());
        }
        return files;
    }

    // Templates that serve others as a beginning, and may lack what they add.
    std::set<std::string> Beginnings() const {
        std::set<std::string> beginnings;
        for (const std::string& file : Files({"templates", "scenes"})) {
            ForEachText(ParseJson(*runtime.content.Text(file)), "",
                        [&](const std::string& key, const std::string& text) {
                            // The folder is put in front so that the result compares directly with
                            // the names from Files: "template": "a/B" becomes "templates/a/B".
                            if (key == "template") beginnings.insert("templates/" + text);
                        });
        }
        return beginnings;
    }

    Runtime runtime{{Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
};

TEST_F(ContentTest, EveryTemplateAndSceneLoads) {
    const std::set<std::string> beginnings = Beginnings();
    for (const std::string& file : Files({"templates", "scenes"})) {
        // Check answers with the fault as text, and an empty one means that the file loads. The
        // second argument makes allowance for a beginning.
        EXPECT_EQ(runtime.templates.Check(file, beginnings.contains(file)), "") << file;
    }
}

TEST_F(ContentTest, EveryAnimatorLoads) {
    const std::string folder = "animators/";
    for (const std::string& file : Files({"animators"})) {
        // The controllers are asked for by their name within the folder, so "animators/a/B" is cut
        // to "a/B". One without layers counts as not loaded.
        EXPECT_FALSE(runtime.animatorControllers.Get(file.substr(folder.size()))->layers.empty()) << file;
    }
}

TEST_F(ContentTest, AnimatorsAndTimelinesFindAllThatTheyMoveAndCall) {
    const std::string folder = "templates/";
    const std::set<std::string> beginnings = Beginnings();
    for (const std::string& file : Files({"templates"})) {
        // A beginning may lack the very objects that its animators move, as the templates built on
        // it add them.
        if (beginnings.contains(file)) continue;
        const SceneObject& original = runtime.templates.Get(file.substr(folder.size()));
        for (const Animator* animator : original.GetAllInChildren<Animator>(true)) {
            for (const std::string& fault : animator->Faults()) ADD_FAILURE() << file << ": " << fault;
        }
        for (Timeline* timeline : original.GetAllInChildren<Timeline>(true)) {
            EXPECT_EQ(timeline->Fault(), "") << file;
        }
    }
}

TEST_F(ContentTest, WhoeverSeesACloseButtonCanLeave) {
    const std::string folder = "templates/";
    const std::set<std::string> beginnings = Beginnings();
    for (const std::string& file : Files({"templates"})) {
        if (beginnings.contains(file)) continue;
        const SceneObject& original = runtime.templates.Get(file.substr(folder.size()));
        for (const AnimatedButton* button : original.GetAllInChildren<AnimatedButton>(true)) {
            // A button counts as seen only if it has this name and neither it nor an object above
            // it is switched off. IsActiveSelf knows just the object's own switch, hence the walk
            // up to the root. A close button in a hidden panel therefore passes without listeners.
            bool isSeen = button->Object().Name() == "CloseButton";
            for (const SceneObject* at = &button->Object(); at; at = at->Parent())
                isSeen &= at->IsActiveSelf();
            EXPECT_TRUE(!isSeen || button->onClick.HasListeners()) << file;
        }
    }
}

TEST_F(ContentTest, NothingElseWritesWhereTimeIsCounted) {
    const std::string folder = "templates/";
    for (const std::string& file : Files({"templates"})) {
        // Beginnings are looked at too: this test fails for something that is there, never for
        // something that is lacking.
        const SceneObject& original = runtime.templates.Get(file.substr(folder.size()));
        for (const Game::GenericTimer* timer : original.GetAllInChildren<Game::GenericTimer>(true)) {
            EXPECT_FALSE(timer->Get<Vuderaz::Localization::LocalizedText>())
                << file << ": " << timer->Object().Name() << " would be empty each time that it comes back";
        }
    }
}

TEST_F(ContentTest, WhoeverTapsOnBuysNothingUnread) {
    const std::string folder = "templates/";
    const std::set<std::string> beginnings = Beginnings();
    // A button that shows a currency takes some, but for these. Money has no picture, and one button for all;
    // and nobody can end a friendship.
    const std::map<std::string, std::string> others{
        {"PlayButton", "the level's fee: who is in a hurry plays"}};
    const auto isRed = [](const AnimatedButton* button) {
        // Only a picture on the button's own object counts, not one on its children. A button
        // without a picture isn't red.
        const auto* image = button->Get<Image>();
        return image && image->GetSprite() == Name("ui/btn-red");
    };
    const auto costs = [](const AnimatedButton* button) {
        const auto isCurrency = [](const Image* image) {
            return image->GetSprite() == Name("ui/ticket") || image->GetSprite() == Name("ui/coin");
        };
        const std::string& name = button->Object().Name();
        // Two names count as costing something even without a currency in sight. For all other
        // buttons, a ticket or coin somewhere below them decides.
        return name == "PayButton" || name == "AcceptButton" ||
               std::ranges::any_of(button->Object().GetAllInChildren<Image>(true), isCurrency);
    };
    for (const std::string& file : Files({"templates"})) {
        if (beginnings.contains(file)) continue;
        const SceneObject& original = runtime.templates.Get(file.substr(folder.size()));
        // Where something is at stake, it goes with the red button.
        const bool isAtStake = original.GetInChildren<Rivoze::Source::Match3::AtStake>(true);
        for (const AnimatedButton* button : original.GetAllInChildren<AnimatedButton>(true)) {
            const std::string& name = button->Object().Name();
            // A red button without a currency needs ReadFirst only in a template that holds
            // AtStake; elsewhere it is passed over. A button that costs something needs it
            // everywhere, unless its name is among the exceptions.
            if (!(costs(button) || (isAtStake && isRed(button))) || others.contains(name)) continue;
            EXPECT_TRUE(button->Get<Game::ReadFirst>()) << file << ": " << name << " lacks \"ReadFirst\"";
        }
    }
}

TEST_F(ContentTest, WhatItNamesIsThere) {
    // Which key leads to which folder: "controller": "a/B" has to exist as "animators/a/B".
    const std::map<std::string, std::string> folders{
        {"controller", "animators"}, {"timeline", "timelines"}, {"template", "templates"}};
    std::set<std::string> pictureFolders;
    const Json sprites = ParseJson(*runtime.content.Text("sprites"))["sprites"];
    for (const auto& sprite : sprites.items()) {
        // The part before the first slash, so "ui/coin" adds "ui". The set tells the names of
        // pictures from other texts below.
        pictureFolders.insert(sprite.key().substr(0, sprite.key().find('/')));
    }
    for (const std::string& file : Files({"templates", "scenes", "animators", "tables"})) {
        ForEachText(ParseJson(*runtime.content.Text(file)), "",
                    [&](const std::string& key, const std::string& name) {
                        // These have folders of their own, while a picture is known by its own folder.
                        const auto folder = folders.find(key);
                        if (folder != folders.end()) {
                            EXPECT_TRUE(runtime.content.Exists(folder->second + "/" + name))
                                << file << ": " << key << ' ' << name;
                            // The name is settled here. Going on could take it for a picture, if
                            // its first part is also the name of a picture folder.
                            return;
                        }
                        const std::size_t slash = name.find('/');
                        // Any text may contain a slash. One like "and/or" is taken for a picture
                        // only if there are pictures in a folder "and".
                        if (slash == name.npos || !pictureFolders.contains(name.substr(0, slash))) return;
                        // Templates can share a folder name with pictures and be named under a key
                        // that isn't in the list above, so a template of that name will do as
                        // well.
                        EXPECT_TRUE(sprites.contains(name) || runtime.content.Exists("templates/" + name))
                            << file << ": picture " << name;
                    });
    }
}

TEST_F(ContentTest, LessonsFindWhatTheyPointAt) {
    std::set<std::string> names;
    for (const char* place : {"level/Hud", "level/boosters/Bar", "level/popups/BetSelector"}) {
        runtime.templates.Get(place).Visit(true, [&](const SceneObject& at) {
            // The names of all three templates go into one set, so a lesson may point at an object
            // in whichever of them has it.
            names.insert(at.Name());
            return true;
        });
    }
    for (const std::string& file : Files({"tutorials"})) {
        ForEachText(ParseJson(*runtime.content.Text(file)), "",
                    [&](const std::string& key, const std::string& text) {
                        // Only texts under "look" name an object; all others pass.
                        EXPECT_TRUE(key != "look" || names.contains(text)) << file << ": " << text;
                    });
    }
}

TEST_F(ContentTest, LessonsAboutPiecesStandInLevelsThatHaveThem) {
    const std::string folder = "tutorials/";
    for (const std::string& file : Files({"tutorials"})) {
        const Json lesson = ParseJson(*runtime.content.Text(file));
        for (const Json& page : lesson["pages"]) {
            // Pages that aren't about a piece have nothing to find in the level.
            if (!page.contains("piece")) continue;
            const std::string piece = page["piece"];
            bool isThere = false;
            // A lesson belongs to the level with the same file name: "tutorials/7" is looked up in
            // "Levels/7". The end of a tile's text is compared, so a tile "IceBox" would do for
            // the piece "Box". One such tile is enough.
            ForEachText(
                ParseJson(*runtime.content.Text("Levels/" + file.substr(folder.size())))["tiles"], "",
                [&](const std::string&, const std::string& kind) { isThere |= kind.ends_with(piece); });
            EXPECT_TRUE(isThere) << file << ": " << piece;
        }
    }
}

// Pages are halved two pixels to one. A picture that begins with the second of them would get other edges
// whenever it came to lie elsewhere.
TEST_F(ContentTest, PicturesBeginAtEvenPixelsOfTheirPages) {
    const Json list = ParseJson(*runtime.content.Text("sprites"));
    for (const auto& [name, sprite] : list["sprites"].items()) {
        // With a start at 6, pixels 6 and 7 merge into one of the picture's own. With a start at
        // 7, its first pixel would merge with pixel 6, which belongs to whatever lies beside it.
        EXPECT_EQ(int(sprite["at"][0]) % 2, 0) << name;
        EXPECT_EQ(int(sprite["at"][1]) % 2, 0) << name;
    }
}

// A picture takes four bytes a pixel, and a quarter more for its smaller copy.
TEST_F(ContentTest, EverySectionHasItsAttractionsInLessThan40Megabytes) {
    // Adds up the pages whose names end with `page`; an empty ending takes every page of the list.
    // The factor 5 is the four bytes and the quarter more. A page of 2048 by 2048 makes 20,971,520
    // bytes, so one fits into the limit and two don't.
    const auto bytesOf = [&](const std::string& folder, const std::string& page) {
        const Json list = ParseJson(*runtime.content.Text(folder + "sprites"));
        double bytes = 0;
        for (std::size_t i = 0; i < list["pages"].size(); ++i) {
            if (!std::string(list["pages"][i]).ends_with(page)) continue;
            bytes += double(list["pageSizes"][i][0]) * double(list["pageSizes"][i][1]) * 5;
        }
        return bytes;
    };
    const Rules::Parks parks;
    for (int park = 0; park <= parks.Count(); ++park) {
        for (const Rules::SectionInfo& section : parks.ParkAt(park).sections) {
            const auto look = Game::SectionLook::Load(section.name);
            // This has to stop the test, since the first attraction and its first stage are read
            // below.
            ASSERT_EQ(look->Attractions().size(), 5u) << section.name;
            EXPECT_TRUE(runtime.sprites.Contains(look->Ground())) << section.name;
            for (const Game::AttractionLook& attraction : look->Attractions()) {
                EXPECT_EQ(attraction.stages.size(), 4u) << section.name;
                for (const Name stage : attraction.stages) EXPECT_TRUE(runtime.sprites.Contains(stage));
                for (const auto& part : attraction.complete)
                    EXPECT_TRUE(runtime.sprites.Contains(part.picture)) << part.picture.Text();
            }
            const std::string first = look->Attractions()[0].stages[0].Text();
            // The folder of the first stage stands for the whole section: "a/b" leads to
            // "attractions/a/", and all pages listed there are counted.
            const std::string folder = "attractions/" + first.substr(0, first.find('/')) + "/";
            // Cuts off "backgrounds" but keeps the slash, so "backgrounds/lake" looks for a page
            // ending in "/lake.png" and doesn't also count one called "biglake.png".
            const std::string ground = look->Ground().Text().substr(std::string("backgrounds").size());
            EXPECT_LT(bytesOf(folder, "") + bytesOf("", ground + ".png"), 40e6) << section.name;
        }
    }
}

TEST_F(ContentTest, EveryAwardAndPlayerHasAPicture) {
    // The bounds are generated from the protocol, so a kind added there is tested without a change
    // here. The lowest value is left out.
    for (int kind = protos::AwardType_MIN + 1; kind <= protos::AwardType_MAX; ++kind) {
        const auto& goods = Rules::KindOf(static_cast<protos::AwardType>(kind));
        EXPECT_TRUE(runtime.sprites.Contains(goods.picture)) << kind << ": " << goods.picture;
        // A heap and a name are optional; the picture above is not.
        EXPECT_TRUE(goods.heap.empty() || runtime.sprites.Contains(goods.heap)) << goods.heap;
        if (goods.nameKey.empty()) continue;
        // A text that equals its key counts as not translated.
        EXPECT_NE(Vuderaz::Localization::Localizer::Localize(goods.nameKey).text, goods.nameKey);
    }
    for (int type = protos::ChestType_MIN + 1; type <= protos::ChestType_MAX; ++type) {
        const auto& chest = Rules::LookOf(static_cast<protos::ChestType>(type));
        // Makes sure that the look found is the one for this type, and not a neighbour's.
        EXPECT_EQ(chest.type, type);
        for (const Name picture : {chest.closed, chest.open}) EXPECT_TRUE(runtime.sprites.Contains(picture));
    }
    for (int number = 0; number < Rules::profilePictures; ++number) {
        // Goes both steps from number to path to picture, so a path that leads to no picture is
        // noticed as well.
        const std::string path = *Game::ProfilePictures::GetProfileFilePath(number);
        EXPECT_TRUE(runtime.sprites.Contains(Game::ProfilePictures::GetProfileImage(path))) << path;
    }
}

}  // namespace
}  // namespace Engine
