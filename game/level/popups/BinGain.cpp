/*
 * Show sets the ring to the share the bin had before the gain and the number to 0; CountUp then
 * moves both to their final values. Show has to come first, as it stores gain and full.
 */
#include "game/level/popups/BinGain.h"

#include "engine/ui/motion/Motion.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerBin.h"

namespace Rivoze::Source::Match3 {

void BinGain::WhenEnabled() {
    const bool isOpen = Game::GlobalManager::Instance().featureUnlockData.FeatureUnlocked(feature);
    lock->SetActive(!isOpen);
    icon->SetActive(isOpen);
}

void BinGain::Show(int newGain) {
    gain = newGain;
    const auto bin = Game::PlayerBin::Of(feature, Game::GlobalManager::Instance().playerData);
    // With 30 pieces in the bin and a gain of 5, the ring starts at the share of 25.
    ring->SetAmount(bin.ShareOf(bin.Pieces() - gain));
    full = bin.ShareOf(bin.Pieces());
    amount->ShowAtOnce(0);
    amount->Object().SetActive(gain > 0);
}

void BinGain::CountUp() {
    if (gain == 0) return;
    amount->Show(gain);
    // Keeps its own handle to the image and checks it at each step.
    const auto fill = [image = ring](float share) {
        if (image) image->SetAmount(share);
    };
    Engine::Tweens::Current()
        .Value(ring->Amount(), full, Engine::Motion::rollSeconds, fill, this)
        .Ease(Engine::Easing::InOutQuad);
}

}  // namespace Rivoze::Source::Match3
