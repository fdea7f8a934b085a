#include "rules/BotHome.h"

#include "engine/core/Random.h"

namespace Rules {

BotHome BotHome::Of(std::size_t bot, ParkPlace place, const Parks& parks) {
    // After the last park nothing is left to attack there, and so they live in the section before.
    if (place.park >= parks.Count()) {
        place.park = parks.Count() - 1;
        place.section = static_cast<int>(parks.ParkAt(place.park).sections.size()) - 1;
    }
    BotHome home{place, {}};
    const SectionInfo* section = parks.SectionAt(place);
    if (!section) return home;
    Engine::Random own(bot * 10'000 + static_cast<std::uint64_t>(place.park * 100 + place.section));
    for (const SectionItem& item : section->sectionItems)
        home.buildings.push_back({own.Int(1, static_cast<int>(item.buildLevels.size()) + 1), true});
    return home;
}

}  // namespace Rules
