#include "game/ui/ToolTipLoader.h"

#include "engine/core/Random.h"
#include "game/state/GlobalManager.h"

namespace Game {

void ToolTipLoader::WhenCreated() {
    const Tip& tip = Choose();
    picture->SetSprite(tip.picture);
    text->SetText(tip.text);
}

const ToolTipLoader::Tip& ToolTipLoader::Choose() const {
    constexpr int lastOfBeginners = 60;
    const int level = GlobalManager::Instance().playerData.matchLevel.Get();
    std::vector<const Tip*> known;
    for (const Tip& tip : level <= lastOfBeginners ? tips : obstacles) {
        if (tip.level == level) return tip;
        if (tip.level < level) known.push_back(&tip);
    }
    const int any = Engine::Randoms::Current().decoration.Int(static_cast<int>(known.size()));
    return *known[static_cast<std::size_t>(any)];
}

}  // namespace Game
