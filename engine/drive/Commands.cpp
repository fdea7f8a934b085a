/*
 * Keeps commands by name and runs them from typed lines. The first word of a line picks the entry,
 * and the entry's task brings a JSON answer, with exceptions turned into error answers. Commands
 * that wait suspend on FrameOver, which leaves a completion in untilFrameIsOver for the step at
 * the end of the frame to set. The frame loop must exist before a Commands is built and until it
 * is gone.
 */
#include "engine/drive/Commands.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/drive/BasicCommands.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/World.h"

namespace Engine {
namespace {

constexpr const char* frameStep = "commands";

}  // namespace

Commands::Commands() {
    // After everything else: the frame is as good as over.
    FrameLoop::Current().Add(Phase::endOfFrame, frameStep, [this] {
        // The list is emptied before the first completion is set, so a command that awaits
        // FrameOver again meanwhile lands in the new list, for the next frame, and doesn't upset
        // this loop.
        for (const Completion<>& waiting : std::exchange(untilFrameIsOver, {})) waiting.TrySet();
    });
    AddGroup("Running the game", AddBasicCommands);
}

Commands::~Commands() { FrameLoop::Current().Remove(frameStep); }

void Commands::AddGroup(const std::string& heading, const std::function<void(Commands&)>& add) {
    group = heading;
    add(*this);
}

void Commands::Put(const std::string& usage, std::string purpose, Command run) {
    // Without a space, find gives npos and the whole usage is the name.
    const std::string name = usage.substr(0, usage.find(' '));
    if (entries.contains(name)) throw std::logic_error("Two commands are called " + name);
    entries[name] = {group, usage, std::move(purpose), std::move(run)};
}

Task<Json> Commands::TellDone() { co_return Json{{"ok", true}}; }

Task<Json> Commands::TellDone(Task<> doing) {
    co_await doing;
    co_return Json{{"ok", true}};
}

Task<Json> Commands::Run(std::string line) const {
    std::string usage = "COMMAND";
    try {
        const Words words(line);
        const auto command = entries.find(words.Text(0));
        if (command == entries.end()) throw std::invalid_argument("no such command: " + words.Text(0));
        // From here on TooFew can show how this command is used. An empty line fails before that
        // and answers "more words are needed: COMMAND".
        usage = command->second.usage;
        if (usage == words.Text(0) && words.Count() > 1)
            throw std::invalid_argument("'" + words.Rest(1) + "' is too much for " + usage);
        // The temporary Words lasts until the awaited task is done, so a command may still read it
        // after a wait.
        Json answer = co_await command->second.run(Words(words.Count() > 1 ? words.Rest(1) : ""));
        co_return answer;
    } catch (const Words::TooFew& error) {
        co_return Json{{"error", std::string(error.what()) + ": " + usage}};
    } catch (const std::exception& error) {
        co_return Json{{"error", error.what()}};
    }
}

Json Commands::State() const {
    Json state = {{"scene", World::Current().ActiveSceneName()}};
    for (const auto& tell : stateTellers) tell(state);
    // Set last, so that no teller can overrule it.
    state["atRest"] = IsAtRest();
    return state;
}

bool Commands::IsAtRest() const {
    return std::ranges::none_of(motionChecks, [](const auto& isMoving) { return isMoving(); });
}

// --- What commands wait for

FrameOver::FrameOver() : over(Commands::Current().untilFrameIsOver.emplace_back().Task()) {}

Task<> WaitUntil(std::function<bool()> isSo, double longestSeconds, std::string what) {
    // Half a second gives 30 frames: the condition is checked once before them and once after
    // each.
    for (auto frames = static_cast<int>(std::ceil(longestSeconds * 60)); !isSo(); --frames) {
        if (frames <= 0) throw std::runtime_error(what + " took too long");
        co_await FrameOver();
    }
}

Task<bool> WaitForOthers(std::function<bool()> hasCome, double longestSeconds) {
    // Holding this copy lifts use_count above 1, which makes Drive::Run sleep 10 ms before each
    // frame. Without it, the 3000 frames that stand for 30 seconds could be over long before that
    // time has passed.
    const std::shared_ptr<int> patience = Commands::Current().othersAwaited;
    constexpr int framesASecond = 100;
    for (auto frames = static_cast<int>(longestSeconds * framesASecond); !hasCome(); --frames) {
        if (frames <= 0) co_return false;
        co_await FrameOver();
    }
    co_return true;
}

Task<bool> WaitForRest(double longestSeconds) {
    const Clock& clock = Clock::Current();
    const double end = clock.ScaledSeconds() + longestSeconds;
    // What the last command set off shows in the next frame.
    co_await FrameOver();
    while (!Commands::Current().IsAtRest()) {
        // Rest is checked first, so a game that comes to rest just as the time ends still counts.
        if (clock.ScaledSeconds() >= end) co_return false;
        co_await FrameOver();
    }
    co_return true;
}

double TimeTold() { return std::round(Clock::Current().ScaledSeconds() * 1e4) / 1e4; }

}  // namespace Engine
