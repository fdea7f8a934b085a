/*
 * Two offers follow each other: closing NoMovesPopup opens ConfirmLosePopup, and closing that one
 * accepts the loss. Both share the price, the purchase and the way back into the level through
 * ContinuePopup. An answer to the offer is reported before anything is bought.
 */
#include "game/level/popups/ContinuePopup.h"

#include "game/level/GameScene.h"
#include "game/level/GameUi.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/LevelGoals.h"
#include "game/match3/board/LevelMoves.h"
#include "game/server/TicketShop.h"
#include "game/sound/Sfx.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/ui/NumberText.h"

namespace Rivoze::Source::Match3 {

using Game::GlobalManager;

void ContinuePopup::WhenCreated() {
    Popup::WhenCreated();
    continueCostText->SetText(Game::NumberText(GlobalManager::Instance().entryFee.GetContinueFee()));
}

void ContinuePopup::OnContinuePressed() {
    // Reported before the purchase, so the event carries the fee and counts as they stood at the
    // press, and is sent even if the tickets don't suffice.
    SendExtraMovesAnalytic(true);
    if (!Game::TicketShop::BuyMoreMoves()) {
        // The popup isn't closed here, so the offer remains while the player gets tickets.
        Scene<GameScene>().OpenTicketShop();
        return;
    }
    Continue();
}

// Takes no payment itself; OnContinuePressed gets here only after BuyMoreMoves has succeeded.
void ContinuePopup::Continue() {
    Close();
    GameScene& level = Scene<GameScene>();
    level.gameUi->WelcomeExtra(level.gameBoard->moves.ContinueAmount());
    level.Continue();
    Game::PlaySFX("sfx_ui_btn_purchase_success");
}

void ContinuePopup::SendExtraMovesAnalytic(bool accepted) const {
    const GlobalManager& game = GlobalManager::Instance();
    const Game::PlayerData& player = game.playerData;
    const auto text = [](int number) { return std::to_string(number); };
    AnalyticsHandler::Instance().SendEvent("ViewExtraMoves",
                                           {{"matchId", player.matchId},
                                            {"level", text(player.matchLevel.Get())},
                                            {"stars", text(player.stars.Get())},
                                            {"wager", text(game.entryFee.GetMultiplier())},
                                            {"accepted", accepted ? "True" : "False"},
                                            {"numMoves", "5"},
                                            {"popupNumber", text(player.extraMovesPopUpCount.Get())},
                                            {"numTickets", text(game.entryFee.GetContinueFee())}});
}

void NoMovesPopup::WhenCreated() {
    // The base fills in the price, so this call must stay.
    ContinuePopup::WhenCreated();
    const GameBoard& board = *Scene<GameScene>().gameBoard;
    if (board.level->limitType == LimitType::Time) titleText->SetText("out_of_time");
    ShowMissingGoals();
}

void NoMovesPopup::ShowMissingGoals() {
    GameBoard& board = *Scene<GameScene>().gameBoard;
    std::size_t numShown = 0;
    int numMissing = 0;
    bool isMoreToCome = false;
    for (const auto& goal : board.level->goals) {
        const bool isHeldBack = board.goals.IsHeldBack(*goal);
        // A goal that is complete but held back still gets an element. Once the elements are used
        // up further goals are skipped, so numMissing and isMoreToCome cover just the goals shown.
        if (numShown == missingGoals.size() || (goal->IsComplete(board.gameState) && !isHeldBack)) continue;
        numMissing += goal->NumRemaining(board.gameState);
        isMoreToCome = isMoreToCome || isHeldBack;
        GoalUiElement& element = *missingGoals[numShown++];
        element.Fill(board, goal);
        element.UpdateGoalData();
    }
    // With three elements and one goal shown, elements 1 and 2 are hidden.
    for (std::size_t i = numShown; i < missingGoals.size(); ++i) missingGoals[i]->Object().SetActive(false);
    // As much as a few good moves bring.
    constexpr int close = 12;
    // Goals with 5 and 7 remaining add up to 12 and still count as close; 13, or a shown goal that
    // is held back, gives the other text.
    comfortText->SetText(numMissing <= close && !isMoreToCome ? "so_close" : "not_over_yet");
}

void NoMovesPopup::OnCloseButtonPressed() {
    Close();
    // The refusal is reported here and the level isn't lost yet: ConfirmLosePopup makes the second
    // offer and reports no refusal of its own.
    SendExtraMovesAnalytic(false);
    OpenDialog("level/popups/ConfirmLose");
}

void ConfirmLosePopup::WhenCreated() {
    ContinuePopup::WhenCreated();
    Game::PlaySFX("sfx_celebration_leave_game");
}

void ConfirmLosePopup::OnClosePressed() {
    Close();
    Scene<GameScene>().AcceptLoss();
}

}  // namespace Rivoze::Source::Match3
