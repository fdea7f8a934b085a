#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/text/TextStyles.h"
#include "game/park/building/ParkNames.h"
#include "game/park/section/Plot.h"
#include "game/state/GlobalManager.h"
#include "localization/Localizer.h"

namespace Game {
namespace {

class BuildingTest : public testing::Test {
protected:
    BuildingTest() { Engine::Journal::Instance().Reset(); }

    Engine::Runtime runtime{
        {Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
};

TEST_F(BuildingTest, PricesFitTheirButton) {
    const std::pair<int, const char*> prices[] = {{999, "999"},   {1000, "1K"},     {1500, "1.5K"},
                                                  {12000, "12K"}, {12345, "12.3K"}, {1000000, "1,000K"}};
    for (const auto& [coins, text] : prices) EXPECT_EQ(Plot::PriceText(coins), text);
}

TEST_F(BuildingTest, AllThatIsBuiltHasAName) {
    const auto expectName = [](const std::string& key) {
        EXPECT_NE(Vuderaz::Localization::Localizer::Localize(key).text, key);
    };
    const Rules::Parks& parks = GlobalManager::Instance().rules.parks;
    for (int park = 0; park <= parks.Count(); ++park) {
        expectName(parks.ParkAt(park).name);
        for (const Rules::SectionInfo& section : parks.ParkAt(park).sections) {
            expectName(ParkNames::Section(section));
            for (const Rules::SectionItem& item : section.sectionItems)
                expectName(ParkNames::Attraction(section, item.index));
        }
    }
}

}  // namespace
}  // namespace Game
