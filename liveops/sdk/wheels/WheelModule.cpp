/*
 * Fetches the player's groups of wheels, has the game's controller show them, and handles spins
 * and ticket purchases for the wheel on screen. GetWheels has to succeed before a wheel can be
 * shown. Both ways of showing one meet in Show and then ShowAll, which puts a copy of the group
 * into visibleGroup and points visible at the wheel of that copy being shown. Spin and
 * PurchasePremiumTicket need that visible wheel, and bring both the kept group and the copy up to
 * date. The module's coroutines hold a handle and test it after each wait, as the module may be
 * gone by then.
 */
#include "liveops/sdk/wheels/WheelModule.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/data/TolerantList.h"

namespace VUV::Liveops::Wheel {
namespace {

using Engine::Handle;
using Engine::MakeError;
using Engine::Result;
using Engine::Task;

struct GroupedWheelsMetadata {
    Engine::TolerantList<GroupedWheelMetadata> groupedWheels;

    static auto Fields() {
        return Engine::Members<Engine::As("grouped_wheels", &GroupedWheelsMetadata::groupedWheels)>();
    }
};

struct WheelTriggeringPayload {
    std::string ticketId;
    static auto Fields() {
        return Engine::Members<Engine::As("ticket_id", &WheelTriggeringPayload::ticketId)>();
    }
};

// Tickets as analytics gets them, in a JSON list: two give ["a","b"], none gives [].
std::string Told(const std::vector<std::string>& tickets) { return Engine::Json(tickets).dump(); }

// Names the error by its own type if it is an E, and falls back to the given word for errors of
// other kinds, such as a failed request.
template <class E>
std::string TypeOf(const Engine::Exception& error, const char* otherwise) {
    const E* known = Engine::ErrorAs<E>(error);
    return known != nullptr ? Told(known->type) : otherwise;
}

// Shows a wheel that the services want shown.
class WheelActionExecutor final : public IActionExecutor {
public:
    // The queue owns the executor, which holds the module by plain reference, so the module has to
    // outlive its use there.
    explicit WheelActionExecutor(WheelModule& module, AnalyticsWrapper analytics)
        : module(module),
          analytics(std::move(analytics)) {}

