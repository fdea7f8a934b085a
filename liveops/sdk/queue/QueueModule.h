#pragma once

#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "liveops/sdk/core/ILiveopsModule.h"
#include "liveops/sdk/core/LiveopsContext.h"
#include "liveops/sdk/queue/Actions.h"

namespace VUV::Liveops {

// May hold back actions of a type at the moment.
struct QueueExecutionCallback {
    std::string source;
    std::function<bool(ActionType)> callback;
};

struct QueueOptions {
    QueueExecutionCallback mayExecuteAction;
};

// Keeps what the services want from the game until the game has time for it, and has one done after the
// other.
class QueueModule final : public ILiveopsModule {
public:
    QueueModule(LiveopsContextPtr context, QueueOptions options);

    std::string_view ModuleName() const override { return "Queue"; }

    // False for one that lacks a name or a question.
    bool AddQueueExecutionCallback(QueueExecutionCallback callback);
    // The first for a type stays.
    void AddExecutor(ActionType type, std::unique_ptr<IActionExecutor> executor);

    // One that waits already isn't wanted twice.
    void Enqueue(LiveopsAction action);
    void Enqueue(std::vector<LiveopsAction> list);
    // Begins with the next one. One that may not be done now is dropped; one that fails comes again, last.
    void ProcessQueue();
    bool IsActionExecuting() const { return isExecuting; }
    const std::deque<LiveopsAction>& Waiting() const { return actions; }

private:
    static Engine::Task<> Execute(Engine::Handle<QueueModule> self, LiveopsAction action);
    bool MayExecute(const LiveopsAction& action) const;
    void Tell(const std::string& step, const LiveopsAction& action, TextMap more = {}) const;

    const LiveopsContextPtr context;
    const LiveopsLogger logger;
    std::vector<QueueExecutionCallback> callbacks;
    std::map<ActionType, std::unique_ptr<IActionExecutor>> executors;
    std::deque<LiveopsAction> actions;
    bool isExecuting = false;
};

}  // namespace VUV::Liveops
