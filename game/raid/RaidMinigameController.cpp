#include "game/raid/RaidMinigameController.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/raid/RaidResultController.h"
#include "game/scenes/PersistentAnimatedTransitionController.h"
#include "game/server/RaidState.h"
#include "game/sound/Sfx.h"

namespace Game {

namespace {

Engine::Random& Dice() { return Engine::Randoms::Current().decoration; }

Engine::Task<> LeaveFor(std::string scene) {
    return PersistentAnimatedTransitionController::Instance().TransitionTo("RaidTransition",
                                                                           std::move(scene));
}

}  // namespace

Engine::Task<> RaidMinigameController::Play() { return LeaveFor("RaidScene"); }

void RaidMinigameController::WhenCreated() {
    BaseScene::WhenCreated();
    currentGame = std::exchange(RaidState::Instance().nextGame, std::nullopt);
    if (!currentGame) return;

    const RaidTarget& rival = currentGame->rival;
    rival.name.empty() ? LoadLocalDevMode() : ShowRival(rival.name, rival.picture);
    for (std::size_t i = 0; i < raidPointsRows.size(); ++i)
        raidPointsRows[i]->Initialize(currentGame->prizes.prizes[i]);
    LayCards();
}

void RaidMinigameController::FirstFrame() {
    if (!currentGame) {
        LeaveFor("BusinessScene");
        return;
    }
    Start(StartGameSequence());
}

void RaidMinigameController::ShowRival(const std::string& name, const std::string& picture) {
    playerNameLabel->SetText("raid_title", name);
    profileImage->Show(picture);
}

void RaidMinigameController::LayCards() {
    for (const int icon : backLayouts[Dice().Int(int(backLayouts.size()))]) {
        RaidPrizeButtonController& laid = card.Make(table.Get());
        laid.Initialize(backIcons[icon]);
        laid.OnClicked.Subscribe([this](RaidPrizeButtonController& tapped) { RevealNextPrize(tapped); });
        raidButtons.push_back(&laid);
    }
}

Engine::Routine RaidMinigameController::StartGameSequence() {
    co_await Engine::Seconds(0.3);
    for (RaidPrizeButtonController* laid : raidButtons) {
        laid->Deal();
        co_await Engine::Seconds(0.05);
    }
    co_await Engine::Seconds(0.3);
    for (RaidPrizeButtonController* laid : raidButtons) laid->SetClickable(true);
    hints = Start(GiveHints());
}

Engine::Routine RaidMinigameController::GiveHints() {
    while (true) {
        co_await Engine::Seconds(Dice().Float(3, 5));
        std::vector<RaidPrizeButtonController*> hidden;
        std::ranges::remove_copy_if(raidButtons, std::back_inserter(hidden),
                                    &RaidPrizeButtonController::IsRevealed);
        hidden[Dice().Int(int(hidden.size()))]->AnimateBackFace();
    }
}

void RaidMinigameController::RevealNextPrize(RaidPrizeButtonController& tapped) {
    const std::vector<int>& cards = currentGame->prizes.cards;
    RaidPointsRowController& row = *raidPointsRows[cards[currentPrizeCardIndex++] - 1];
    tapped.Reveal(row.Picture());
    row.Collect();

    hints.Stop();
    if (currentPrizeCardIndex < cards.size()) {
        hints = Start(GiveHints());
    } else {
        Start(EndGameSequence());
    }
}

Engine::Routine RaidMinigameController::EndGameSequence() {
    for (RaidPrizeButtonController* laid : raidButtons) laid->SetClickable(false);
    hint->SetActive(false);
    while (std::ranges::any_of(raidButtons, &RaidPrizeButtonController::IsTurning))
        co_await Engine::NextFrame();

    PlaySFX("sfx_ui_balloon_prize");
    RaidPointsRowController& won = *raidPointsRows[currentGame->prizes.cards.back() - 1];
    won.ShowWin();
    for (RaidPrizeButtonController* laid : raidButtons) {
        if (laid->Prize() == won.Picture()) laid->ShowWin(won.GlowColor());
    }
    co_await Engine::Seconds(1.6);

    OpenPopup<RaidResultController>("raid/Result", [&](RaidResultController& result) {
        result.ShowResults(*currentGame, won.Picture());
        result.onClose.AddListener(Engine::Handle<RaidMinigameController>(this), [this] { EndGame(); });
    });
}

void RaidMinigameController::EndGame() {
    PlaySFX("sfx_ui_balloon_transition");
    RaidState::Instance().End(*currentGame);
    LeaveFor("BusinessScene");
}

}  // namespace Game