    Task<Result<>> Execute(LiveopsAction action) override {
        analytics.SendEvent("wheel:action_requested", {{"content_id", action.contentId}});
        const auto payload = Vuderaz::Platform::FromJson<WheelTriggeringPayload>(action.payload);
        const std::string ticket = payload ? payload->ticketId : "";
        // A lacking ticket is reported but doesn't end the action. ShowTriggeredWheel decides: a
        // premium wheel alone needs none, and a free one may still hold tickets from before.
        if (ticket.empty()) {
            analytics.SendEvent(
                "wheel:action_error",
                {{"error_type", "ticket_id_parsing_error"},
                 {"error_message", payload ? "invalid-ticket" : Engine::Describe(payload.error())},
                 {"content_id", action.contentId},
                 {"payload", action.payload}});
        }
        return module.ShowTriggeredWheel(action.contentId, ticket, "triggering", action.liveopsTraceId);
    }

private:
    WheelModule& module;
    AnalyticsWrapper analytics;
};

}  // namespace

WheelModule::WheelModule(LiveopsContextPtr shared, WheelOptions given, QueueModule& queue,
                         TriggeringModule& triggering)
    : context(std::move(shared)),
      options(std::move(given)),
      logger(context->Logger(ModuleName())),
      service(context->At(options.apiUrl)),
      queue(queue),
      triggering(triggering) {}

void WheelModule::Initialize() {
    queue.AddExecutor(ActionType::Wheel, std::make_unique<WheelActionExecutor>(*this, context->analytics));
}

void WheelModule::Tell(const std::string& step, TextMap parameters) const {
    // visible is set only while visibleGroup exists, and cleared before it, so this one test
    // covers both.
    if (visible != nullptr) {
        parameters.Set("content_id", visibleGroup->id);
        for (const auto& [name, value] :
             TextMap{{"wheel_id", visible->id},
                     {"wheel_group_id", visibleGroup->id},
                     {"wheel_category", visible->IsFree() ? "free" : "premium"}}) {
            // Values that the caller gave stay. If group "b" is asked for while "a" is on screen,
            // "wheel_group_id" remains "b", whereas "content_id" above is "a" in either case.
            if (!parameters.Contains(name)) parameters.Set(name, value);
        }
    }
    context->analytics.SendEvent("wheel:" + step, std::move(parameters));
}

// Both must match: a manual group and a triggered one are kept apart even under one id. The
// pointer goes into wheels and is void once Fetch replaces them.
GroupedWheelMetadata* WheelModule::Find(const std::string& id, bool manual) {
    const auto found = std::ranges::find_if(
        wheels, [&](const GroupedWheelMetadata& group) { return group.id == id && group.manual == manual; });
    return found != wheels.end() ? &*found : nullptr;
}

// --- Which there are

WheelModule::Outcome WheelModule::GetWheels() { return Fetch(this); }

WheelModule::Outcome WheelModule::Fetch(Handle<WheelModule> self) {
    const std::string traceId = NewTraceId();
    self->Tell("get_wheels", {{"liveops_trace_id", traceId}});
    Vuderaz::Platform::ServiceRequest request{.route = "GET /api/v1/games/*/player/*/wheels",
                                              .ids = {self->context->GameId(), self->context->PlayerId()}};
    request.query = {{"platform", "PLATFORM_ANDROID"}};
    Result<GroupedWheelsMetadata> answer =
        co_await self->service.Ask<GroupedWheelsMetadata>(std::move(request), traceId);
    if (!self) co_return MakeError("The wheels were given up");
    // After a failure the wheels of an earlier fetch stay, and so does haveCome.
    if (!answer) {
        self->Tell("get_wheels_error", {{"error_message", Engine::Describe(answer.error())},
                                        {"http_error_status", std::to_string(StatusOf(answer.error()))},
                                        {"liveops_trace_id", traceId}});
        co_return answer.error();
    }
    self->Tell("get_wheels_success", {{"liveops_trace_id", traceId}});
    // Set for an empty answer too. Showing a wheel then fails with "grouped_wheel_not_found"
    // rather than "wheels_not_downloaded".
    self->haveCome = true;
    // Replaces the whole list. A group on screen isn't disturbed, since visibleGroup is a copy of
    // its own.
    self->wheels = std::move(answer->groupedWheels);
    for (const GroupedWheelMetadata& group : self->wheels) {
        // Manual groups wait for the player, so their events aren't registered. Repeating this at
        // each fetch adds nothing twice, as sources are kept in a set.
        if (group.manual || !group.trigger) continue;
        for (const std::string& event : group.trigger->triggerEvents) {
            self->triggering.RegistryEvent(event, "wheel-api");
        }
    }
    std::vector<GroupedWheelMetadata> passive;
    // Copies, so whoever gets them doesn't depend on the kept list.
    std::ranges::copy_if(self->wheels, std::back_inserter(passive), &GroupedWheelMetadata::manual);
    self->OnPassiveWheelsUpdated(passive);
    co_return Result<>();
}

// --- On the screen

WheelModule::Outcome WheelModule::Refuse(const std::string& error, TextMap about) const {
    logger.LogWarning("No wheel is shown: {0}", error);
    about.Set("error_type", error);
    Tell("show_error", std::move(about));
    return Failed(MakeError(error));
}

// Gives the first fault, or an empty text for none. The order matters: before the wheels have
// come, each group is missing, so that is checked ahead of the group itself. A group with neither
// a free nor a premium wheel is a "null_wheel".
std::string WheelModule::FaultOf(GroupedWheelMetadata* group) const {
    if (IsWheelVisible()) return "wheel_visible";
    if (!haveCome) return "wheels_not_downloaded";
    if (group == nullptr) return "grouped_wheel_not_found";
    return group->Free() || group->Premium() ? "" : "null_wheel";
}

WheelModule::Outcome WheelModule::ShowPassiveWheel(const std::string& id) {
    const std::string traceId = NewTraceId();
    const TextMap about{
        {"wheel_group_id", id}, {"source_of_impression", "passive"}, {"liveops_trace_id", traceId}};
    Tell("show_passive_requested", about);
    GroupedWheelMetadata* const group = Find(id, true);
    if (const std::string fault = FaultOf(group); !fault.empty()) return Refuse(fault, about);
    // No ticket comes with a passive wheel; AddTicket ignores the empty text, so the wheel is
    // shown with the tickets it holds.
    return Show(*group, "", traceId);
}

WheelModule::Outcome WheelModule::ShowTriggeredWheel(const std::string& id, const std::string& ticket,
                                                     const std::string& source, const std::string& traceId) {
    TextMap about{{"wheel_group_id", id},
                  {"ticket_from_triggering", ticket},
                  {"source_of_impression", source},
                  {"liveops_trace_id", traceId}};
    Tell("show_requested", about);
    GroupedWheelMetadata* const group = Find(id, false);
    if (const std::string fault = FaultOf(group); !fault.empty()) return Refuse(fault, about);
    // A free wheel without a new ticket is refused if it holds none. If it does hold some, that is
    // just a warning and the wheel is shown with those. A group with only a premium wheel skips
    // this, as its tickets can be bought on screen.
    if (const WheelMetadata* const free = group->Free(); free != nullptr && ticket.empty()) {
        if (free->tickets.empty()) return Refuse("ticket_not_valid", about);
        about.Set("error_type", "ticket_not_valid");
        Tell("show_warning", about);
    }
    return Show(*group, ticket, traceId);
}

WheelModule::Outcome WheelModule::Show(GroupedWheelMetadata& group, const std::string& ticket,
                                       const std::string& traceId) {
    // Goes into the kept group before ShowAll copies it, so that both have the ticket and it isn't
    // lost if the wheel is closed unspun. Without a free wheel the ticket is merely reported.
    if (WheelMetadata* const free = group.Free()) free->AddTicket(ticket);
    // FaultOf has made sure of at least one wheel, so a group without a free one must have a
    // premium one.
    Tell("show_before_attempt", {{"wheel_group_id", group.id},
                                 {"ticket_from_triggering", ticket},
                                 {"logic", !group.Free()     ? "only_premium"
                                           : group.Premium() ? "free_then_premium"
                                                             : "only_free"},
                                 {"liveops_trace_id", traceId}});
    return ShowAll(this, group, traceId);
}

WheelModule::Outcome WheelModule::ShowTriggeredWheelFromSegment(const std::string& segment) {
    const auto found = std::ranges::find_if(wheels, [&](const GroupedWheelMetadata& group) {
        return !group.manual && group.segmentId == segment;
    });
    // If no group fits, the empty id leaves the refusal and its report to ShowTriggeredWheel. No
    // ticket is given, so a free wheel has to hold one already.
    return ShowTriggeredWheel(found != wheels.end() ? found->id : "", "", "mocked", "mocked");
}

// Takes the group by value: the kept list may be replaced while the wheel is on screen.
WheelModule::Outcome WheelModule::ShowAll(Handle<WheelModule> self, GroupedWheelMetadata group,
                                          std::string traceId) {
    const TextMap about{{"wheel_group_id", group.id}, {"liveops_trace_id", traceId}};
    self->visibleGroup = std::make_unique<GroupedWheelMetadata>(std::move(group));
    Result<> outcome;
    for (const auto type : {WheelCategory::WHEEL_TYPE_FREE, WheelCategory::WHEEL_TYPE_PREMIUM}) {
        // Looked up anew at each turn, because a spin of the free wheel may have replaced the
        // group's wheels and left older pointers void.
        WheelMetadata* const wheel = self->visibleGroup->Find(type);
        // Once showing the free wheel has failed, the premium one isn't tried, and the first error
        // is what the caller gets.
        if (wheel == nullptr || !outcome) continue;
        if (!wheel->IsFree() && self->visibleGroup->Free()) self->Tell("show_switched_to_premium", about);
        self->visible = wheel;
        self->Tell("show_attempted", {{"tickets_list", Told(wheel->tickets)}, {"liveops_trace_id", traceId}});
        const std::chrono::nanoseconds begun = Engine::Clock::Current().Stopwatch();
        outcome = co_await Settled([&] { return self->options.controller->ShowWheel(*wheel); });
        if (!self) co_return MakeError("The wheels were given up");
        const auto time = std::chrono::duration_cast<std::chrono::milliseconds>(
            Engine::Clock::Current().Stopwatch() - begun);
        TextMap end{{"impression_time", std::to_string(time.count() % 1000)},
                    {"tickets_list", Told(self->visible->tickets)},
                    {"liveops_trace_id", traceId}};
        if (!outcome) end.Set("error_message", Engine::Describe(outcome.error()));
        // Told while visible is still set, so that Tell can add the wheel's ids and category.
        self->Tell(outcome ? "dismissed" : "show_error", std::move(end));
        self->visible = nullptr;
    }
    // Comes last, since visible pointed into this group.
    self->visibleGroup = nullptr;
    co_return outcome;
}

// --- Turning it

WheelModule::Outcome WheelModule::Spin(const std::string& wheelId) {
    const std::string traceId = NewTraceId();
    Tell("spin_requested", {{"wheel_id", wheelId}, {"liveops_trace_id", traceId}});
    const auto refuse = [&](WheelSpinErrorType type, const char* message) {
        Tell("spin_error", {{"tickets_list", visible != nullptr ? Told(visible->tickets) : ""},
                            {"error_type", Told(type)},
                            {"error_message", message},
                            {"liveops_trace_id", traceId}});
        return Failed(MakeError<WheelSpinError>(type, message));
    };
    // An id other than that of the wheel on screen counts as not visible, even if the group has
    // such a wheel.
    if (visible == nullptr || visible->id != wheelId) {
        return refuse(WheelSpinErrorType::NoVisibleWheel, "wheel_not_visible");
    }
    if (visible->tickets.empty()) return refuse(WheelSpinErrorType::NoTicketAvailable, "no_tickets");
    // The oldest ticket is tried but not yet taken off: it goes only when the spin succeeds, so a
    // failed one can be repeated with it.
    return SpinVisible(this, visible->tickets.front(), traceId);
}

WheelModule::Outcome WheelModule::SpinVisible(Handle<WheelModule> self, std::string ticket,
                                              std::string traceId) {
    TextMap about{
        {"ticket", ticket}, {"tickets_list", Told(self->visible->tickets)}, {"liveops_trace_id", traceId}};
    // Copied before the wait, after which the wheel may be closed or another may be up.
    const std::string group = self->visibleGroup->id, wheel = self->visible->id;
    const bool manual = self->visibleGroup->manual;
    self->Tell("spin_attempted", about);
    const auto spinning = self->options.controller->Spin({group, wheel, ticket, traceId});
    Result<GroupedWheelMetadata> spun = co_await spinning;
    if (!self) co_return MakeError("The wheels were given up");
    if (!spun) {
        self->logger.LogWarning("Got error while spinning: {0}", Engine::Describe(spun.error()));
        TextMap problem = about;
        // Errors other than a WheelSpinError are told as "error".
        problem.Set("error_type", TypeOf<WheelSpinError>(spun.error(), "error"));
        problem.Set("error_message", Engine::Describe(spun.error()));
        self->Tell("spin_error", std::move(problem));
        co_return spun.error();
    }
    // Without news of the wheel only its ticket is gone.
    const bool isNew = spun->id == group;
    // Looked up after the wait, as a fetch may have replaced the list meanwhile. If the group is
    // gone, just the copy on screen is left to update.
    if (GroupedWheelMetadata* known = self->Find(group, manual)) {
        // Copied rather than moved, because the same answer may go to the screen below.
        if (isNew) *known = *spun;
        // Goes over every wheel of the group, as ConsumeTicket passes over those without the
        // ticket. An answer that still lists the spent ticket is corrected here too: "a" and "b"
        // become "b" after a spin with "a".
        for (WheelMetadata& one : known->wheels) one.ConsumeTicket(ticket);
    }
    // The player may have closed it meanwhile.
    const bool isThere = self->visible != nullptr && self->visible->id == wheel;
    if (isThere) {
        const WheelCategory type = self->visible->type;
        // An answer without a wheel of the visible kind isn't taken over, since visible would have
        // nothing to point to. The old wheel then just loses its ticket.
        if (isNew && spun->Find(type) != nullptr) {
            *self->visibleGroup = std::move(*spun);
            // The assignment has replaced the wheels that visible pointed into, so it must be
            // found again before its next use.
            self->visible = self->visibleGroup->Find(type);
        }
        self->visible->ConsumeTicket(ticket);
        about.Set("tickets_list", Told(self->visible->tickets));
    }
    // If the wheel was closed meanwhile, this still carries the tickets from before the spin, and
    // the second event isn't sent.
    self->Tell("spin_success", about);
    if (isThere) self->Tell("spin_success_wheel_state_updated", about);
    co_return Result<>();
}

WheelModule::Outcome WheelModule::PurchasePremiumTicket(const std::string& wheelId) {
    const std::string traceId = NewTraceId();
    Tell("purchase_ticket_requested", {{"wheel_id", wheelId}, {"liveops_trace_id", traceId}});
    // A visible wheel without a price is refused in the same way as one that isn't visible.
    const bool isSold = visible != nullptr && visible->id == wheelId && visible->price;
    if (isSold) return Buy(this, visible->price->sku, traceId);
    constexpr auto type = WheelPurchaseErrorType::NoVisibleWheel;
    Tell("purchase_ticket_error", {{"wheel_id", wheelId},
                                   {"error_type", Told(type)},
                                   {"error_message", "wheel-not-visible"},
                                   {"liveops_trace_id", traceId}});
    return Failed(MakeError<WheelPurchaseError>(type, "wheel-not-visible"));
}

// The wheel may be closed before the purchase ends: the ticket is this one's all the same.
WheelModule::Outcome WheelModule::Buy(Handle<WheelModule> self, std::string sku, std::string traceId) {
    // The ticket is made here and handed to the controller with the purchase, so both sides know
    // it by the same id. The others are noted because the wheel may be closed before the purchase
    // ends.
    const std::string group = self->visibleGroup->id, wheel = self->visible->id, ticket = NewTraceId();
    const bool manual = self->visibleGroup->manual;
    const Result<> bought =
        co_await self->options.controller->BuyPremiumTicket(std::move(sku), wheel, ticket);
    // The purchase is settled by then, so its own result is given back even though the module is
    // gone.
    if (!self) co_return bought;
    if (!bought) {
        self->Tell("purchase_ticket_error",
                   {{"error_type", TypeOf<WheelPurchaseError>(bought.error(), "undefined-error")},
                    {"error_message", Engine::Describe(bought.error())},
                    {"liveops_trace_id", traceId}});
        co_return bought;
    }
    self->Tell("purchase_ticket_success", {{"liveops_trace_id", traceId}});
    // Adds the ticket to the wheel with the noted id, and does nothing for a null group or one
    // that no longer has that wheel.
    const auto add = [&](GroupedWheelMetadata* in) {
        const auto found = in != nullptr ? std::ranges::find(in->wheels, wheel, &WheelMetadata::id)
                                         : std::vector<WheelMetadata>::iterator();
        if (in != nullptr && found != in->wheels.end()) found->AddTicket(ticket);
    };
    add(self->Find(group, manual));
    // The copy on screen needs the ticket for a spin now, the kept group for the next showing. The
    // id is compared because another group may be on screen by this time.
    if (self->visibleGroup != nullptr && self->visibleGroup->id == group) add(self->visibleGroup.get());
    co_return bought;
}

}  // namespace VUV::Liveops::Wheel
