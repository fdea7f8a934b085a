#include "game/park/section/SectionLook.h"

#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/storage/Files.h"
#include "tests/support/TestFolder.h"

namespace Game {
namespace {

TEST(SectionLookTest, TheFirstParkStandsInForWhatCannotBeShownAndTheReasonIsTold) {
    const std::string bundle = "attractions/IceIsland/", page = "atlas/IceIsland-1-0.webp";
    std::string torn = Engine::ReadWholeFile(LOOPRIDE_BUILT_CONTENT "/" + bundle + page).value();
    torn[torn.size() / 2] ^= 1;
    const struct {
        const char* section;
        std::string file, text;  // a broken one
        const char* reason;
    } cases[] = {
        {"Nowhere Island", "", "", "no drawings are listed"},
        {"Ice Island", "tables/SectionLooks.json",
         R"({ "First Park": { "attractions": "FirstPark", "ground": "park-ground" },
              "Ice Island": { "attractions": "NoIsland", "ground": "park-ground-ice" } })",
         "there is no such file"},
        {"Ice Island", bundle + "attractions.json", R"([{ "stages": ["IceI)", "attractions/IceIsland"},
        {"Ice Island", bundle + "sprites.json", "{}", "this part is missing"},
        {"Ice Island", bundle + "sprites.json",
         R"({ "pages": ["atlas/lost.png"], "pageSizes": [[8, 8]], "sprites": {} })", "this page is missing"},
        {"Ice Island", bundle + page, torn, "this page is damaged"},
    };
    for (const auto& [section, file, text, reason] : cases) {
        SCOPED_TRACE(reason);
        Engine::Journal::Instance().Reset();
        Engine::Journal::Instance().SetEcho(false);
        const TestFolder broken;
        if (!file.empty()) broken.Write(file, text);
        const Engine::Runtime runtime{
            {Engine::Clock::Source::Hand, {broken.path, LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
        const auto look = SectionLook::Load(section);
        EXPECT_EQ(look->Ground(), Engine::Name("backgrounds/park-ground"));
        EXPECT_EQ(look->Attractions().size(), 5u);
        const auto log = Engine::Journal::Instance().TakeNew();
        ASSERT_EQ(log.size(), 1u);
        EXPECT_EQ(log[0].kind, Engine::Journal::Kind::Error);
        EXPECT_NE(log[0].text.find(reason), std::string::npos) << log[0].text;
    }
}

TEST(SectionLookTest, HomeStandsEvenWithoutAnyPark) {
    Engine::Journal::Instance().Reset();
    Engine::Journal::Instance().SetEcho(false);
    const TestFolder empty;
    const Engine::Runtime runtime{{Engine::Clock::Source::Hand, {empty.path}}};
    EXPECT_TRUE(SectionLook::Load("Ice Island")->Attractions().empty());
}

}  // namespace
}  // namespace Game
