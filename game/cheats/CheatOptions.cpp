#include "game/cheats/CheatOptions.h"

#include "engine/core/Format.h"
#include "engine/storage/FileUtils.h"
#include "game/state/GlobalManager.h"
#include "localization/Localizer.h"

namespace Game {
namespace {

CheatPage ParksPage() {
    CheatPage page{"Parks",
                   {{"This section",
                     {{.title = "Clear it", .does = "park", .color = "Red"},
                      {.title = "Build all but one stage", .does = "nearly-built"},
                      {.title = "Build all of it", .does = "complete-section", .leaves = true}}}}};
    const Rules::Parks& parks = GlobalManager::Instance().rules.parks;
    for (int park = 0; park < parks.Count(); ++park) {
        const Rules::ParkInfo& info = parks.ParkAt(park);
        CheatGroup& group = page.groups.emplace_back();
        group.name = Vuderaz::Localization::Localizer::Localize(info.name);
        for (std::size_t section = 0; section < info.sections.size(); ++section) {
            group.options.push_back(
                {.title = Engine::Format("{0} - {1}", section + 1, info.sections[section].name),
                 .does = Engine::Format("park {0} {1}", park, section),
                 .leaves = true});
        }
    }
    return page;
}

}  // namespace

std::vector<CheatPage> AllCheats() {
    auto pages = Engine::FileUtils::LoadJsonFile<std::vector<CheatPage>>("cheats/Options")
                     .value_or(std::vector<CheatPage>());
    pages.push_back(ParksPage());
    return pages;
}

}  // namespace Game
