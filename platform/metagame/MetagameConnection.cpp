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

std::string MetagameConnection::RouteOf(const Rivoze::Server::Routes::ServerRoute& route) {
    return "metagame." + std::string(route.GetMetagameRoute());
}

MetagameConnection::MetagameConnection(Brannock::LineMaker makeLine, MetagameConnectionOptions wanted,
                                       const PlatformIdentity& player, Introduction introduce,
                                       PlatformMetrics& metrics, PlatformLogger logger)
    : options(std::move(wanted)),
      introduce(std::move(introduce)),
      logger(std::move(logger)),
      requestDuration(metrics.CreateHistogram("vuderaz.platform.sdk.metagame.request_duration",
                                              "Metagame request duration in milliseconds", "ms")),
      disconnections(metrics.CreateCounter("vuderaz.platform.sdk.metagame.disconnections",
                                           "Number of metagame disconnections")),
      client(std::move(makeLine)),
      queue(player) {
    client.NetWorkStateChangedEvent.Subscribe(
        [this](BrannockNetWorkState state, const Exception& reason) { Change(state, reason); });
}

void MetagameConnection::Dispose() {
    OnConnected.Clear();
    OnFailedToConnect.Clear();
    OnKicked.Clear();
    OnDisconnected.Clear();
    OnRequestsHeld.Clear();
    Disconnect();
}

Engine::Task<Result<>> MetagameConnection::Connect() {
    if (opening) return opening->Task();
    const Opening wanted;
    if (IsConnected()) {
        wanted.TrySet(Result<>());
    } else {
        opening = wanted;
        Open(wanted);
    }
    return wanted.Task();
}

Engine::Task<> MetagameConnection::Open(Opening wanted) {
    const Engine::Task<Result<Brannock::Handshake>> asking = introduce();
    Result<Brannock::Handshake> answer = co_await asking;
    // The game may have thought better of it.
    if (wanted.IsDone()) co_return;
    if (answer) {
        introduced = std::move(answer).value();
        Go();
    } else {
        Fail(Engine::MakeError<MetagameConnectionError>(
            "TBD", "Could not connect to Metagame server because authentication failed."));
    }
}

void MetagameConnection::Go() {
    if (!introduced || client.State() != BrannockClientState::Inited) return;
    logger.LogDebug("[MetagameConnection] Will connect to host '{0}' on port '{1}'.", options.server.host,
                    options.server.port);
    client.Connect(options.server, *std::exchange(introduced, {}));
}

void MetagameConnection::Disconnect() {
    const bool isNothingToTell = client.State() != BrannockClientState::Inited || !opening;
    introduced.reset();
    if (const auto ended = std::exchange(opening, {}))
        ended->TrySet(Engine::MakeError<MetagameConnectionError>("TBD", "Connection was canceled."));
    disconnections.Add(1);
    client.Disconnect();
    if (isNothingToTell) return;
    // It was on the way without the client's knowing.
    Engine::ThisThread().Post([self = Engine::Handle<MetagameConnection>(*this)] {
        if (self) self->Change(BrannockNetWorkState::Disconnected, nullptr);
    });
}

void MetagameConnection::Fail(const Exception& reason) {
    logger.LogInfo("[MetagameConnection] failed to connected due to error: {0}.", Engine::Describe(reason));
    const auto ended = std::exchange(opening, {});
    OnFailedToConnect(reason);
    if (ended) ended->TrySet(reason);
}

void MetagameConnection::Change(BrannockNetWorkState state, const Exception& reason) {
    switch (state) {
        case BrannockNetWorkState::Connected: {
            logger.LogInfo("[MetagameConnection] connected to host '{0}' on port '{1}'.", options.server.host,
                           options.server.port);
            const auto ended = std::exchange(opening, {});
            OnConnected();
            if (ended) ended->TrySet(Result<>());
            return;
        }
        case BrannockNetWorkState::FailToConnect: return Fail(reason);
        case BrannockNetWorkState::Kicked:
            logger.LogInfo("[MetagameConnection] kicked from server.");
            return OnKicked();
        case BrannockNetWorkState::Disconnected:
            logger.LogInfo("[MetagameConnection] disconnected from server{0}.",
                           reason ? " due to error: " + Engine::Describe(reason) : "");
            StopDraining();
            OnDisconnected(reason);
            return Go();
    }
}

Engine::Task<Result<>> MetagameConnection::Request(const Rivoze::Server::Routes::ServerRoute& route,
                                                   const Message& message, std::shared_ptr<Message> answer) {
    const Engine::Completion<Result<>> ended;
    Send(route, message, std::move(answer), [ended](const Result<>& result) { ended.TrySet(result); });
    return ended.Task();
}

