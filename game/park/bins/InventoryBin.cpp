#include "game/park/bins/InventoryBin.h"

#include <algorithm>
#include <memory>

#include "engine/animation/Tweens.h"
#include "engine/async/Waits.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/UiRect.h"
#include "engine/ui/motion/AwardFlight.h"
#include "engine/ui/motion/Motion.h"
#include "game/scenes/BaseScene.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerBin.h"
#include "game/ui/GenericToast.h"
#include "localization/Localizer.h"

namespace Game {

using Vuderaz::Localization::Localizer;

namespace {

PlayerBin BinOf(const std::string& feature) {
    return PlayerBin::Of(feature, GlobalManager::Instance().playerData);
}

// It opens when a level is won. As on all locks, the number is that of the next one, the first with it.
int FirstLevelWith(const std::string& feature) {
    return GlobalManager::Instance().featureUnlockData.GetFeatureUnlockLevel(feature) + 1;
}

}  // namespace

void InventoryBin::WhenCreated() {
    const int level = FirstLevelWith(feature);
    unlockLevel->SetText("level_number", level);
    ShowLock();
    if (level == 0) return Object().SetActive(false);
    const Engine::Handle<InventoryBin> self(this);
    GlobalManager::Instance().playerData.featureUnlockedName.Subscribe(
        self, [this](const std::string&) { ShowLock(); });
    // It may be emptied while nobody looks at it, as by an attack whose answer came late.
    BinOf(feature).waiting.Subscribe(self, [this](int) {
        if (BinOf(feature).Pieces() < shown) ShowLevel();
    });
}

void InventoryBin::WhenEnabled() {
    ShowLock();
    glow->SetActive(false);
    ShowLevel();
}

void InventoryBin::ShowLock() {
    const GlobalManager& game = GlobalManager::Instance();
    // One that has just been won opens before the player's eyes.
    const bool isOpen = game.featureUnlockData.FeatureUnlocked(feature) &&
                        game.playerData.featureUnlockedName.Get() != feature;
    icon->SetActive(isOpen);
    lock->SetActive(!isOpen);
    ring->Object().SetActive(isOpen);
}

void InventoryBin::ShowLevel() {
    times->Object().SetActive(false);
    const PlayerBin bin = BinOf(feature);
    shown = bin.level.Get();
    ring->SetAmount(bin.ShareOf(shown));
}

bool InventoryBin::HasNews() const { return IsInPlay() && IsOpen() && BinOf(feature).Pieces() > shown; }

Engine::Routine InventoryBin::Fill(Engine::Vec3 from) {
    constexpr int most = 5;  // more can't be told apart
    constexpr float fillSeconds = 0.5f;
    PlayerBin bin = BinOf(feature);
    const int pieces = bin.Pieces();
    // The flight may outlast this routine.
    const auto isThere = std::make_shared<bool>(false);
    AnalyticsHandler::Instance().MarkToSendFTUEAnalyticAfterCollect();
    PlaySFX("sfx_mot_collect_awards_start");
    Engine::AwardFlight::Launch(piece, from, Object(), std::clamp(pieces - shown, 1, most), [isThere](int) {
        PlaySFX("sfx_mot_collect_awards");
        *isThere = true;
    });
    while (!*isThere) co_await Engine::NextFrame();
    shown = pieces;
    const auto fill = [image = ring](float share) { image->SetAmount(share); };
    // So many may have come that it gets full again and again. The last time it stays so until its award.
    const int fullTimes = bin.size.Get() > 0 ? pieces / bin.size.Get() : 0;
    for (int time = 1; time == 1 || time <= fullTimes; ++time) {
        if (time > 1) ring->SetAmount(0);
        Engine::Tweens::Current()
            .Value(ring->Amount(), bin.ShareOf(pieces), fillSeconds, fill, this)
            .Ease(Engine::Easing::InOutQuad);
        co_await Engine::Seconds(fillSeconds);
        times->Object().SetActive(time > 1);
        times->SetText(std::to_string(time) + "x");
    }
    if (!bin.IsFull()) bin.TakeIn();
}

Engine::Routine InventoryBin::ShowFull() {
    PlaySFX("sfx_ui_collect_awards_completed");
    ring->SetAmount(1);
    glow->SetActive(true);
    Engine::Motion::Squash(Object());
    co_await Engine::Seconds(0.6);
    glow->SetActive(false);
}

Engine::Routine InventoryBin::Blink(int times, float seconds) {
    auto& group = Object().GetOrAdd<Engine::CanvasGroup>();
    for (int i = 0; i < 2 * times; ++i) {
        group.alpha = i % 2 == 0 ? 0 : 1;
        co_await Engine::Seconds(seconds);
    }
}

Engine::Routine InventoryBin::FlyTo(Engine::Vec3 target, float size, float seconds) {
    if (!place) place = Engine::UiRect::Of(Object())->AnchoredPosition();
    Engine::Tweens& tweens = Engine::Tweens::Current();
    tweens.Scale(Object(), {size, size, 1}, seconds);
    tweens.Move(Object(), target, seconds).Ease(Engine::Easing::OutSine);
    co_await Engine::Seconds(seconds);
}

void InventoryBin::Shake() { Engine::Motion::Squash(Object()); }

void InventoryBin::ShowAward(const std::string& text) {
    words->Object().SetActive(true);
    words->SetText(text);
}

void InventoryBin::ShowPercentage() { ShowAward(std::to_string(BinOf(feature).PercentOf(shown)) + "%"); }

void InventoryBin::ResetBin() {
    Engine::Tweens::Current().Cancel(Object());
    Object().SetLocalScale({1, 1, 1});
    if (place) Engine::UiRect::Of(Object())->SetAnchoredPosition(*place);
    place.reset();
    words->Object().SetActive(false);
    glow->SetActive(false);
    ShowLevel();
}

void InventoryBin::Explain() {
    if (IsOpen()) return BaseScene::CurrentScene->OpenDialog(info);
    GenericToast::Show(Localizer::Localize("unlock_explanation", Localizer::Localize(feature).text,
                                           FirstLevelWith(feature)));
}

}  // namespace Game
