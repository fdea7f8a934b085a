#include "platform/metagame/MetagameRequestHandler.h"

#include <array>
#include <utility>

#include "engine/async/Waits.h"
#include "platform/metagame/MetagameConnection.h"

namespace Vuderaz::Platform {

using Engine::Result;

namespace {

// Whoever fails at what they hear keeps no other request from leaving.
template <class Told>
void Tell(const std::function<void(const Told&)>& listener, const Told& told) {
    try {
        listener(told);
    } catch (...) {
        Engine::ReportFailedHandler(listener.target_type());
    }
}

}  // namespace

MetagameRequestHandler::MetagameRequestHandler(MetagameConnection& connection, const PlatformIdentity& player)
    : connection(connection),
      queue(player) {}

void MetagameRequestHandler::Request(RequestQueue::Entry request, const Engine::Cancellation& cancellation) {
    const std::uint32_t identifier = queue.Add(std::move(request));
    SendNext();
    if (!cancellation.CanBeRequested()) return;
    cancellation.OnRequest([self = Engine::Handle<MetagameRequestHandler>(*this), identifier] {
        if (self) self->CancelRequest(identifier);
    });
}

void MetagameRequestHandler::CancelRequest(std::uint32_t identifier) {
    // One that was refused has had its chance.
    if (!connection.options.removeCanceledQueuedRequests && identifier != refused)
        return queue.ForgetWhoWaits(identifier);
    if (underWay == identifier) underWay = 0;
    queue.Remove(identifier);
    SendNext();
}

void MetagameRequestHandler::ClearAllRequests() {
    underWay = 0;
    queue.Clear();
    SendNext();
}

Engine::Task<> MetagameRequestHandler::ResumeRequests() {
    refused = 0;
    if (!draining || draining->IsDone()) draining.emplace();
    const Engine::Task<> ending = draining->Task();
    SendNext();
    return ending;
}

void MetagameRequestHandler::Pause() {
    if (const auto ended = std::exchange(draining, {})) ended->TrySet();
}

void MetagameRequestHandler::SendNext() {
    if (!draining || underWay != 0 || !connection.IsConnected()) return;
    const RequestQueue::Entry* first = queue.First();
    if (!first) {
        hasConnectedAnew = false;
        draining->TrySet();
        return;
    }
    if (first->id == refused) return;
    const std::uint32_t request = underWay = first->id;
    std::shared_ptr<Message> answer = first->answer;
    const auto listener = listeners.find(first->route);
    if (!answer && listener != listeners.end()) answer = listener->second.makeAnswer();
    const auto end = [self = Engine::Handle<MetagameRequestHandler>(*this), request,
                      answer](const Result<>& result) {
        if (self) self->End(request, result, answer.get());
    };
    Brannock::Frame frame{Brannock::FrameKind::QueuedRequest, first->id, first->route, first->message};
    if (first->type.empty()) return connection.SendPlainly(std::move(frame), first->read, end);
    frame.body = Protocol::Rewritten(first->message, first->type, connection.client.Format());
    connection.Send(std::move(frame), answer, end);
}

Engine::Task<> MetagameRequestHandler::SendAgain(std::uint32_t request, double pause) {
    const Engine::Handle<MetagameRequestHandler> self(*this);
    // The others wait behind it meanwhile.
    underWay = request;
    co_await Engine::Seconds(pause);
    // It may have been taken back.
    if (!self || underWay != request) co_return;
    underWay = 0;
    SendNext();
}

void MetagameRequestHandler::End(std::uint32_t request, const Result<>& result, const Message* answer) {
    // It was taken back, and others are under way.
    if (underWay != request) return;
    underWay = 0;
    // It went with the player who had asked.
    if (const RequestQueue::Entry* first = queue.First(); !first || first->id != request) return SendNext();
    using Kind = MetagameServerError::Kind;
    const auto* error = Engine::ErrorAs<MetagameServerError>(result.error());
    // It stays the first, and goes out once more over the next connection.
    if (error && error->Cause() == Kind::Lost) return;
    if (error && IsHeldBy(*error)) return;
    if (error && error->ConcernsEverything()) {
        Pause();
        return OnRequestsHeld(result.error());
    }
    constexpr std::array pauses{0.5, 1.0, 2.0};
    if (error && error->Cause() == Kind::Accident) {
        const auto accidents = static_cast<std::size_t>(queue.CountAccident());
        if (accidents <= pauses.size()) {
            SendAgain(request, pauses[accidents - 1]);
            return;
        }
        // A server whose disk is full fails at everything, and turns the player away who signs in anew. If it
        // lets them in, this goes out once more, and what it fails at then isn't worth another connection.
        if (!std::exchange(hasConnectedAnew, true)) return connection.Disconnect();
    } else {
        hasConnectedAnew = false;
    }
    const RequestQueue::Entry ended = queue.TakeFirst();
    const auto listener = listeners.find(ended.route);
    if (result && answer && listener != listeners.end()) Tell(listener->second.take, *answer);
    const bool isUndone = error && (error->Cause() == Kind::Accident || error->Cause() == Kind::Refused);
    if (const auto refusal = refusals.find(ended.route); isUndone && refusal != refusals.end())
        Tell(refusal->second, ended.note);
    // Sending writes the store.
    SendNext();
    if (ended.onEnd) ended.onEnd(result);
}

bool MetagameRequestHandler::IsHeldBy(const MetagameServerError& error) {
    const RequestQueue::Entry& first = *queue.First();
    // It may put another in its place.
    if (const auto decide = queueServerErrorHandler) {
        const QueuedRequestMetadata metadata{first.id, first.route, first.shouldHandleError};
        refused = first.id;
        if (draining) draining->TrySet();
        decide(metadata, error);
        return true;
    }
    if (!first.shouldHandleError) return false;
    if (error.IsCritical()) {
        connection.logger.LogWarning(
            "<MetagameRequestHandler> Invalid queued request {0} in context. Invoking abort callback.",
            first.route);
        const OnEnd onEnd = first.onEnd;
        ClearAllRequests();
        if (onEnd) Tell(onEnd, Result<>(Engine::MakeError<MetagameServerError>(error)));
    }
    connection.Disconnect();
    return true;
}

}  // namespace Vuderaz::Platform
