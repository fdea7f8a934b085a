#include "game/server/Referee.h"

#include <utility>

#include "engine/async/Waits.h"
#include "engine/scene/Singleton.h"
#include "game/server/LocalReferee.h"
#include "game/state/GainBook.h"
#include "game/state/GlobalManager.h"
#include "protocol/reward.pb.h"

namespace Game {

namespace {

class RefereesChair : public Engine::Singleton<RefereesChair> {
public:
    std::unique_ptr<Referee> referee = std::make_unique<LocalReferee>();
};

}  // namespace

Referee& Referee::Instance() { return *RefereesChair::Instance().referee; }

void Referee::Appoint(std::unique_ptr<Referee> referee) {
    RefereesChair::Instance().referee = std::move(referee);
}

Referee::Referee() {
    GlobalManager::Instance().playerData.hasUntoldBalances.Subscribe(
        Engine::Handle(*this), [this](bool areUntold) {
            if (areUntold && !std::exchange(isWordDue, true)) TellAtFramesEnd();
        });
}

// --- What both sides reckon alike

void Referee::Buy(protos::AwardType goods) {
    const Rules::TicketPrices& prices = GlobalManager::Instance().rules.ticketPrices;
    GainBook book(GainBook::Word::Another);
    book.Pay(protos::AWARD_TICKETS, prices.PackPriceOf(goods));
    book.Receive(goods, prices.packSize);
    TellBought(goods);
}

void Referee::BuyMoreMoves() {
    GlobalManager& game = GlobalManager::Instance();
    // The server may have missed that the level began anew, and take more for the moves. Totals put it right.
    GainBook().Pay(protos::AWARD_TICKETS, game.entryFee.GetContinueFee());
    game.playerData.continueCount.Add(1);
    TellMoreMoves();
}

void Referee::UseUp(protos::AwardType booster) {
    GainBook(GainBook::Word::Another).Pay(booster, 1);
    TellUsed(booster);
}

void Referee::Build(const BuildingStep& step) {
    GainBook(GainBook::Word::Another).Pay(protos::AWARD_COINS, step.cost);
    TellBuilt(step);
}

// --- Balances

void Referee::TellBalances() {
    isWordDue = false;
    TellTotals();
}

Engine::Task<> Referee::TellAtFramesEnd() {
    const Engine::Handle<Referee> self(*this);
    co_await Engine::EndOfFrame();
    if (!self || !std::exchange(isWordDue, false)) co_return;
    // The server may have had the last word meanwhile.
    if (GlobalManager::Instance().playerData.hasUntoldBalances.Get()) TellBalances();
}

}  // namespace Game
