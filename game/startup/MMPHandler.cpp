#include "game/startup/MMPHandler.h"

#include "game/attack/AttackCounter.h"
#include "game/state/GlobalManager.h"
#include "platform/attribution/Singular.h"

namespace Game {

namespace {

struct Milestone {
    Stored<int> PlayerData::*value;
    int reached;
    const char* event;
};

constexpr Milestone milestones[] = {
    {&PlayerData::matchLevel, 10, "M3 Lvl 10"},
    {&PlayerData::matchLevel, 25, "M3 Lvl 25"},
    {&PlayerData::matchLevel, 50, "M3 Lvl 50"},
    {&PlayerData::sectionLevel, 1, "Park 1 Section 1 Complete"},
    {&PlayerData::sectionLevel, 2, "Park 1 Section 2 Complete"},
    {&PlayerData::parkLevel, 1, "Park 1 Complete"},
};

}  // namespace

MMPHandler::MMPHandler(const Vuderaz::Platform::Singular& singular) {
    const auto watch = [&](Stored<int>& value, int reached, const char* event) {
        value.Subscribe(Engine::Handle(*this), [=, &singular](int now) {
            if (now == reached) singular.SendEvent(event);
        });
    };
    PlayerData& player = GlobalManager::Instance().playerData;
    for (const auto& [value, reached, event] : milestones) watch(player.*value, reached, event);
    watch(AttackCounter::Instance().attacksPerformed, 5, "Attack 5 Players");
}

}  // namespace Game
