#include "game/ui/ToolTipLoader.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/state/GlobalManager.h"

namespace Game {

void ToolTipLoader::WhenCreated() {
    const Tip& tip = Choose();
    picture->SetSprite(tip.picture);
    text->SetText(tip.text);
}

const ToolTipLoader::Tip& ToolTipLoader::Choose() const {
    const int level = GlobalManager::Instance().playerData.matchLevel.Get();
    const auto own = std::ranges::find(tips, level, &Tip::level);
    if (own != tips.end()) return *own;
    const int any = Engine::Randoms::Current().decoration.Int(static_cast<int>(tips.size()));
    return tips[static_cast<std::size_t>(any)];
}

}  // namespace Game
