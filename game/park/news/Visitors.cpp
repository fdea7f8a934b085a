#include "game/park/news/Visitors.h"

#include <algorithm>
#include <limits>

#include "engine/frame/AppState.h"
#include "game/park/news/NewsSource.h"
#include "protocol/client_notification.pb.h"

namespace Game {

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
