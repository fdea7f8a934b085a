/*
 * Puts the SDK together from the parts that a host asks for, starts them and reports how long that
 * took. The With methods keep options and return the builder, so that calls can be chained; Build
 * makes the modules from them, all on one shared LiveopsContext. The queue comes first, triggering
 * needs the queue, and wheels need both. A part that lacks something is refused, with a log entry
 * and an event, and the rest goes on without it; only a disabled config makes Build return null.
 * LiveOpsSDK::Initialize then starts the modules that exist.
 */
#include "liveops/sdk/core/LiveOpsSDK.h"

#include "engine/core/Clock.h"

namespace VUV::Liveops {
namespace {

// Whole seconds don't count: the events have always been like that.
std::string Milliseconds(std::chrono::nanoseconds since) {
    // `since` is an earlier reading of the same stopwatch and not a duration. After 2345 ms the
    // result is "345", and after exactly 1000 ms it is "0".
    const auto time =
        std::chrono::duration_cast<std::chrono::milliseconds>(Engine::Clock::Current().Stopwatch() - since);
    return std::to_string(time.count() % 1000);
}

}  // namespace

void LiveOpsSDK::Initialize() {
    const AnalyticsWrapper& analytics = context->analytics;
    analytics.SendEvent("sdk_start_initialization");
    const std::chrono::nanoseconds begun = Engine::Clock::Current().Stopwatch();
    // Told after each module, and always the same: the SDK's time stops with the first.
    std::string time;
    // Queue and triggering stand before the wheels that are built on them, so they are started
    // first. Keep that order when adding a module.
    for (ILiveopsModule* module : std::initializer_list<ILiveopsModule*>{
             modules.queue.get(), modules.triggering.get(), modules.wheels.get(), modules.blasts.get(),
             modules.collectibles.get(), modules.contentSlot.get(), modules.offers.get()}) {
        // Modules that weren't asked for, or were refused in Build, are null here.
        if (module == nullptr) continue;
        const std::chrono::nanoseconds moduleBegun = Engine::Clock::Current().Stopwatch();
        module->Initialize();
        analytics.SendEvent(
            "time_to_initialize_liveops_module",
            {{"module", std::string(module->ModuleName())}, {"time", Milliseconds(moduleBegun)}});
        // Empty means not measured yet, which works because Milliseconds always gives at least one
        // digit.
        if (time.empty()) time = Milliseconds(begun);
        analytics.SendEvent("time_to_initialize_liveops_sdk", {{"time", time}});
    }
}

// The context is made even when the config is disabled, since the refusal needs its logger and
// analytics. The builder can still be used then, but Build will return null.
LiveopsSDKBuilder::LiveopsSDKBuilder(LiveopsOptions options)
    : context(std::make_shared<LiveopsContext>(std::move(options))) {
    if (context->Config().enable) {
        context->analytics.SendEvent("builder_created_with_success");
    } else {
        Refuse("The liveops SDK disabled by config", "sdk_disabled_by_config");
    }
}

// Only tells of the problem and neither throws nor stops anything: the caller has to leave the
// part out itself.
void LiveopsSDKBuilder::Refuse(const std::string& problem, const std::string& event) const {
    context->Logger("Builder").LogError("{problem}", problem);
    context->analytics.SendEvent(event);
}

LiveopsSDKBuilder& LiveopsSDKBuilder::WithQueueModule(QueueOptions options) {
    // Options are just kept here, and a second call replaces them. The module is made in Build,
    // which may still refuse it.
    queue = std::move(options);
    context->analytics.SendEvent("queue_module_created_with_success");
    return *this;
}

LiveopsSDKBuilder& LiveopsSDKBuilder::WithTriggeringSystem(TriggeringOptions options) {
    triggering.emplace(std::move(options));
    context->analytics.SendEvent("triggering_system_created_with_success");
    return *this;
}

LiveopsSDKBuilder& LiveopsSDKBuilder::WithWheel(Wheel::WheelOptions options) {
    // Without a controller, options accepted by an earlier call stay in place.
    if (options.controller) {
        wheels = std::move(options);
        context->analytics.SendEvent("wheel_module_created_with_success");
    } else {
        Refuse("Wheels need somebody who shows them", "wheel_controller_null");
    }
    return *this;
}

LiveopsSDKBuilder& LiveopsSDKBuilder::WithBlast(Blast::BlastOptions options) {
    blasts = std::move(options);
    context->analytics.SendEvent("blast_module_created_with_success");
    return *this;
}

LiveopsSDKBuilder& LiveopsSDKBuilder::WithCollectibles(Collectibles::CollectiblesOptions options) {
    collectibles = std::move(options);
    context->analytics.SendEvent("collectibles_module_created_with_success");
    return *this;
}

LiveopsSDKBuilder& LiveopsSDKBuilder::WithOffers(Offers::OffersOptions options) {
    // Checked here, so Build can make the offers without asking again.
    if (options.gameExecutor) {
        offers = std::move(options);
        context->analytics.SendEvent("offers_module_created_with_success");
    } else {
        Refuse("Offers need a game that sells them", "offers_game_executor_null");
    }
    return *this;
}

LiveopsSDKBuilder& LiveopsSDKBuilder::WithContentSlot(ContentSlot::ContentSlotOptions options) {
    contentSlot = std::move(options);
    context->analytics.SendEvent("content_slot_module_created_with_success");
    return *this;
}

std::unique_ptr<LiveOpsSDK> LiveopsSDKBuilder::Build() {
    // Callers have to expect a null pointer. The builder's constructor has already reported the
    // disabled config, so this is a second event.
    if (!context->Config().enable) {
        Refuse("The liveops options are not valid", "try_build_without_valid_options");
        return nullptr;
    }
    LiveOpsSDK::Modules modules;
    // A queue without its callback is refused, and modules.queue stays null, which the next check
    // relies on.
    if (queue && !queue->mayExecuteAction.callback) {
        Refuse("The queue module needs a QueueExecutionCallback",
               "queue_module_queue_execution_callback_null");
    } else if (queue) {
        modules.queue = std::make_unique<QueueModule>(context, *queue);
        context->analytics.SendEvent("queue_manager_initialized_with_success");
    }
    // Asks for the module and not for its options, so a refused queue takes triggering with it,
    // and then the wheels: one missing callback can give three refusals.
    if (triggering && !modules.queue) {
        Refuse("The queue module needs to be initialized before the triggering module",
               "triggering_system_initialization_error");
    } else if (triggering) {
        modules.triggering = std::make_unique<TriggeringModule>(context, *triggering, *modules.queue);
        context->analytics.SendEvent("triggering_system_initialized_with_success");
    }
    // A triggering module exists only if the queue does, so this one check covers both pointers
    // that are dereferenced below.
    if (wheels && !modules.triggering) {
        Refuse("The triggering module needs to be initialized before the wheel module",
               "wheel_module_initialization_error");
    } else if (wheels) {
        modules.wheels =
            std::make_unique<Wheel::WheelModule>(context, *wheels, *modules.queue, *modules.triggering);
    }
    // From here on the modules need no other module, just the context and their options.
    if (blasts) modules.blasts = std::make_unique<Blast::BlastModule>(context, *blasts);
    if (collectibles) {
        modules.collectibles = std::make_unique<Collectibles::CollectiblesModule>(context, *collectibles);
    }
    if (offers) modules.offers = std::make_unique<Offers::OffersModule>(context, *offers);
    if (contentSlot) {
        modules.contentSlot = std::make_unique<ContentSlot::ContentSlotModule>(context, *contentSlot);
    }
    context->analytics.SendEvent("sdk_created_with_success");
    // Moving the modules hands over pointers, so the queue and triggering modules stay where they
    // were when others were given them.
    return std::make_unique<LiveOpsSDK>(context, std::move(modules));
}

}  // namespace VUV::Liveops
