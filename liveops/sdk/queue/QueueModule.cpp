/*
 * Holds the actions the services ask for and hands them to the executor of their type, one at a
 * time. Enqueue takes in an action if its type has an executor and no equal one waits. Each call
 * of ProcessQueue takes at most one from the front, asks the callbacks whether it may run now, and
 * starts it. An action that fails is enqueued again. Each step is reported to analytics.
 */
#include "liveops/sdk/queue/QueueModule.h"

#include <algorithm>

#include "engine/core/EnumNames.h"

namespace VUV::Liveops {

QueueModule::QueueModule(LiveopsContextPtr shared, QueueOptions options)
    : context(std::move(shared)),
      logger(context->Logger(ModuleName())) {
    // The game's own question passes the same check as later ones, so an incomplete one is logged
    // and left out.
    AddQueueExecutionCallback(std::move(options.mayExecuteAction));
}

void QueueModule::Tell(const std::string& step, const LiveopsAction& action, TextMap more) const {
    more.Set("action_type", std::string(Engine::NameOf(action.type)));
    more.Set("liveops_trace_id", action.liveopsTraceId);
    more.Set("content_id", action.contentId);
    context->analytics.SendEvent(step, std::move(more));
}

bool QueueModule::AddQueueExecutionCallback(QueueExecutionCallback callback) {
    // The name is needed because it is reported as the source when this callback blocks an action.
    const bool isWhole = !callback.source.empty() && callback.callback;
    if (isWhole) {
        callbacks.push_back(std::move(callback));
    } else {
        logger.LogError("Who holds back actions needs a name and a question");
    }
    return isWhole;
}

void QueueModule::AddExecutor(ActionType type, std::unique_ptr<IActionExecutor> executor) {
    const TextMap about{{"action_type", std::string(Engine::NameOf(type))}};
    // `try_emplace` leaves an existing entry alone, so the first executor of a type stays and the
    // second is discarded.
    const bool isNew = executors.try_emplace(type, std::move(executor)).second;
    if (!isNew) logger.LogError("The type:{0} already registered", Engine::NameOf(type));
    context->analytics.SendEvent(isNew ? "executor_added_with_success" : "already_has_action_executor",
                                 about);
}

void QueueModule::Enqueue(LiveopsAction action) {
    if (!executors.contains(action.type)) {
        logger.LogInfo("Action type: {0} not available", Engine::NameOf(action.type));
        return Tell("action_executor_null", action);
    }
    // The trace ID doesn't count in this comparison. The action being executed has already left
    // the queue, so an equal one can be added meanwhile.
    const bool isThere =
        std::ranges::any_of(actions, [&](const LiveopsAction& other) { return other.IsSame(action); });
    // Reported before the action is moved away.
    Tell(isThere ? "action_already_on_execution_queue" : "action_enqued_with_success", action);
    if (!isThere) actions.push_back(std::move(action));
}

void QueueModule::Enqueue(std::vector<LiveopsAction> list) {
    if (list.empty()) context->analytics.SendEvent("list_actions_empty");
    for (LiveopsAction& action : list) Enqueue(std::move(action));
}

bool QueueModule::MayExecute(const LiveopsAction& action) const {
    // They are asked in the order they were added, and the first refusal ends it. Without
    // callbacks everything may run.
    for (const QueueExecutionCallback& asked : callbacks) {
        if (asked.callback(action.type)) continue;
        logger.LogInfo("Cannot execute an action now");
        Tell("execute_action_blocked", action, {{"source", asked.source}});
        return false;
    }
    return true;
}

void QueueModule::ProcessQueue() {
    if (actions.empty()) return context->analytics.SendEvent("queue_actions_empty");
    // The flag is set in Execute and cleared when the executor is done, so two actions never
    // overlap.
    if (isExecuting) {
        logger.LogInfo("The current action has not finished yet!");
        return context->analytics.SendEvent("try_process_queue_without_finish_previous_action");
    }
    const LiveopsAction action = std::move(actions.front());
    actions.pop_front();
    if (MayExecute(action)) Execute(this, action);
}

Engine::Task<> QueueModule::Execute(Engine::Handle<QueueModule> self, LiveopsAction action) {
    self->isExecuting = true;
    self->Tell("send_action_to_execution", action);
    // The executor gets a copy, as the action is still needed for the report and perhaps for the
    // queue.
    const Engine::Result<> done =
        co_await Settled([&] { return self->executors.at(action.type)->Execute(action); });
    if (!self) co_return;
    self->isExecuting = false;
    if (done) {
        self->Tell("action_confirmed_with_success", action);
        co_return;
    }
    self->Tell("error_to_execute_action", action, {{"error_message", Engine::Describe(done.error())}});
    // It goes to the back: if A fails while B waits, the order becomes B, A. It runs again only
    // through a later ProcessQueue.
    self->Enqueue(std::move(action));
}

}  // namespace VUV::Liveops
