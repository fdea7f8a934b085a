#include "game/park/BusinessScene.h"

#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/ui/UiRect.h"
#include "engine/ui/motion/AwardFlight.h"
#include "game/match3/level/LevelFile.h"
#include "game/park/CurrencyMeter.h"
#include "game/scenes/Transition.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source {

using Game::GlobalManager;

namespace {

const std::string& AnyOf(const std::vector<std::string>& texts) {
    return texts[static_cast<std::size_t>(
        Engine::Randoms::Current().decoration.Int(static_cast<int>(texts.size())))];
}

}  // namespace

void BusinessScene::FirstFrame() {
    const GlobalManager& game = GlobalManager::Instance();
    if (game.playerData.triggerM3RackUp.Get()) return CelebrateWin();
    levelButton->SetLevelNumber(game.GetLevelLoadNumber());
    CollectGains();
    Greet();
}

void BusinessScene::CelebrateWin() {
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    player.triggerM3RackUp.Set(false);
    levelButton->SetLevelNumber(player.lastMatchLevelPlayed.Get());
    meters->SetActive(false);
    // He would peep out from behind the dialog.
    host->Object().SetActive(false);
    const auto goOn = [this] {
        meters->SetActive(true);
        host->Object().SetActive(true);
        const int next = GlobalManager::Instance().GetLevelLoadNumber();
        CollectGains();
        levelButton->MoveOnTo(next);
        host->Say(AnyOf(praises), next);
        PointAtLevelButton();
    };
    if (Game::Popup* popup = Open(winPopup)) {
        popup->onClose.AddListener(Engine::Handle<BusinessScene>(this), goOn);
    } else {
        goOn();
    }
}

void BusinessScene::CollectGains() {
    for (Game::CurrencyMeter* meter : Object().GetAllInChildren<Game::CurrencyMeter>())
        meter->CollectFrom(Object().Position());
    CollectNewFeature();
}

void BusinessScene::CollectNewFeature() {
    const GlobalManager& game = GlobalManager::Instance();
    const std::string name = game.playerData.featureUnlockedName.Get();
    if (name.empty()) return;
    Game::PlaySFX("sfx_mot_collect_awards");
    const auto landed = [](int) {
        Game::PlaySFX("sfx_ui_menu_streak_gift");
        ReceiveNewFeature();
    };
    Engine::AwardFlight::Launch(game.featureUnlockData.GetFeatureIcon(name), Object().Position(),
                                levelButton->Object(), 1, landed);
}

void BusinessScene::ReceiveNewFeature() {
    Game::PlayerData& player = GlobalManager::Instance().playerData;
    // The streak begins with its first gift.
    if (player.featureUnlockedName.Get() == Game::FeatureNames::FireStreak) player.butlerStreak.Set(1);
    player.featureUnlockedName.Set("");
}

void BusinessScene::Greet() {
    const int level = GlobalManager::Instance().playerData.matchLevel.Get();
    // What the first levels will teach isn't told before.
    constexpr int lastLesson = 6;
    if (level == 1) {
        host->Say(welcome);
    } else if (level <= lastLesson) {
        host->Say(welcomeBack, level);
    } else {
        host->Say(AnyOf(hints));
    }
    PointAtLevelButton();
}

void BusinessScene::PointAtLevelButton() {
    constexpr int lastPointedAt = 3;
    constexpr float patience = 3;
    if (GlobalManager::Instance().playerData.matchLevel.Get() > lastPointedAt) return;
    const auto point = [this] {
        // Beside the number.
        const auto corners = Engine::UiRect::Of(levelButton->Object())->WorldCorners();
        const Engine::Vec3 place{Engine::Mix(corners[0].x, corners[2].x, 0.78f),
                                 Engine::Mix(corners[0].y, corners[2].y, 0.45f), corners[0].z};
        finger->Show(place, place);
    };
    After(patience, point);
}

bool BusinessScene::HasNextLevel() const {
    const auto level = Match3::LevelFile::LoadOrRepeat(GlobalManager::Instance().GetLevelLoadName());
    return level && *level;
}

void BusinessScene::OnLevelButtonClicked() {
    if (!HasNextLevel()) return host->Say("home_no_more_levels");
    GlobalManager& game = GlobalManager::Instance();
    // Who is in a hurry has what still flies.
    game.rewardsManager.CollectDeltas();
    ReceiveNewFeature();
    // New players go straight into their levels, as long as there is nothing to choose.
    if (game.featureUnlockData.FeatureUnlocked(Game::FeatureNames::PreLevelPowerUps)) {
        const std::optional<std::string> lesson = TakeDueLesson();
        if (Game::Popup* popup = OpenBetSelector()) {
            if (lesson) {
                popup->onOpened.Subscribe(Engine::Handle<BusinessScene>(this),
                                          [this, lesson] { ftueManager->TriggerFtue(*lesson); });
            }
            return;
        }
    }
    game.playerData.newUserFtueComplete.Set(1);
    const int level = game.playerData.matchLevel.Get();
    constexpr int lastInFunnel = 5;
    if (PlayLevel() && level <= lastInFunnel)
        AnalyticsHandler::Instance().SendFTUEAnalytic(
            Engine::Format("NewUserFTUELevel{0}ButtonClicked", level));
}

std::optional<std::string> BusinessScene::TakeDueLesson() {
    using enum Rules::StarProgressionTrailRewardType;
    GlobalManager& game = GlobalManager::Instance();
    Game::PlayerData& player = game.playerData;
    const auto isOpen = [&](const char* feature) { return game.featureUnlockData.FeatureUnlocked(feature); };
    const auto hasBet = [&](auto reward) { return game.StarTrail().IsFeatureUnlock(reward); };
    if (player.preLevelPowerUpFTUEComplete.Get() == 0 && isOpen(Game::FeatureNames::PreLevelPowerUps)) {
        player.preLevelPowerUpFTUEComplete.Set(1);
        using enum Game::PreLevelPowerUpType;
        for (const auto present : {Rocket, Bomb, ColorBomb}) player.powerUpData.Add(present, 1);
        AnalyticsHandler::Instance().SendFTUEAnalytic("Pre-Level Powerups FTUE");
        return "power-ups";
    }
    if (player.streakFTUEComplete.Get() == 0 && isOpen(Game::FeatureNames::FireStreak)) {
        player.streakFTUEComplete.Set(1);
        return "streak";
    }
    const int betsSeen = player.betFtueIndex.Get();
    if (betsSeen == 0 && hasBet(UnlockBetSelector2X)) {
        player.betFtueIndex.Set(1);
        return "double-bet";
    }
    if (betsSeen == 1 && hasBet(UnlockBetSelector4X)) {
        player.betFtueIndex.Set(2);
        return "quadruple-bet";
    }
    return std::nullopt;
}

void BusinessScene::BeginLevel() {
    Game::SetState("state_match", "game");
    Transition::LoadLevel("GameScene", 0.6f, {1, 1, 1, 1});
}

}  // namespace Rivoze::Source
