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
    announced.push_back({NewsFeedAction::By(attack.opponent(), type), attack.attacked_index()});
}

void Visitors::Announce(const protos::PlayerRaidedNotification& raid) {
    const auto stolen = std::clamp<std::int64_t>(raid.stolen(), 0, std::numeric_limits<int>::max());
    announced.push_back(
        {NewsFeedAction::By(raid.opponent(), NewsFeedActionType::RAID, static_cast<int>(stolen))});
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
    if (announced.empty() && bots) {
        if (const std::optional<Visit> visit = bots->Next()) announced.push_back(*visit);
    }
    return announced.empty() ? nullptr : &announced.front();
}

std::optional<Visit> Visitors::Receive() {
    if (announced.empty()) return {};
    const Visit visit = std::move(announced.front());
    announced.pop_front();
    // The server tells of the next one only then.
    NewsSource::Instance().Acknowledge();
    if (!visit.Book()) return {};
    return visit;
}

}  // namespace Game
