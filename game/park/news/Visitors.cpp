#include "game/park/news/Visitors.h"

#include <algorithm>
#include <limits>

#include "engine/frame/AppState.h"
#include "game/park/news/NewsSource.h"
#include "game/server/GameInitializer.h"
#include "game/server/ServerWrapper.h"
#include "protocol/client_notification.pb.h"
#include "protocol/news.pb.h"
#include "protocol/routes/AttackHooks.h"
#include "protocol/routes/NewsRoutes.h"
#include "protocol/routes/RaidHooks.h"
#include "protocol/startup.pb.h"

namespace Game {

using namespace Rivoze::Server::Routes;

void Visitors::Listen() {
    GameInitializer& start = GameInitializer::Instance();
    start.started.Subscribe([](const protos::StartupResponse& told) {
        std::vector<NewsFeedAction>& untold = NewsFeed::Instance().untold;
        untold = NewsFeed::Read(told.player_data().non_ack_news());
        Instance().LeaveOut(untold);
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
    std::vector<NewsFeedAction>& untold = NewsFeed::Instance().untold;
    for (const NewsFeedAction& action : NewsFeed::Read(*answer)) {
        // It may have cost less than the server believes.
        const bool isKnown = std::ranges::any_of(untold, [&](const NewsFeedAction& known) {
            return known.timeStamp == action.timeStamp && known.playerName == action.playerName;
        });
        const bool isNew = action.type == NewsFeedActionType::RAID && !isKnown;
        if (Visit visit{action}; isNew && visit.Book()) untold.push_back(visit.action);
    }
}

void Visitors::Announce(const protos::PlayerAttackedNotification& attack) {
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
    if (visit.Book()) unseen.push_back(std::move(visit));
    // The server tells of the next one only then.
    NewsSource::Instance().Acknowledge();
}

void Visitors::LeaveOut(const std::vector<NewsFeedAction>& told) {
    std::erase_if(unseen, [&](const Visit& visit) {
        return std::ranges::any_of(told, [&](const NewsFeedAction& action) {
            return action.playerName == visit.action.playerName && action.type == visit.action.type;
        });
    });
}

void Visitors::ExpectBots() {
    if (bots) return;
    bots.emplace();
    CatchUpWithBots();
    const Engine::Handle<Visitors> self(this);
    Engine::AppState& app = Engine::AppState::Current();
    app.focusChanged.Subscribe(self, [this](bool hasFocus) { hasFocus ? CatchUpWithBots() : bots->Leave(); });
    app.quits.Subscribe(self, [this] { bots->Leave(); });
}

void Visitors::CatchUpWithBots() {
    std::vector<NewsFeedAction>& untold = NewsFeed::Instance().untold;
    const std::vector<NewsFeedAction> news = bots->CatchUp();
    untold.insert(untold.begin(), news.begin(), news.end());
}

const Visit* Visitors::Next() {
    if (unseen.empty() && bots) {
        if (const std::optional<Visit> visit = bots->Next()) Announce(*visit);
    }
    while (!unseen.empty() && !unseen.front().IsWorthSeeing()) unseen.pop_front();
    return unseen.empty() ? nullptr : &unseen.front();
}

std::optional<Visit> Visitors::Receive() {
    if (!Next()) return {};
    const Visit visit = std::move(unseen.front());
    unseen.pop_front();
    return visit;
}

}  // namespace Game
