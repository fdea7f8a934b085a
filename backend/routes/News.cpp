#include "backend/game/Feature.h"
#include "protocol/Timestamps.h"
#include "protocol/news.pb.h"
#include "protocol/routes/NewsRoutes.h"

namespace Backend::Routes {
namespace {

using Rivoze::Server::Routes::NewsRoutes;

protos::NewsFeed Describe(Turn& turn, const std::vector<NewsItem>& items) {
    protos::NewsFeed feed;
    for (const NewsItem& item : items) {
        const protos::PublicProfile visitor = turn.world.neighbours.Profile(item.visitor, turn.player);
        auto& entry = *feed.add_entries();
        // Who has left since is called like those who never chose a name.
        entry.set_player_name(visitor.name().empty() ? GamePlayer().name : visitor.name());
        entry.set_player_avatar(visitor.avatar());
        entry.set_type(item.type);
        entry.set_coins(item.coins);
        *entry.mutable_action_timestamp() = Protocol::ToTimestamp(item.at);
    }
    return feed;
}

Player Who(const Turn& turn) { return {turn.player.tenant, turn.player.id}; }

protos::NewsFeed GetNewsFeed(Turn& turn) { return Describe(turn, turn.world.news.Latest(Who(turn))); }

// The game takes its own coins for every raid in it, but breaks nothing: attacks still have to be pushed.
// What it has heard of has cost it already.
protos::NewsFeed GetNonAckNewsFeed(Turn& turn) {
    std::vector<NewsItem> items = turn.world.news.Unacknowledged(Who(turn));
    std::erase_if(items, [&](const NewsItem& item) { return turn.guest.heardNews.contains(item.id); });
    for (const NewsItem& item : items) {
        if (item.type == protos::NEWS_RAID) turn.guest.heardNews.insert(item.id);
    }
    turn.player.stolen = 0;
    return Describe(turn, items);
}

// What happened since is still to be told.
protos::NewsFeed Acknowledge(Turn& turn) {
    for (const std::int64_t id : turn.guest.heardNews) turn.world.news.Acknowledge(Who(turn), id);
    turn.guest.heardNews.clear();
    turn.guest.pushedNews = 0;
    return {};
}

// Comes with the park as it is now, so that nothing is left to push.
void TellAtStart(Turn& turn, protos::StartupResponse& response) {
    const std::vector<NewsItem> items = turn.world.news.Unacknowledged(Who(turn));
    for (const NewsItem& item : items) turn.guest.heardNews.insert(item.id);
    turn.guest.pushedNews = 0;
    turn.player.stolen = 0;
    *response.mutable_player_data()->mutable_non_ack_news() = Describe(turn, items);
}

}  // namespace

// Tells who visited the player's park, and what it cost.
Feature News() {
    return {.routes = {{NewsRoutes::GetNewsFeed, GetNewsFeed},
                       {NewsRoutes::GetNonAckNewsFeed, GetNonAckNewsFeed},
                       {NewsRoutes::Ack, Acknowledge}},
            .tellAtStart = TellAtStart};
}

}  // namespace Backend::Routes
