#include "game/park/news/BotVisits.h"

#include <algorithm>
#include <utility>

#include "engine/core/Random.h"
#include "game/park/Park.h"
#include "game/server/Bots.h"
#include "game/state/AllBuilt.h"
#include "rules/Visits.h"

namespace Game {

namespace {

const Rules::Rulebook& Rulebook() { return GlobalManager::Instance().rules; }
PlayerData& Player() { return GlobalManager::Instance().playerData; }
Engine::Random& Dice() { return Engine::Randoms::Current().play; }
Engine::DateTime Now() { return Engine::Clock::Current().UtcNow(); }

std::chrono::nanoseconds DrawShortWait() {
    return Engine::Clock::Current().Stopwatch() + Rules::Visits::DrawShortWait(Dice());
}

NewsFeedAction ByBot(NewsFeedActionType type, Engine::DateTime at, int coins = 0) {
    NewsFeedAction action{.type = type, .raidedCoins = coins};
    if (const BotRecord* bot = Bots::Instance().GetNextBot()) {
        action.playerName = bot->name;
        action.profilePrefabName = bot->prefabName;
    }
    action.SetTime(at);
    return action;
}

// None has begun yet for who is here for the first time.
Stored<Engine::DateTime> LeftAt() { return Stored<Engine::DateTime>("playerLeftAt", Now()); }

// How often each attraction is attacked during one absence.
std::vector<int> AttackLimits() {
    std::vector<int> limits(Park::Instance().Buildings().size());
    for (std::size_t i = 0; i < limits.size(); ++i) limits[i] = Rulebook().attack.GetAttackLimitForItem(i);
    return limits;
}

}  // namespace

BotVisits::BotVisits()
    : attackAt(DrawShortWait()),
      raidAt(DrawShortWait()),
      attacksOnYouAllowedLevel("attacksOnYouAllowedLevel", Rulebook().attack.BotsFromLevel()),
      raidsOnYouAllowedLevel("raidsOnYouAllowedLevel", Rulebook().raids.BotsFromLevel()) {}

// None where nothing stands that may still be hit, and for those who are left in peace yet.
std::optional<Visit> BotVisits::Attack(Engine::DateTime at, std::vector<int>& limits) const {
    if (Player().matchLevel.Get() < attacksOnYouAllowedLevel.Get()) return {};
    const std::vector<Rules::Building> buildings = Park::Instance().Buildings();
    std::vector<int> items;
    for (std::size_t i = 0; i < buildings.size(); ++i) {
        if (buildings[i].level > 0 && limits[i] > 0) items.push_back(static_cast<int>(i));
    }
    if (items.empty()) return {};
    const int item = items[static_cast<std::size_t>(Dice().Int(static_cast<int>(items.size())))];
    --limits[static_cast<std::size_t>(item)];
    const bool isBlocked = Player().shields.Get() > 0;
    const auto type = isBlocked ? NewsFeedActionType::ATTACK_FAILED : NewsFeedActionType::ATTACK_SUCCEEDED;
    return Visit{ByBot(type, at), item};
}

std::optional<Visit> BotVisits::Raid(Engine::DateTime at) const {
    const int coins = Player().coins.Get();
    const Rules::RaidConfiguration& rules = Rulebook().raids;
    if (HasBuiltAll() || Player().matchLevel.Get() < raidsOnYouAllowedLevel.Get() ||
        coins < rules.MinimumCoinsEligibleToBeRaided())
        return {};
    return Visit{ByBot(NewsFeedActionType::RAID, at, Rulebook().bots.DrawStolenCoins(coins, Dice()))};
}

std::optional<Visit> BotVisits::Next() {
    const std::string& level = Player().matchId;
    if (std::exchange(lastLevel, level) != level) attacks = raids = 0;
    const std::chrono::nanoseconds now = Engine::Clock::Current().Stopwatch();
    if (attackAt <= now) {
        attackAt = DrawShortWait();
        if (++attacks > Rules::Visits::mostHitsOfOneAbsence) return {};
        std::vector<int> limits = AttackLimits();
        return Attack(Now(), limits);
    }
    if (raidAt <= now) {
        raidAt = DrawShortWait();
        return ++raids > Rules::Visits::mostRaidsOfOneAbsence ? std::nullopt : Raid(Now());
    }
    return {};
}

void BotVisits::NotePresence() { LeftAt().Set(Now()); }

std::vector<NewsFeedAction> BotVisits::CatchUp() {
    std::vector<NewsFeedAction> news;
    const Engine::DateTime now = Now(), leftAt = LeftAt().Get();
    const auto happen = [&](const auto& kind, int most, auto come) {
        Engine::DateTime at = leftAt + Rules::Visits::DrawWait(kind, Dice());
        for (int losses = 0; losses < most && at <= now;) {
            std::optional<Visit> visit = come(at);
            if (!visit || !visit->Book()) return;
            if (visit->action.type != NewsFeedActionType::ATTACK_FAILED) ++losses;
            news.push_back(visit->action);
            at = at + Rules::Visits::DrawWait(kind, Dice());
        }
    };
    std::vector<int> limits = AttackLimits();
    happen(Rulebook().attack, Rules::Visits::mostHitsOfOneAbsence,
           [&](Engine::DateTime at) { return Attack(at, limits); });
    happen(Rulebook().raids, Rules::Visits::mostRaidsOfOneAbsence,
           [&](Engine::DateTime at) { return Raid(at); });
    NotePresence();
    // Who has been hit meanwhile isn't hit again at once.
    if (!news.empty()) {
        attackAt = DrawShortWait();
        raidAt = DrawShortWait();
    }
    std::ranges::stable_sort(news, std::greater(), &NewsFeedAction::Time);
    return news;
}

}  // namespace Game
