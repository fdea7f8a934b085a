#include "game/level/popups/BinGain.h"

#include <algorithm>

#include "engine/ui/motion/Motion.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source {

void BinGain::WhenEnabled() {
    const bool isOpen = Game::GlobalManager::Instance().featureUnlockData.FeatureUnlocked(feature);
    lock->SetActive(!isOpen);
    icon->SetActive(isOpen);
}

void BinGain::Show(int newGain, int level, int size) {
    gain = newGain;
    // A bin without a size can't fill.
    const auto share = [size](int filled) {
        return size > 0 ? std::min(static_cast<float>(filled) / static_cast<float>(size), 1.0f) : 0;
    };
    ring->SetAmount(share(level - gain));
    full = share(level);
    amount->ShowAtOnce(0);
    amount->Object().SetActive(gain > 0);
}

void BinGain::CountUp() {
    if (gain == 0) return;
    amount->Show(gain);
    const auto fill = [image = ring](float share) {
        if (image) image->SetAmount(share);
    };
    Engine::Tweens::Current()
        .Value(ring->Amount(), full, Engine::Motion::rollSeconds, fill, this)
        .Ease(Engine::Easing::InOutQuad);
}

}  // namespace Rivoze::Source
