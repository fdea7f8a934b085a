/*
 * Sends bots to players who sit in their park, and tells players who has attacked or raided them.
 * LetBotsCome changes the stored player; Tell picks a news item that the guest hasn't heard and
 * pushes it with the state of that moment. One item goes out at a time: while pushedNews isn't
 * zero, neither news nor bots come. PushTriggers sends waiting actions regardless of that.
 */
#include "backend/game/Herald.h"

#include <algorithm>

#include "protocol/Messages.h"
#include "protocol/client_notification.pb.h"
#include "protocol/news.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/routes/AttackHooks.h"
#include "protocol/routes/RaidHooks.h"
#include "rules/Visits.h"

namespace Backend {
namespace {

namespace Hooks = Rivoze::Server::Routes;

bool MayBeVisited(const GameGuest& guest) { return guest.isInPark && guest.pushedNews == 0 && !guest.isGone; }

protos::Profile ProfileOf(const protos::PublicProfile& visitor) {
    protos::Profile profile;
    profile.set_player_id(visitor.player_id());
    profile.set_name(visitor.name());
    profile.set_avatar(visitor.avatar());
    profile.set_facebook_id(visitor.facebook_id());
    return profile;
}

template <class Message>
void Push(GameGuest& guest, const Hooks::Hook<Message>& hook, const Message& message) {
    guest.line.Push(std::string(hook.GetMetagameRoute()), Protocol::Encode(message, guest.format));
}

}  // namespace

bool Herald::IsDue(std::chrono::nanoseconds& next) {
    const std::chrono::nanoseconds now = Engine::Clock::Current().Stopwatch();
    const bool isDue = next > std::chrono::nanoseconds::zero() && next <= now;
    // Zero means that no time has been drawn yet, so the first call merely sets one. If it draws
    // 30 seconds at 100, a call at 120 says no and leaves 130 alone; one at 131 says yes and draws
    // afresh from 131.
    if (isDue || next <= std::chrono::nanoseconds::zero())
        next = now + Rules::Visits::DrawShortWait(world.random);
    return isDue;
}

void Herald::LetBotsCome(GameGuest& guest) {
    if (!MayBeVisited(guest)) return;
    // Both are asked before anything is decided, as IsDue also moves the time on. Joined with ||,
    // a due attack would leave the raid's time untouched.
    const bool isAttackDue = IsDue(guest.attackedNextAt), isRaidDue = IsDue(guest.raidedNextAt);
    if (!isAttackDue && !isRaidDue) return;
    Transaction transaction(database);
    std::optional<GamePlayer> player = world.players.Find(guest.player);
    if (!player) return;
    using Rules::Visits;
    // At the limit the visit is dropped, though its time has already moved on.
    const bool isAttacked = isAttackDue && player->attacksSinceLevel < Visits::mostHitsOfOneAbsence;
    const bool isRaided = isRaidDue && player->raidsSinceLevel < Visits::mostRaidsOfOneAbsence;
    const Engine::DateTime now = Engine::Clock::Current().UtcNow();
    // A visit counts when the bot has found something to do.
    if (isAttacked && world.visits.AttackByBot(*player, now)) ++player->attacksSinceLevel;
    if (isRaided && world.visits.RaidByBot(*player, now)) ++player->raidsSinceLevel;
    world.players.Save(*player);
    transaction.Commit();
}

void Herald::Tell(GameGuest& guest) {
    if (!MayBeVisited(guest)) return;
    const std::vector<NewsItem> news = world.news.Unacknowledged(guest.player);
    // From the back: the last item of the list that this guest hasn't heard goes first.
    const auto next = std::find_if(news.rbegin(), news.rend(),
                                   [&](const NewsItem& item) { return !guest.heardNews.contains(item.id); });
    if (next == news.rend()) return;
    std::optional<GamePlayer> player = world.players.Find(guest.player);
    if (!player) return;
    if (next->type == protos::NEWS_RAID) {
        Transaction transaction(database);
        // With the push below, the game hears of these coins, so they no longer count as unheard.
        // Of 500 stolen in two raids, telling the one of 300 leaves 200.
        Change(player->stolen, -next->coins);
        world.players.Save(*player);
        transaction.Commit();
    }
    // After the commit: had storing failed, the item would still be unheard and could be tried
    // again.
    guest.heardNews.insert(next->id);
    guest.pushedNews = next->id;
    if (next->type == protos::NEWS_RAID) {
        PushRaid(guest, *player, *next);
    } else {
        PushAttack(guest, *player, *next);
    }
}

void Herald::PushTriggers(GameGuest& guest) {
    // Taken out of the triggers, so that an action isn't pushed at every round.
    for (std::string& action : triggers.Take(guest.player)) {
        protos::SingleString message;
        message.set_value(std::move(action));
        guest.line.Push("liveops.triggering.clientPush", Protocol::Encode(message, guest.format));
    }
}

// Park and shields are those at the time of telling, which later visits may have changed as well.
void Herald::PushAttack(GameGuest& guest, const GamePlayer& player, const NewsItem& visit) {
    protos::PlayerAttackedNotification message;
    message.set_account_id(player.id);
    *message.mutable_opponent() = ProfileOf(world.neighbours.Profile(visit.visitor, player));
    *message.mutable_new_park_state() = DescribePark(player);
    message.set_blocked(visit.type == protos::NEWS_ATTACK_LOSE);
    message.set_new_shields(player.shields);
    message.set_attacked_index(visit.place);
    Push(guest, Hooks::AttackHooks::AttackNotify, message);
}

// The amount stolen is that of this raid alone, while the balance is the one at the time of
// telling.
void Herald::PushRaid(GameGuest& guest, const GamePlayer& player, const NewsItem& visit) {
    protos::PlayerRaidedNotification message;
    message.set_account_id(player.id);
    *message.mutable_opponent() = ProfileOf(world.neighbours.Profile(visit.visitor, player));
    message.set_stolen(visit.coins);
    message.set_new_coins(player.coins);
    Push(guest, Hooks::RaidHooks::RaidNotify, message);
}

}  // namespace Backend
