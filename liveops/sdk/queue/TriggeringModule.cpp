/*
 * Reports analytics events that somebody registered for to the service, and turns the game
 * server's pushes into actions for the queue. Initialize hooks up both ways in: an analytics event
 * whose name is in sources goes to Evaluate, which posts it, and a push goes to TakePush, which
 * enqueues it. The two aren't joined here: the answer to the post is merely reported as success or
 * error. The module reports its own steps through Tell, into the same analytics that it listens
 * to, so isTelling keeps it from answering itself.
 */
#include "liveops/sdk/queue/TriggeringModule.h"

#include "engine/core/Crypto.h"
#include "engine/core/EnumNames.h"

namespace VUV::Liveops {
namespace {

constexpr const char* pushRoute = "liveops.triggering.clientPush";

struct EvaluateEvent {
    std::string playerId, eventName;
    TextMap eventParameters;
    std::string traceId;

    static auto Fields() {
        using Own = EvaluateEvent;
        return Engine::Members<
            Engine::As("player_id", &Own::playerId), Engine::As("event_name", &Own::eventName),
            Engine::As("event_parameters", &Own::eventParameters), Engine::As("trace_id", &Own::traceId)>();
    }
};

struct MetagamePush {
    std::string contentId, payload;
    ActionType type = ActionType::Popup;
    std::string traceId;

    static auto Fields() {
        using Own = MetagamePush;
        return Engine::Members<Engine::As("content_id", &Own::contentId), &Own::payload, &Own::type,
                               Engine::As("trace_id", &Own::traceId)>();
    }
};

}  // namespace

TriggeringModule::TriggeringModule(LiveopsContextPtr shared, TriggeringOptions given, QueueModule& queue)
    : context(std::move(shared)),
      options(std::move(given)),
      logger(context->Logger(ModuleName())),
      service(context->At(options.url)),
      queue(queue) {}

void TriggeringModule::Initialize() {
    const Engine::Handle<TriggeringModule> self = this;
    options.events.Subscribe(self, [this, self](const std::string& name, const TextMap& parameters) {
        // Without isTelling, a registered name such as "handle_event" would set off Evaluate,
        // which tells "handle_event" again, and so on.
        if (!isTelling && sources.contains(name)) Evaluate(self, name, parameters);
    });
    options.onPush(pushRoute, [self](const std::string& json) {
        // The route keeps this handler, so the handle is tested in case a push comes after the
        // module is gone.
        if (self) self->TakePush(json);
    });
    Tell("registering_routes");
}

void TriggeringModule::Tell(const std::string& step, const TextMap& about) {
    // The flag covers what analytics hands on while SendEvent runs, not what it might deliver
    // after that.
    isTelling = true;
    context->analytics.SendEvent(step, about);
    isTelling = false;
}

void TriggeringModule::RegistryEvent(const std::string& eventName, const std::string& source) {
    if (eventName.empty() || source.empty()) return logger.LogError("An event needs a name, and a source");
    Tell("adding_event_info", {{"event_id", eventName}, {"event_source", source}});
    // Sources form a set, so registering the same pair again changes nothing here, though it is
    // reported again.
    sources[eventName].insert(source);
}

bool TriggeringModule::RemoveEvent(const std::string& eventName, const std::string& source) {
    const auto known = sources.find(eventName);
    if (known == sources.end()) return false;
    Tell("removing_event_info", {{"event_id", eventName}, {"event_source", source}});
    known->second.erase(source);
    // The subscription asks only whether the name is there. With sources "a" and "b", removing "a"
    // keeps the event going out; removing "b" too must take the name away, or an empty set would
    // still count as interest.
    if (known->second.empty()) sources.erase(known);
    return true;
}

// Name and parameters are taken by value, because the caller's references needn't last until the
// coroutine resumes.
Engine::Task<> TriggeringModule::Evaluate(Engine::Handle<TriggeringModule> self, std::string eventName,
                                          TextMap parameters) {
    const LiveopsContext& context = *self->context;
    self->Tell("handle_event", {{"event_id", eventName}});
    // An event during a pause is dropped, not kept for Resume; "handle_event" has been reported by
    // then.
    if (self->isPaused) co_return;
    Vuderaz::Platform::ServiceRequest request{.route = "POST /api/v1/events"};
    request.body = Vuderaz::Platform::ToJson(
        EvaluateEvent{context.PlayerId(), eventName, std::move(parameters), NewTraceId()});
    request.headers = {{"Authorization", "Basic " + Engine::ToBase64(context.Config().apiToken)},
                       {"Source", "SDK"},
                       {"Version", sdkVersion},
                       {"Platform", "Android"}};
    const Engine::Result<> heard = co_await self->service.Ask(std::move(request));
    // The module may have gone during the wait, and nothing of it may be touched then.
    if (!self) co_return;
    if (heard) {
        self->Tell("evaluate_request_success");
    } else {
        self->Tell("evaluate_request_error", {{"error_message", Engine::Describe(heard.error())},
                                              {"status_code", std::to_string(StatusOf(heard.error()))}});
    }
}

void TriggeringModule::TakePush(const std::string& json) {
    const auto push = Vuderaz::Platform::FromJson<MetagamePush>(json);
    // JSON that reads well is still refused if its type has no name in ActionType.
    if (!push || Engine::NameOf(push->type).empty())
        return logger.LogError("Nobody understands the push {json}", json);
    Tell("sent_action_to_queue_manager", {{"action_type", std::string(Engine::NameOf(push->type))},
                                          {"liveops_trace_id", push->traceId},
                                          {"content_id", push->contentId}});
    queue.Enqueue({push->payload, push->type, push->traceId, push->contentId});
}

}  // namespace VUV::Liveops
