#include "game/park/news/NewsFeed.h"

#include <algorithm>
#include <limits>

#include "engine/core/Clock.h"
#include "engine/core/PlainName.h"
#include "game/server/GameInitializer.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/StoredRecord.h"
#include "game/utils/TimeUtil.h"
#include "protocol/news.pb.h"
#include "protocol/profile.pb.h"

namespace Game {

namespace {

// The server remembers as many, and nobody would read more.
constexpr std::size_t mostActions = 50;

NewsFeedActionType TypeOf(protos::NewsType type) {
    switch (type) {
        case protos::NEWS_RAID: return NewsFeedActionType::RAID;
        case protos::NEWS_ATTACK_WIN: return NewsFeedActionType::ATTACK_SUCCEEDED;
        case protos::NEWS_ATTACK_LOSE: return NewsFeedActionType::ATTACK_FAILED;
        default: return NewsFeedActionType::UNDEFINED;
    }
}

int WithinReason(std::int64_t coins) {
    return static_cast<int>(std::clamp<std::int64_t>(coins, 0, std::numeric_limits<int>::max()));
}

}  // namespace

template struct StoredText<std::vector<NewsFeedAction>>;

NewsFeedAction NewsFeedAction::By(const protos::Profile& player, NewsFeedActionType type, int raidedCoins) {
    NewsFeedAction action{.playerName = Engine::PlainName(player.name()),
                          .profilePrefabName = player.avatar(),
                          .facebookId = player.facebook_id(),
                          .type = type,
                          .raidedCoins = raidedCoins};
    action.SetTime(Engine::Clock::Current().UtcNow());
    return action;
}

bool NewsFeedAction::IsSameAs(const NewsFeedAction& other) const {
    return playerName == other.playerName && type == other.type &&
           std::chrono::abs(Time() - other.Time()) < std::chrono::minutes(1);
}

Engine::DateTime NewsFeedAction::Time() const {
    return GameInitializer::Instance().ByOwnClock(StoredText<Engine::DateTime>::Read(timeStamp));
}

void NewsFeedAction::SetTime(Engine::DateTime utc) {
    timeStamp = StoredText<Engine::DateTime>::Write(GameInitializer::Instance().ByServersClock(utc));
}

std::vector<NewsFeedAction> NewsFeed::Read(const protos::NewsFeed& told) {
    std::vector<NewsFeedAction> actions;
    for (const protos::NewsFeedEntry& entry : told.entries()) {
        if (actions.size() == mostActions) break;
        actions.push_back({.playerName = Engine::PlainName(entry.player_name()),
                           .profilePrefabName = entry.player_avatar(),
                           .type = TypeOf(entry.type()),
                           .raidedCoins = WithinReason(entry.coins())});
        actions.back().SetTime(GameInitializer::Instance().ByOwnClock(entry.action_timestamp()));
    }
    return actions;
}

std::vector<NewsFeedAction> NewsFeed::Latest() const {
    std::vector<NewsFeedAction> actions = newsFeedActions.Get();
    std::ranges::reverse(actions);
    // What happened during an absence was noted by its kind.
    std::ranges::stable_sort(actions, std::greater(), &NewsFeedAction::Time);
    return actions;
}

bool NewsFeed::IsUntold(const NewsFeedAction& action) const {
    return std::ranges::any_of(Untold(), [&](const NewsFeedAction& known) { return known.IsSameAs(action); });
}

void NewsFeed::TellLater(const std::vector<NewsFeedAction>& news) {
    std::vector<NewsFeedAction> all = Untold();
    std::ranges::remove_copy_if(news, std::back_inserter(all),
                                [this](const NewsFeedAction& action) { return IsUntold(action); });
    std::ranges::stable_sort(all, std::greater(), &NewsFeedAction::Time);
    untold.Set(std::move(all));
}

void NewsFeed::MarkAsTold(const std::vector<NewsFeedAction>& news) {
    untold.Change([&](std::vector<NewsFeedAction>& waiting) {
        std::erase_if(waiting,
                      [&](const NewsFeedAction& action) { return std::ranges::count(news, action) > 0; });
    });
}

void NewsFeed::AddNewsFeedAction(NewsFeedAction action) {
    SendActionAnalytic(action.type);
    newsFeedActions.Change([&](std::vector<NewsFeedAction>& actions) {
        actions.push_back(std::move(action));
        if (actions.size() > mostActions) actions.erase(actions.begin());
    });
}

void NewsFeed::SendActionAnalytic(NewsFeedActionType type) {
    if (type == NewsFeedActionType::UNDEFINED) return;
    const bool isRaid = type == NewsFeedActionType::RAID;
    Stored<int>& firstTime = isRaid ? firstTimeRaided : firstTimeAttacked;
    if (firstTime.Get() != 0) return;
    firstTime.Set(Rivoze::Source::Utils::TimeUtil::GetCurrentTimestamp());
    AnalyticsHandler::Instance().SendFTUEAnalytic(isRaid ? "Player First Time Raided"
                                                         : "Player First Time Attacked");
}

}  // namespace Game
