#include "game/startup/MMPHandler.h"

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
    PlayerData& player = GlobalManager::Instance().playerData;
    for (const Milestone& milestone : milestones) {
        (player.*milestone.value).Subscribe(Engine::Handle(*this), [&milestone, &singular](int now) {
            if (now == milestone.reached) singular.SendEvent(milestone.event);
        });
    }
}

}  // namespace Game
