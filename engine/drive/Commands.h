#pragma once

#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/async/Task.h"
#include "engine/core/Service.h"
#include "engine/data/Json.h"
#include "engine/drive/Words.h"

namespace Engine {

// What whoever builds or tries the game can let it do, by name. Scripts, tests and tools say it line by line,
// see `Drive`; developers find it on a page in the game.
//
// A command answers at once, or returns a task that waits: none runs frames, as somebody runs them already.
class Commands : public Service<Commands> {
public:
    // Throws std::exception when it can't be carried out, before it has changed anything.
    using Command = std::function<Task<Json>(const Words& words)>;
    struct Entry {
        std::string group, usage, purpose;
        Command run;
    };

    Commands();
    ~Commands();

    // Adds what a room of the game can do, under one heading.
    void AddGroup(const std::string& heading, const std::function<void(Commands&)>& add);
    // `usage` begins with the command's name, and `purpose` tells what it does. Returns its answer, or a task
    // that brings it. One that has nothing to tell answers {"ok": true}.
    template <class Run>
    void Add(const std::string& usage, std::string purpose, Run run) {
        using Outcome = std::invoke_result_t<Run&, const Words&>;
        if constexpr (std::is_same_v<Outcome, Task<Json>>) {
            Put(usage, std::move(purpose), std::move(run));
        } else if constexpr (std::is_same_v<Outcome, Task<>>) {
            Put(usage, std::move(purpose),
                [run = std::move(run)](const Words& words) mutable { return TellDone(run(words)); });
        } else if constexpr (std::is_void_v<Outcome>) {
            Put(usage, std::move(purpose), [run = std::move(run)](const Words& words) mutable {
                run(words);
                return TellDone();
            });
        } else {
            Put(usage, std::move(purpose), [run = std::move(run)](const Words& words) mutable {
                const Completion<Json> answer;
                answer.TrySet(Json(run(words)));
                return answer.Task();
            });
        }
    }

    // Answers {"error": ...} for what can't be done.
    Task<Json> Run(std::string line) const;
    // By name.
    const std::map<std::string, Entry, std::less<>>& All() const { return entries; }

    // Appends to what "state" answers: what a player would know of the game now.
    void AddState(std::function<void(Json& state)> tell) { stateTellers.push_back(std::move(tell)); }
    Json State() const;

    // Commands that go on until the game rests ask these: is anything still under way?
    void AddMotionCheck(std::function<bool()> isMoving) { motionChecks.push_back(std::move(isMoving)); }
    bool IsAtRest() const;

    // Whether a command waits for somebody who needs real time, however fast the game runs.
    bool AreOthersAwaited() const { return othersAwaited.use_count() > 1; }

private:
    friend class FrameOver;
    friend Task<bool> WaitForOthers(std::function<bool()> hasCome, double longestSeconds);

    void Put(const std::string& usage, std::string purpose, Command run);
    static Task<Json> TellDone();
    static Task<Json> TellDone(Task<> doing);

    std::map<std::string, Entry, std::less<>> entries;
    std::string group;
    std::vector<std::function<void(Json&)>> stateTellers;
    std::vector<std::function<bool()>> motionChecks;
    std::vector<Completion<>> untilFrameIsOver;
    // Held by each command that waits so.
    std::shared_ptr<int> othersAwaited = std::make_shared<int>();
};

// --- What commands wait for

// `co_await FrameOver();` goes on between this frame and the next, where fingers and tools do their work.
class [[nodiscard]] FrameOver {
public:
    FrameOver();
    FrameOver(const FrameOver&) = delete;

    bool await_ready() const { return false; }
    template <class Promise>
    bool await_suspend(std::coroutine_handle<Promise> coroutine) const {
        return over.await_suspend(coroutine);
    }
    void await_resume() const { over.await_resume(); }

private:
    Task<> over;
};

// An error when the condition doesn't hold within that time.
Task<> WaitUntil(std::function<bool()> isSo, double longestSeconds, std::string what);
// Servers, files and other threads take their time. Whether it came.
Task<bool> WaitForOthers(std::function<bool()> hasCome, double longestSeconds = 30);
// What they bring; an error when nothing comes.
template <class T>
Task<T> FromOthers(Task<T> task) {
    const Task<bool> waiting = WaitForOthers([task] { return task.IsDone(); });
    const bool hasCome = co_await waiting;
    if (!hasCome) throw std::runtime_error("Nobody answered");
    co_return task.Get();
}
// Whether the game came to rest within that time.
Task<bool> WaitForRest(double longestSeconds);

// Game time since the start, as it is told in answers.
double TimeTold();

}  // namespace Engine
