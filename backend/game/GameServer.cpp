/*
 * Answers the games' requests, one after the other. Take gets the answer from Reply, which signs
 * the guest in or lets a feature's route act on the player within one transaction; then the
 * answer, the pushes that waited for it and news of visits go out in this order. The list of
 * guests holds those who have signed in, and SignIn first sends away an earlier guest of the same
 * player, so that nobody is in it twice. Leave stores when a player went, if they had started.
 */
#include "backend/game/GameServer.h"

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/core/Text.h"
#include "engine/data/ReadData.h"
#include "protocol/authenticate_args.pb.h"
#include "protocol/authenticate_response.pb.h"
#include "protocol/error.pb.h"
#include "protocol/routes/AuthenticationRoutes.h"

namespace Backend {
namespace {

using Rivoze::Server::Routes::AuthenticationRoutes;

constexpr std::string_view prefix = "metagame.";
constexpr std::chrono::seconds pauseAfterKick{10};

bool IsNobody(const Player& player) { return player.id.empty(); }

// A ServerError tells its own code and words; whatever else went wrong becomes a plain refusal,
// with the details as metadata.
protos::Error Describe(const Engine::Exception& reason) {
    protos::Error error;
    if (const auto* known = Engine::ErrorAs<ServerError>(reason)) {
        error.set_code(known->Code());
        error.set_msg(known->what());
    } else {
        error.set_code(ServerError::refused);
        error.set_msg("error: refused");
        // It may quote what was asked, and that was no text perhaps.
        (*error.mutable_metadata())["details"] =
            Engine::ToUtf8(Engine::ToCodePoints(Engine::Describe(reason)));
    }
    return error;
}

struct TenantArgument {
    std::string tenant;
    static auto Fields() { return Engine::Members<Engine::As("TenantID", &TenantArgument::tenant)>(); }
};

std::string TenantIn(const std::string& json) {
    try {
        return Engine::ReadAs<TenantArgument>(Engine::ParseJson(json)).tenant;
    } catch (const Engine::DataError&) {
        return {};
    }
}

}  // namespace

GameServer::GameServer(Database& database, const Rules::Rulebook& rules, const Settings& settings)
    : database(database),
      world(database, rules, settings),
      features(AllFeatures(settings.isForDevelopers)) {
    for (const Feature& feature : features) {
        for (const auto remember : feature.remembers) remember(world.memory);
    }
}

void GameServer::Take(GameGuest& guest, const GameRequest& request) {
    if (guest.isGone) return;
    std::string_view route = request.route;
    if (route.starts_with(prefix)) route.remove_prefix(prefix.size());
    const auto fault = faults.Take(std::string(route));
    // Here nothing has been carried out yet. CutAfter comes when Reply has run, so that the game
    // loses an answer whose changes may already be stored.
    if (fault == Faults::Kind::CutBefore) return guest.line.Cut();

    Answer answer;
    if (faults.refusesAll) {
        answer = faults.refusesAll;
    } else if (fault == Faults::Kind::Refuse) {
        answer = Engine::MakeError("As a developer wished");
    } else if (fault == Faults::Kind::Fail) {
        answer = accident;
    } else if (fault == Faults::Kind::Forbid) {
        answer = unauthorized;
    } else {
        answer = Reply(guest, route, request);
    }
    // Taken out even when they aren't sent: after a refusal or a lost answer they must not turn up
    // behind the next one.
    const auto pushes = std::exchange(guest.waitingPushes, {});
    if (fault == Faults::Kind::CutAfter) return guest.line.Cut();
    if (fault == Faults::Kind::Drop) return;
    // A notice gets no answer and its pushes are dropped, but others whom it visited still hear of
    // it.
    if (request.isNotice) return TellNews();

    if (faults.delay > std::chrono::milliseconds::zero()) guest.line.Pause(faults.delay);
    if (answer) {
        guest.line.Answer(request.id, std::move(*answer));
        for (const auto& [hook, message] : pushes) guest.line.Push(hook, message);
    } else {
        guest.line.Refuse(request.id, Protocol::Encode(Describe(answer.error()), guest.format));
    }
    // There may be some that had to wait for this.
    herald.Tell(guest);
    TellNews();
}

// To those who were visited: all others know what there is to know.
void GameServer::TellNews() {
    for (const Player& player : world.news.TakeVisited()) {
        const auto found = std::ranges::find(guests, player, &GameGuest::player);
        if (found != guests.end()) herald.Tell(**found);
    }
}

GameServer::Answer GameServer::Reply(GameGuest& guest, std::string_view name, const GameRequest& request) {
    const bool isSigningIn = name == AuthenticationRoutes::Authenticate.GetMetagameRoute();
    try {
        if (isSigningIn) return SignIn(guest, request.body);
        if (IsNobody(guest.player)) return unauthorized;
        const GameRoute* route = Find(name);
        if (!route) return Engine::MakeError("Nobody answers to " + std::string(name.substr(0, 100)));
        return LetAct(guest, *route, request);
    } catch (const std::exception& error) {
        Engine::LogError(std::string("The game server failed at a request: ") + error.what());
        // After an accident the game signs in again. If that is one, it has to wait.
        return isSigningIn ? inMaintenance : accident;
    }
}

GameServer::Answer GameServer::LetAct(GameGuest& guest, const GameRoute& route, const GameRequest& request) {
    Transaction transaction(database);
    std::optional<GamePlayer> player = world.players.Find(guest.player);
    if (!player) return unauthorized;
    if (request.isQueued) {
        // A repeat gets the stored answer, and the route doesn't run again: if number 7 was
        // carried out and its answer lost, the second 7 changes nothing.
        if (auto known = queuedAnswers.Find(guest.player, request.id)) return *std::move(known);
    }
    const GamePlayer before = *player;
    Turn turn{*player, guest, world, features};
    Answer answer = route.Take(turn, request.body);
    // Without a commit, nothing that the route has stored holds. The refusal isn't kept either, so
    // a queued request is tried afresh when it comes again.
    if (!answer) return answer;
    // An empty id after the turn means that the account is gone. Saving would bring a row back, so
    // that is skipped, and the session ends after the commit.
    const bool isDeleted = player->id.empty();
    if (!isDeleted) {
        if (*player != before) {
            // Servers that are killed with the game never see the player leave.
            if (guest.hasStarted) player->seenAt = turn.now;
            world.players.Save(*player);
        }
        turn.own.Save();
        // In the same transaction as the changes: stored apart, a repeat could be carried out
        // twice, or be answered for something that never held.
        if (request.isQueued) queuedAnswers.Keep(guest.player, guest.device, request.id, *answer);
    }
    transaction.Commit();
    if (isDeleted) Forget(guest);
    return answer;
}

GameServer::Answer GameServer::SignIn(GameGuest& guest, const std::string& body) {
    protos::AuthenticateArgs arguments;
    if (!Protocol::Decode(body, arguments, guest.format)) return unauthorized;
    const Player player{TenantIn(arguments.additional_args()), arguments.id()};
    if (!IsTokenOf(player, arguments.security_token(), database)) return unauthorized;
    if (guest.player != player) {
        // Has to come before the Kick. If device B signs in at 0 seconds and pushes out A, then A
        // is told of maintenance at 4 seconds; from 10 on it may take over from B.
        if (WasJustKicked(player, guest.device)) return inMaintenance;
        Kick(player, guest.device);
        // This connection may have played as somebody else before. That session ends here, so that
        // the guest is listed once.
        Forget(guest);
        Transaction transaction(database);
        GamePlayer found = world.players.Find(player).value_or(GamePlayer());
        if (found.id.empty()) found = world.players.Make(player);
        // What went out over an earlier connection can't be heard any more.
        found.TakeBackUnheardAnswer();
        world.players.Save(found);
        transaction.Commit();
        // Not before the commit: if storing fails, the guest isn't taken for signed in.
        guest.player = player;
        guest.isStranger = false;
        guests.push_back(&guest);
    }
    return Protocol::Encode(protos::AuthenticateResponse(), guest.format);
}

// The same device has only lost its connection, and may come back as often as it likes.
void GameServer::Kick(const Player& player, const std::string& newDevice) {
    const auto found = std::ranges::find(guests, player, &GameGuest::player);
    if (found == guests.end()) return;
    GameGuest& guest = **found;
    if (guest.device != newDevice)
        kicked.push_back({player, guest.device, Engine::Clock::Current().Stopwatch()});
    // From here on, Take ignores whatever still arrives from this guest.
    guest.isGone = true;
    guest.line.Kick();
    Leave(guest);
}

bool GameServer::WasJustKicked(const Player& player, const std::string& device) {
    const std::chrono::nanoseconds now = Engine::Clock::Current().Stopwatch();
    std::erase_if(kicked, [&](const Kicked& one) { return one.at + pauseAfterKick <= now; });
    return std::ranges::any_of(
        kicked, [&](const Kicked& one) { return one.player == player && one.device == device; });
}

void GameServer::Forget(GameGuest& guest) {
    std::erase(guests, &guest);
    // Resets just the GameSession part; what GameGuest adds to it stays as it was.
    static_cast<GameSession&>(guest) = {};
}

void GameServer::Leave(GameGuest& guest) {
    // Whoever only signed in was away until now, and comes back with the next connection.
    if (!guest.hasStarted) return Forget(guest);
    // Copied before Forget clears the session.
    const Player who = guest.player;
    Forget(guest);
    Transaction transaction(database);
    std::optional<GamePlayer> player = world.players.Find(who);
    if (!player) return;
    player->seenAt = Engine::Clock::Current().UtcNow();
    world.visits.DrawWaits(*player, player->seenAt);
    world.players.Save(*player);
    transaction.Commit();
}

void GameServer::LetTimePass() {
    for (GameGuest* guest : guests) {
        herald.LetBotsCome(*guest);
        herald.PushTriggers(*guest);
    }
    TellNews();
}

bool GameServer::Knows(std::string_view route) const {
    return Find(route) || route == AuthenticationRoutes::Authenticate.GetMetagameRoute();
}

// Kick takes the guest out of the list by way of Leave, which ends the loop. The name given stands
// for a new device, so the old ones have to wait ten seconds before they can sign in again.
void GameServer::KickAll() {
    while (!guests.empty()) Kick(guests.back()->player, "another");
}

// Unlike Kick, this notes nothing in kicked, so the games may come back at once.
void GameServer::HangUpOnAll() {
    while (!guests.empty()) {
        GameGuest& guest = *guests.back();
        guest.isGone = true;
        guest.line.Cut();
        Leave(guest);
    }
}

void GameServer::SendBots(bool (Visits::*visit)(GamePlayer&, Engine::DateTime)) {
    if (guests.empty()) throw std::runtime_error("Nobody is there to be visited");
    // One transaction for everybody: if bots find nothing at the third guest, the visits to the
    // first two don't hold either.
    Transaction transaction(database);
    for (const GameGuest* guest : guests) {
        std::optional<GamePlayer> player = world.players.Find(guest->player);
        if (!player || !(world.visits.*visit)(*player, Engine::Clock::Current().UtcNow()))
            throw std::runtime_error("Bots find nothing at " + guest->player.id);
        world.players.Save(*player);
    }
    transaction.Commit();
    TellNews();
}

void GameServer::PushToAll(const std::string& hook) {
    for (const GameGuest* guest : guests) guest->line.Push(hook, Protocol::Encode(Empty(), guest->format));
}

// The result points into the features that the constructor has filled, and is null for an unknown
// name. Signing in is no feature's route here; Reply and Knows compare its name themselves.
const GameRoute* GameServer::Find(std::string_view name) const {
    for (const Feature& feature : features) {
        const auto found = std::ranges::find(feature.routes, name, &GameRoute::Name);
        if (found != feature.routes.end()) return &*found;
    }
    return nullptr;
}

}  // namespace Backend
