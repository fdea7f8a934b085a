#include "platform/metagame/MetagameRequestHandler.h"

#include <utility>

#include "platform/metagame/MetagameConnection.h"

namespace Vuderaz::Platform {

using Engine::Result;

MetagameRequestHandler::MetagameRequestHandler(MetagameConnection& connection, const PlatformIdentity& player)
    : connection(connection),
      queue(player) {}

void MetagameRequestHandler::Request(const ServerRoute& route, const Message& message,
                                     std::shared_ptr<Message> answer, OnEnd onEnd,
                                     const QueuedRequestOptions& how) {
    const std::uint32_t request =
        queue.Add(route.WireName(), message, std::move(answer), std::move(onEnd), how.shouldHandleError);
    SendNext();
    if (!how.cancellation.CanBeRequested()) return;
    how.cancellation.OnRequest([self = Engine::Handle<MetagameRequestHandler>(*this), request] {
        if (self) self->CancelRequest(request);
    });
}

void MetagameRequestHandler::CancelRequest(std::uint32_t identifier) {
    if (!connection.options.removeCanceledQueuedRequests) return queue.ForgetWhoWaits(identifier);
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
        draining->TrySet();
        return;
    }
    if (first->id == refused) return;
    const std::uint32_t request = underWay = first->id;
    std::shared_ptr<Message> answer = first->answer;
    const auto listener = listeners.find(first->route);
    if (!answer && listener != listeners.end()) answer = listener->second.makeAnswer();
    const Engine::Handle<MetagameRequestHandler> self(*this);
    connection.Send({Brannock::FrameKind::QueuedRequest, first->id, first->route,
                     Protocol::Rewritten(first->message, first->type, connection.client.Format())},
                    answer, [self, request, answer](const Result<>& result) {
                        if (self) self->End(request, result, answer.get());
                    });
}

void MetagameRequestHandler::End(std::uint32_t request, const Result<>& result, const Message* answer) {
    // It was taken back, and others are under way.
    if (underWay != request) return;
    underWay = 0;
    using Kind = MetagameServerError::Kind;
    const auto* error = Engine::ErrorAs<MetagameServerError>(result.error());
    // It stays the first, and goes out once more over the next connection.
    if (error && error->Cause() == Kind::Lost) return;
    if (error && IsHeldBy(*error)) return;
    if (error && error->ConcernsEverything()) {
        Pause();
        return OnRequestsHeld(result.error());
    }
    // After an accident, it may do better at once.
    constexpr int mostAccidents = 3;
    if (error && error->Cause() == Kind::Accident && queue.CountAccident() <= mostAccidents)
        return SendNext();
    const RequestQueue::Entry ended = queue.TakeFirst();
    const auto listener = listeners.find(ended.route);
    if (result && answer && listener != listeners.end()) listener->second.take(*answer);
    // Sending writes the store.
    SendNext();
    if (ended.onEnd) ended.onEnd(result);
}

bool MetagameRequestHandler::IsHeldBy(const MetagameServerError& error) {
    const RequestQueue::Entry& first = *queue.First();
    if (queueServerErrorHandler) {
        const QueuedRequestMetadata metadata{first.id, first.route, first.shouldHandleError};
        refused = first.id;
        if (draining) draining->TrySet();
        queueServerErrorHandler(metadata, error);
        return true;
    }
    if (!first.shouldHandleError) return false;
    if (error.IsCritical()) {
        connection.logger.LogWarning(
            "<MetagameRequestHandler> Invalid queued request {0} in context. Invoking abort callback.",
            first.route);
        const OnEnd onEnd = first.onEnd;
        ClearAllRequests();
        if (onEnd) onEnd(Engine::MakeError<MetagameServerError>(error));
    }
    connection.Disconnect();
    return true;
}

}  // namespace Vuderaz::Platform