void MetagameConnection::Send(const Rivoze::Server::Routes::ServerRoute& route, const Message& message,
                              std::shared_ptr<Message> answer, OnEnd onEnd) {
    Overhear(RouteOf(route), message);
    Send({FrameKind::Request, client.NextId(), RouteOf(route), Protocol::Encode(message)}, std::move(answer),
         std::move(onEnd));
}

void MetagameConnection::Queue(const Rivoze::Server::Routes::ServerRoute& route, const Message& message,
                               std::shared_ptr<Message> answer, OnEnd onEnd) {
    Overhear(RouteOf(route), message);
    queue.Add(RouteOf(route), Protocol::Encode(message), std::move(answer), std::move(onEnd));
    SendQueued();
}

Engine::Task<> MetagameConnection::ResumeRequests() {
    if (!draining || draining->IsDone()) draining.emplace();
    const Engine::Task<> ending = draining->Task();
    SendQueued();
    return ending;
}

void MetagameConnection::SendQueued() {
    if (!draining || isQueuedUnderWay || !IsConnected()) return;
    const RequestQueue::Entry* first = queue.First();
    if (!first) {
        draining->TrySet();
        return;
    }
    isQueuedUnderWay = true;
    std::shared_ptr<Message> answer = first->answer;
    const auto listener = listeners.find(first->route);
    if (!answer && listener != listeners.end()) answer = listener->second.makeAnswer();
    const Engine::Handle<MetagameConnection> self(*this);
    Send({FrameKind::QueuedRequest, first->id, first->route, first->message}, answer,
         [self, answer](const Result<>& result) {
             if (self) self->EndQueued(result, answer.get());
         });
}

void MetagameConnection::EndQueued(const Result<>& result, const Message* answer) {
    isQueuedUnderWay = false;
    using Kind = MetagameServerError::Kind;
    const auto* error = Engine::ErrorAs<MetagameServerError>(result.error());
    // It stays the first, and goes out once more over the next connection.
    if (error && error->Cause() == Kind::Lost) return;
    if (error && error->ConcernsEverything()) {
        StopDraining();
        return OnRequestsHeld(result.error());
    }
    // After an accident, it may do better at once.
    constexpr int mostAccidents = 3;
    if (error && error->Cause() == Kind::Accident && queue.CountAccident() <= mostAccidents)
        return SendQueued();
    const RequestQueue::Entry ended = queue.TakeFirst();
    const auto listener = listeners.find(ended.route);
    if (result && answer && listener != listeners.end()) listener->second.take(*answer);
    // Sending writes the store.
    SendQueued();
    if (ended.onEnd) ended.onEnd(result);
}

void MetagameConnection::StopDraining() {
    if (const auto ended = std::exchange(draining, {})) ended->TrySet();
}

void MetagameConnection::Send(Brannock::Frame request, std::shared_ptr<Message> answer, OnEnd onEnd) {
    // The server must never know more of this player than the game itself will after a restart.
    if (Engine::PreferenceStore::Exists()) Engine::PreferenceStore::Current().Commit();
    const auto end = [self = Engine::Handle<MetagameConnection>(*this), route = request.name, answer,
                      begun = Engine::Clock::Current().Stopwatch(),
                      onEnd = std::move(onEnd)](const Result<>& result) {
        if (self) self->Record(route, begun, answer.get(), result);
        onEnd(result);
    };
    client.Request(std::move(request), std::move(answer), end);
}

void MetagameConnection::Record(const std::string& route, std::chrono::nanoseconds begun,
                                const Message* answer, const Result<>& result) const {
    const std::chrono::duration<double, std::milli> taken = Engine::Clock::Current().Stopwatch() - begun;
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
    const std::unique_ptr<Message> copy(message.New());
    copy->CopyFrom(message);
    // It proves who the player is.
    if (const auto* secret = copy->GetDescriptor()->FindFieldByName("security_token"))
        copy->GetReflection()->ClearField(copy.get(), secret);
    Engine::Journal::Instance().Write(Engine::Journal::Kind::Server,
                                      std::string(what) + ' ' + Protocol::ToJson(*copy));
}

bool MetagameConnection::ReadPush(std::string_view hook, const std::string& bytes, Message& push) const {
    const Result<> read = Protocol::Decode(bytes, push);
    if (read) {
        Overhear(hook, push);
    } else {
        logger.LogWarning(read.error(), "[MetagameConnection] {0} makes no sense: {1}", hook,
                          Engine::Describe(read.error()));
    }
    return read.IsSuccessful();
}

}  // namespace Vuderaz::Platform
