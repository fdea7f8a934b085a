/*
 * Leads from home into a level. A press on the level button passes several gates in order: there
 * must be a level, flying gains are collected, whatever must be seen comes first, and past the
 * introduction the bet popup opens. A lesson that is due is picked before that popup opens and
 * taught once it has, and it counts as learned only when its guidance has ended. The scene also
 * fades what stands around the park and loads the level behind a transition.
 */
#include "game/park/BusinessScene.h"

#include <algorithm>

#include "engine/animation/Timeline.h"
#include "engine/animation/Tweens.h"
#include "engine/async/Waits.h"
#include "engine/core/Format.h"
#include "game/level/popups/BetSelectorPopup.h"
#include "game/match3/level/LevelFile.h"
#include "game/park/HomeSequence.h"
#include "game/park/steps/NewFeature.h"
#include "game/scenes/Transition.h"
#include "game/server/PrizeDesk.h"
#include "game/server/Prizes.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/ui/GenericPopupWithText.h"
#include "localization/Localizer.h"
#include "protocol/reward.pb.h"
#include "rules/Introduction.h"

namespace Rivoze::Source {

using Game::GlobalManager;
using Vuderaz::Localization::Localizer;

void BusinessScene::FirstFrame() {
    // Shown once by hand, as the subscription below brings only later changes.
    levelButton->ShowNext();
    GlobalManager::Instance().roundChanged.Subscribe(Engine::Handle(*this),
                                                     [this] { levelButton->ShowNext(); });
    Game::LeaveOnceElsewhere(*this, [] { Game::ShowHomeAnew(); });
}

void BusinessScene::OnLevelButtonClicked() {
    GlobalManager& game = GlobalManager::Instance();
    // Tested before anything is collected or marked, so without a level the press has no effect
    // but the message.
    if (!Match3::LevelFile::LoadOrRepeat(game.GetLevelLoadName())) {
        Game::GenericPopupWithText::Tell(Localizer::Localize("coming_soon_title"),
                                         Localizer::Localize("home_no_more_levels"));
        return;
    }
    // Who is in a hurry has what still flies.
    game.rewardsManager.CollectDeltas();
    Game::NewFeature::Receive();
    // The press is used up by what must be seen; the level needs another one.
    if (sequence->HurryToWhatMustBeSeen()) return;
    const int level = game.playerData.matchLevel.Get();
    if (!Rules::IsIntroduction(level)) {
        // Asked before the popup opens, because it may hand out the power-ups to be tried there.
        const std::optional<Lesson> lesson = DueLesson();
        if (Game::Popup* popup = OpenBetSelector()) {
            if (lesson) {
                popup->onOpened.Subscribe(Engine::Handle<BusinessScene>(this),
                                          [this, lesson] { Start(Teach(*lesson)); });
            }
            return;
        }
    }
    // Reached during the introduction, or when no bet popup could be opened.
    game.playerData.newUserFtueComplete.Set(1);
    if (PlayLevel() && Rules::IsIntroduction(level))
        AnalyticsHandler::Instance().SendFTUEAnalytic(
            Engine::Format("NewUserFTUELevel{0}ButtonClicked", level));
}

// The first lesson that fits wins, so there is at most one for each press. If both power-ups and
// streak are due, streak waits for a later press.
std::optional<BusinessScene::Lesson> BusinessScene::DueLesson() {
    GlobalManager& game = GlobalManager::Instance();
    Game::PlayerData& player = game.playerData;
    const auto isOpen = [&](const char* feature) { return game.featureUnlockData.FeatureUnlocked(feature); };
    if (player.preLevelPowerUpFTUEComplete.Get() == 0 && isOpen(Game::FeatureNames::PreLevelPowerUps)) {
        // To try them. Who is taught again has them already.
        const bool isNew = Game::PrizeDesk::HandOut(Game::PrizeOf({{protos::AWARD_PRE_LEVEL_ROCKETS, 1},
                                                                   {protos::AWARD_PRE_LEVEL_BOMBS, 1},
                                                                   {protos::AWARD_PRE_LEVEL_COLOR_BOMBS, 1}}),
                                                    Game::GainName("first-power-ups"), Game::Counts::AtOnce);
        if (isNew) AnalyticsHandler::Instance().SendFTUEAnalytic("Pre-Level Powerups FTUE");
        return Lesson{"power-ups", player.preLevelPowerUpFTUEComplete};
    }
    if (player.streakFTUEComplete.Get() == 0 && isOpen(Game::FeatureNames::Streak))
        return Lesson{"streak", player.streakFTUEComplete};
    // Orders the two bet lessons: "double-bet" is due at 0, "quadruple-bet" only at 1, and that
    // one leaves 2, after which neither comes again.
    const int betsSeen = player.betFtueIndex.Get();
    if (betsSeen == 0 && Match3::BetSelectorPopup::MaxBetLevel() >= 2)
        return Lesson{"double-bet", player.betFtueIndex};
    if (betsSeen == 1 && Match3::BetSelectorPopup::MaxBetLevel() >= 3)
        return Lesson{"quadruple-bet", player.betFtueIndex, 2};
    return std::nullopt;
}

Engine::Routine BusinessScene::Teach(Lesson lesson) {
    ftueManager->TriggerFtue(lesson.name);
    // It ends with home when the connection breaks.
    while (ftueManager->FtueActive()) co_await Engine::NextFrame();
    // Written only at the end. If the scene goes away in the middle of a lesson, it is still due
    // next time.
    lesson.lastRead.Set(lesson.number);
}

void BusinessScene::ShowAroundPark(bool isShown) {
    constexpr float seconds = 0.25f;
    for (const auto& group : aroundPark) {
        // Holds its own copy of the handle, as the tween runs on after the loop. It starts from
        // the present alpha, so turning round in mid-fade makes no jump.
        const auto fade = [group](float alpha) { group->alpha = alpha; };
        Engine::Tweens::Current().Value(group->alpha, isShown ? 1.0f : 0.0f, seconds, fade, group.Get());
    }
}

bool BusinessScene::IsAnythingAroundParkMoving() const {
    // Exactly 0 and 1 are at rest; 0.5, say, is still on its way.
    const auto isFading = [](const auto& group) { return group->alpha > 0 && group->alpha < 1; };
    return Get<Engine::Timeline>()->IsPlaying() || std::ranges::any_of(aroundPark, isFading);
}

void BusinessScene::BeginLevel() {
    Game::SetState("state_match", "game");
    Transition::LoadLevelBehind("kit/LoadingTip", "GameScene", 0.6f);
}

}  // namespace Rivoze::Source
