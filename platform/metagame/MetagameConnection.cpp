/*
 * Opens and mends the connection to the game server, and turns the client's states into events and
 * task results. An attempt goes from `Connect` through `Open`, which fetches a handshake, to `Go`,
 * which hands it to the client; the outcome comes back to `Change`, which ends the attempt, tries
 * again or tells of the loss. `opening` is the attempt that callers wait for, `introduced` a
 * handshake yet to be used, `known` the last one used, and `lost` the reason of a loss being
 * mended. Requests pass through `Recorded`, which measures and logs their end.
 */
#include "platform/metagame/MetagameConnection.h"

#include <chrono>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/storage/PreferenceStore.h"

namespace Vuderaz::Platform {
namespace {

using Brannock::BrannockClientState;
using Brannock::BrannockNetWorkState;
using Brannock::FrameKind;
using Engine::Exception;
using Engine::Result;

}  // namespace

MetagameConnection::MetagameConnection(Brannock::LineMaker makeLine, MetagameConnectionOptions wanted,
                                       const PlatformIdentity& player, Introduction introduce,
                                       PlatformMetrics& metrics, PlatformLogger logger)
    : queued(*this, player),
      options(std::move(wanted)),
      introduce(std::move(introduce)),
      logger(std::move(logger)),
      requestDuration(metrics.CreateHistogram("vuderaz.platform.sdk.metagame.request_duration",
                                              "Metagame request duration in milliseconds", "ms")),
      disconnections(metrics.CreateCounter("vuderaz.platform.sdk.metagame.disconnections",
                                           "Number of metagame disconnections")),
      client([this, makeLine = std::move(makeLine)](const Brannock::Address& server,
                                                    Brannock::Line::Listener listener) {
          // Looked at for each line that is made, so a new `delay` leaves the present line alone.
          const bool isHeldBack = delay.latency > 0 || delay.variance > 0;
          return isHeldBack
                     ? std::make_unique<MetagameClientThrottle>(makeLine, server, std::move(listener), delay)
                     : makeLine(server, std::move(listener));
      }) {
    client.NetWorkStateChangedEvent.Subscribe(
        [this](BrannockNetWorkState state, const Exception& reason) { Change(state, reason); });
}

// The events are emptied before hanging up, so no handler hears of the disconnection this causes.
// Whoever still waits for an attempt gets its error.
void MetagameConnection::Dispose() {
    OnConnected.Clear();
    OnReconnected.Clear();
    OnFailedToConnect.Clear();
    OnKicked.Clear();
    OnDisconnected.Clear();
    queued.OnRequestsHeld.Clear();
    Disconnect();
}

// Callers that come during an attempt share its task, and a connection that stands gives a
// finished one.
Engine::Task<Result<>> MetagameConnection::Connect() {
    if (opening) return opening->Task();
    const Opening wanted;
    if (IsConnected()) {
        wanted.TrySet(Result<>());
    } else {
        // Set before `Open` runs, which may end the attempt within the call and must find it here.
        // `wanted` still gives the task then.
        opening = wanted;
        isReconnecting = false;
        Open(wanted);
    }
    return wanted.Task();
}

// Uses the last handshake again instead of asking for a new one. Without one, during an attempt or
// while connected, it is the same as `Connect`.
Engine::Task<Result<>> MetagameConnection::Reconnect() {
    if (opening || IsConnected() || !known) return Connect();
    opening.emplace();
    isReconnecting = true;
    introduced = known;
    remainingAttempts = options.connectionRetries;
    const Engine::Task<Result<>> ending = opening->Task();
    Go();
    return ending;
}

Engine::Task<> MetagameConnection::Open(Opening wanted) {
    // Both this and `wanted` are looked at after the wait: the connection may be gone, or
    // `Disconnect` may have cancelled this very attempt while a newer one has taken its place in
    // `opening`.
    const Engine::Handle self(this);
    Result<Brannock::Handshake> answer;
    // An introduction that throws has to end the attempt as one that returns an error does, or its
    // callers would wait on.
    try {
        answer = co_await introduce();
    } catch (...) {
        answer = Engine::CaughtException();
    }
    // The game may have thought better of it.
    if (!self || wanted.IsDone()) co_return;
    if (answer) {
        introduced = std::move(answer).value();
        introduced->more = options.handshakeParameters;
        remainingAttempts = options.connectionRetries;
        Go();
    } else {
        Fail(Engine::MakeError<MetagameConnectionError>(
            "TBD", "Could not connect to Metagame server because authentication failed."));
    }
}

void MetagameConnection::Go() {
    // While the client is still busy with an older connection, the handshake stays in
    // `introduced`, and `Change` calls this again once that one has ended.
    if (!introduced || client.State() != BrannockClientState::Inited) return;
    // Used up here, so that a later disconnection doesn't connect again by itself.
    known = std::exchange(introduced, {});
    LogFields fields;
    const Engine::Json told = known->ToJson();
    for (const auto& [name, value] : told.items()) {
        // The token is kept out of the log; all other values are read as strings.
        if (name != "securityToken") fields.emplace(name, value.get<std::string>());
    }
    logger.WithFields(fields).LogDebug("[MetagameConnection] Will connect to host '{0}' on port '{1}'.",
                                       options.server.host, options.server.port);
    client.Connect(options.server, *known);
}

void MetagameConnection::Disconnect(Farewell farewell) {
    // Worked out before `opening` is emptied below. A client that isn't Inited tells of the
    // disconnection itself, and an Inited one without an attempt has nothing to end.
    const bool isNothingToTell = client.State() != BrannockClientState::Inited || !opening;
    // With no handshake left, the `Go` that follows the disconnection does nothing.
    introduced.reset();
    lost = nullptr;
    // Set only if the client has a disconnection to tell, which uses the flag up. Otherwise it
    // would stay and silence a later one.
    isSilent = farewell == Farewell::IsSilent && client.State() != BrannockClientState::Inited;
    // Emptied before it is told, so that whoever hears of it can begin a new attempt instead of
    // joining this one.
    if (const auto ended = std::exchange(opening, {}))
        ended->TrySet(Engine::MakeError<MetagameConnectionError>("TBD", "Connection was canceled."));
    disconnections.Add(1);
    client.Disconnect();
    if (isNothingToTell || farewell == Farewell::IsSilent) return;
    // It was on the way without the client's knowing.
    Engine::ThisThread().Post([self = Engine::Handle<MetagameConnection>(*this)] {
        // Posted, so that `OnDisconnected` isn't told inside `Disconnect`; the connection may be
        // gone by then.
        if (self) self->Change(BrannockNetWorkState::Disconnected, nullptr);
    });
}

void MetagameConnection::Fail(const Exception& reason) {
    logger.LogInfo("[MetagameConnection] failed to connected due to error: {0}.", Engine::Describe(reason));
    // Taken out before the event, so that a handler may call `Connect` and get a fresh attempt.
    // The waiting task ends after the handlers have run.
    const auto ended = std::exchange(opening, {});
    OnFailedToConnect(reason);
    if (ended) ended->TrySet(reason);
}

void MetagameConnection::Change(BrannockNetWorkState state, const Exception& reason) {
    switch (state) {
        case BrannockNetWorkState::Connected: {
            logger.LogInfo("[MetagameConnection] connected to host '{0}' on port '{1}'.", options.server.host,
                           options.server.port);
            lost = nullptr;
            const auto ended = std::exchange(opening, {});
            // The flag is used up here, so it counts for one connection only.
            std::exchange(isReconnecting, false) ? OnReconnected() : OnConnected();
            if (ended) ended->TrySet(Result<>());
            return;
        }
        case BrannockNetWorkState::FailToConnect:
            // These are tries beyond the first: with `connectionRetries` at 2, the client connects
            // up to three times with the same handshake before the failure is told.
            if (remainingAttempts > 0) {
                --remainingAttempts;
                introduced = known;
                return Go();
            }
            // Whoever wanted to connect hears of it; others only know that there was a connection.
            if (opening || !lost) return Fail(reason);
            // The tries after a loss are used up. What is told is why the connection was lost, not
            // why the last try failed.
            return OnDisconnected(std::exchange(lost, nullptr));
        case BrannockNetWorkState::Kicked:
            logger.LogInfo("[MetagameConnection] kicked from server.");
            // Only the kick is told here; the disconnection comes as a state of its own.
            return OnKicked();
        case BrannockNetWorkState::Disconnected:
            logger.LogInfo("[MetagameConnection] disconnected from server{0}.",
                           reason ? " due to error: " + Engine::Describe(reason) : "");
            queued.Pause();
            // A reason means that the game didn't hang up itself. `OnDisconnected` is then
            // withheld until the tries run out, and is never told if one succeeds.
            if (reason && options.isAutomaticReconnectionEnabled) {
                lost = reason;
                introduced = known;
                remainingAttempts = options.connectionRetries;
            } else if (!std::exchange(isSilent, false)) {
                OnDisconnected(reason);
            }
            // Starts the mending, or an attempt that had to wait until the client was done with
            // the old connection.
            return Go();
    }
}

// Gives the callback form of `Send` as a task. The callback holds a copy of the completion, so it
// can end the task long after this has returned.
Engine::Task<Result<>> MetagameConnection::Request(const Rivoze::Server::Routes::ServerRoute& route,
                                                   const Message& message, std::shared_ptr<Message> answer) {
    const Engine::Completion<Result<>> ended;
    Send(
        route, message, std::move(answer), [ended](const Result<>& result) { ended.TrySet(result); },
        Client::withoutTimeout);
    return ended.Task();
}

void MetagameConnection::Notify(const Rivoze::Server::Routes::ServerRoute& route, const Message& message) {
    Overhear(route.WireName(), message);
    client.Notify(route.WireName(), Protocol::Encode(message, client.Format()));
}

void MetagameConnection::Send(const Rivoze::Server::Routes::ServerRoute& route, const Message& message,
                              std::shared_ptr<Message> answer, OnEnd onEnd,
                              std::chrono::milliseconds timeout) {
    Overhear(route.WireName(), message);
    // Encoded at once, in the format the client has now.
    Send({FrameKind::Request, client.NextId(), route.WireName(), Protocol::Encode(message, client.Format())},
         std::move(answer), std::move(onEnd), timeout);
}

void MetagameConnection::Send(Brannock::Frame request, std::shared_ptr<Message> answer, OnEnd onEnd,
                              std::chrono::milliseconds timeout) {
    // Must come before the request is moved away, as it reads the name. `answer` is shared with
    // the recorder, which reads it once the client has filled it.
    const OnEnd end = Recorded(request.name, answer, std::move(onEnd));
    client.Request(std::move(request), std::move(answer), end, timeout);
}

void MetagameConnection::SendPlainly(Brannock::Frame request, Client::Reader read, OnEnd onEnd,
                                     std::chrono::milliseconds timeout) {
    // There is no message to fill here, so a success is measured but its answer isn't written to
    // the journal.
    const OnEnd end = Recorded(request.name, nullptr, std::move(onEnd));
    client.Request(std::move(request), std::move(read), end, timeout);
}

MetagameConnection::OnEnd MetagameConnection::Recorded(const std::string& route,
                                                       std::shared_ptr<const Message> answer, OnEnd onEnd) {
    // The server must never know more of this player than the game itself will after a restart.
    if (Engine::PreferenceStore::Exists()) Engine::PreferenceStore::Current().Commit();
    // The time runs from here. `onEnd` is called even if the connection is gone by then; only the
    // recording is left out.
    return [self = Engine::Handle<MetagameConnection>(*this), route, answer = std::move(answer),
            begun = Engine::Clock::Current().Stopwatch(), onEnd = std::move(onEnd)](const Result<>& result) {
        if (self) self->Record(route, begun, answer.get(), result);
        onEnd(result);
    };
}

void MetagameConnection::Record(const std::string& route, std::chrono::nanoseconds begun,
                                const Message* answer, const Result<>& result) const {
    const std::chrono::duration<double, std::milli> taken = Engine::Clock::Current().Stopwatch() - begun;
    // Ends within the same tick of the clock are not counted. A request of 1.5 s is observed as
    // 1500.
    if (taken.count() > 0)
        requestDuration.Observe(taken.count(), {{"route", route}, {"success", result ? "true" : "false"}});
    if (!result) {
        logger.LogWarning(result.error(), "[MetagameConnection] Request {0} failed: {1}", route,
                          Engine::Describe(result.error()));
    } else if (answer) {
        Overhear("answer to " + route, *answer);
    }
}

void MetagameConnection::Overhear(std::string_view what, const Message& message) const {
    if (!options.isOverheard) return;
    // Works on a copy, because the message itself must still be sent or read with its token.
    const std::unique_ptr<Message> copy(message.New());
    copy->CopyFrom(message);
    // It proves who the player is.
    if (const auto* secret = copy->GetDescriptor()->FindFieldByName("security_token"))
        copy->GetReflection()->ClearField(copy.get(), secret);
    Engine::Journal::Instance().Write(Engine::Journal::Kind::Server,
                                      std::string(what) + ' ' + Protocol::ToJson(*copy));
}

// Decodes in the format of the present connection. On false the push made no sense, which has been
// logged, and `push` isn't to be used.
bool MetagameConnection::ReadPush(std::string_view hook, const std::string& bytes, Message& push) const {
    const Result<> read = Protocol::Decode(bytes, push, client.Format());
    if (read) {
        Overhear(hook, push);
    } else {
        logger.LogWarning(read.error(), "[MetagameConnection] {0} makes no sense: {1}", hook,
                          Engine::Describe(read.error()));
    }
    return read.IsSuccessful();
}

}  // namespace Vuderaz::Platform
