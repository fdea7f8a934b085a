#include "game/park/news/Visitors.h"

#include <algorithm>
#include <limits>

#include "engine/async/Waits.h"
#include "engine/frame/AppState.h"
#include "game/park/bins/ShieldReferee.h"
#include "game/park/news/NewsSource.h"
#include "game/server/GameInitializer.h"
#include "game/server/ServerWrapper.h"
#include "game/state/StoredRecord.h"
#include "protocol/client_notification.pb.h"
#include "protocol/news.pb.h"
#include "protocol/routes/AttackHooks.h"
#include "protocol/routes/NewsRoutes.h"
#include "protocol/routes/RaidHooks.h"
#include "protocol/startup.pb.h"

namespace Game {

using namespace Rivoze::Server::Routes;

template struct StoredText<std::vector<Visit>>;

namespace {

// The server dates it when it happened, and this device when it heard of it.
bool IsToldBy(const Visit& visit, const NewsFeedAction& news) {
    return news.playerName == visit.action.playerName && news.type == visit.action.type;
}

}  // namespace

Visitors::Visitors() {
    std::vector<NewsFeedAction> missed;
    std::ranges::transform(unseen.Get(), std::back_inserter(missed), &Visit::action);
    NewsFeed::Instance().TellLater(missed);
    unseen.Set({});
    const Engine::Handle<Visitors> self(this);
    Engine::AppState::Current().focusChanged.Subscribe(
        self, [this](bool hasFocus) { hasFocus&& bots ? CatchUpWithBots() : BotVisits::NotePresence(); });
    Start(KeepNotingPresence());
}

// A game that is killed has no time to say that the player goes.
Engine::Routine Visitors::KeepNotingPresence() {
    while (true) {
        co_await Engine::Seconds(60);
        if (Engine::AppState::Current().HasFocus()) BotVisits::NotePresence();
    }
}

void Visitors::Listen() {
    GameInitializer& start = GameInitializer::Instance();
    start.started.Subscribe([](const protos::StartupResponse& told) {
        const std::vector<NewsFeedAction> news = NewsFeed::Read(told.player_data().non_ack_news());
        Instance().LeaveOut(news);
        NewsFeed::Instance().TellLater(news);
        // A later run without a server sends nobody else for the time until now.
        BotVisits::NotePresence();
    });
    start.returned.Subscribe([] { FetchNews(); });
    ServerWrapper& server = ServerWrapper::Instance();
    server.On(AttackHooks::AttackNotify, [](const auto& attack) { Instance().Announce(attack); });
    server.On(RaidHooks::RaidNotify, [](const auto& raid) { Instance().Announce(raid); });
}

Engine::Task<> Visitors::FetchNews() {
    const auto asking =
        ServerWrapper::Ask(NewsRoutes::GetNonAckNewsFeed, {}, ServerWrapper::Refusal::IsExpected);
    const auto answer = co_await asking;
    if (!answer) co_return;
    NewsFeed& feed = NewsFeed::Instance();
    for (const NewsFeedAction& action : NewsFeed::Read(*answer)) {
        const bool isNew = action.type == NewsFeedActionType::RAID && !feed.IsUntold(action);
        // It may have cost less than the server believes.
        if (Visit visit{action}; isNew && visit.Book()) feed.TellLater({visit.action});
    }
}

void Visitors::Announce(const protos::PlayerAttackedNotification& attack) {
    // It says how many are left. A level that has ended since may have won one in the place of the one that
    // is gone.
    const auto left = std::min<std::int64_t>(attack.new_shields(), std::numeric_limits<int>::max());
    ShieldReferee::Hold(left + (attack.blocked() ? 1 : 0));
    const auto type =
        attack.blocked() ? NewsFeedActionType::ATTACK_FAILED : NewsFeedActionType::ATTACK_SUCCEEDED;
    Announce({NewsFeedAction::By(attack.opponent(), type), attack.attacked_index()});
}

void Visitors::Announce(const protos::PlayerRaidedNotification& raid) {
    const auto stolen = std::clamp<std::int64_t>(raid.stolen(), 0, std::numeric_limits<int>::max());
    Announce({NewsFeedAction::By(raid.opponent(), NewsFeedActionType::RAID, static_cast<int>(stolen))});
}

void Visitors::Announce(Visit visit) {
    // Later the player might have built on what is broken, or spent what was taken.
    if (visit.Book()) {
        unseen.Change([&](std::vector<Visit>& visits) {
            // What a shield has saved, and nobody has seen yet, lies in ruins all the same.
            const auto isOverruled = [&](const Visit& earlier) {
                return earlier.action.type == NewsFeedActionType::ATTACK_FAILED && earlier.item == visit.item;
            };
            if (visit.action.type == NewsFeedActionType::ATTACK_SUCCEEDED) std::erase_if(visits, isOverruled);
            visits.push_back(std::move(visit));
        });
    }
    // The server tells of the next one only then.
    NewsSource::Instance().Acknowledge();
}

void Visitors::LeaveOut(const std::vector<NewsFeedAction>& told) {
    const auto isTold = [&](const Visit& visit) {
        return std::ranges::any_of(told,
                                   [&](const NewsFeedAction& action) { return IsToldBy(visit, action); });
    };
    unseen.Change([&](std::vector<Visit>& visits) { std::erase_if(visits, isTold); });
}

void Visitors::ExpectBots() {
    if (bots) return;
    bots.emplace();
    CatchUpWithBots();
}

void Visitors::CatchUpWithBots() { NewsFeed::Instance().TellLater(bots->CatchUp()); }

void Visitors::DropFirst() {
    unseen.Change([](std::vector<Visit>& visits) { visits.erase(visits.begin()); });
}

const Visit* Visitors::Next() {
    if (unseen.Get().empty() && bots) {
        if (const std::optional<Visit> visit = bots->Next()) Announce(*visit);
    }
    while (!unseen.Get().empty() && !unseen.Get().front().IsWorthSeeing()) DropFirst();
    return unseen.Get().empty() ? nullptr : &unseen.Get().front();
}

void Visitors::MarkAsSeen(const Visit& visit) {
    if (std::ranges::count(unseen.Get(), visit) > 0) {
        unseen.Change([&](std::vector<Visit>& visits) { visits.erase(std::ranges::find(visits, visit)); });
        return;
    }
    // It was left out meanwhile, for news that nobody needs any more.
    NewsFeed& feed = NewsFeed::Instance();
    const auto news = std::ranges::find_if(
        feed.Untold(), [&](const NewsFeedAction& action) { return IsToldBy(visit, action); });
    if (news == feed.Untold().end()) return;
    feed.MarkAsTold({*news});
    NewsSource::Instance().Acknowledge();
}

}  // namespace Game
