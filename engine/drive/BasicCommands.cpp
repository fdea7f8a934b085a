/*
 * Defines text commands that run the game's time, load scenes, read and change stored values, and
 * act on the interface as a player would. Each is registered with its usage and purpose, and is
 * either a plain function that answers at once or a coroutine that may last over many frames. Bad
 * input is thrown as an exception, while "try" and "repeat", which run other commands, recognise a
 * failure by the "error" in the answer. Typing and key presses let a frame pass before they end,
 * so that the next command comes after it.
 */
#include "engine/drive/BasicCommands.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <stdexcept>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/data/ReadData.h"
#include "engine/drive/Commands.h"
#include "engine/drive/Stroke.h"
#include "engine/frame/AppState.h"
#include "engine/frame/Outside.h"
#include "engine/frame/Screen.h"
#include "engine/scene/World.h"
#include "engine/storage/Content.h"
#include "engine/storage/PreferenceStore.h"
#include "engine/ui/Input.h"
#include "engine/ui/Interface.h"
#include "engine/ui/UiProbe.h"

namespace Engine {
namespace {

// --- Time

Task<> Run(double seconds) {
    // Counts 60 frames to a second and rounds up: 0.05 gives 3 frames, 0.06 gives 4, and 0 gives
    // none. The small amount taken off keeps a rounding error just above a whole number from
    // costing another frame.
    for (auto frames = static_cast<std::int64_t>(std::ceil(seconds * 60 - 1e-6)); frames > 0; --frames)
        co_await FrameOver();
}

double SecondsIn(const Words& words) {
    const double seconds = words.Number(0);
    if (seconds < 0) throw std::invalid_argument("time doesn't go back");
    return seconds;
}

// The words come by value, here and in the other coroutines, because their copy must outlast the
// waits; a reference could point to something gone by then.
Task<Json> Step(Words words) {
    co_await Run(SecondsIn(words));
    co_return Json{{"time", TimeTold()}};
}

Task<Json> StayAway(Words words) {
    const std::chrono::duration<double> absence(SecondsIn(words));
    // One frame passes without focus before the clock jumps, so that the game can notice the loss
    // first. The absence itself runs no frames, however long it is, and focus returns only when
    // the clock already shows the later time.
    AppState::Current().SetFocus(false);
    co_await FrameOver();
    Clock::Current().Sleep(std::chrono::duration_cast<nanoseconds>(absence));
    AppState::Current().SetFocus(true);
    co_return Json{{"time", TimeTold()}};
}

Task<Json> Rest(Words words) {
    // Running out of time is no error here: the answer then says that "atRest" is false.
    const bool isAtRest = co_await WaitForRest(words.NumberOr(0, 30));
    co_return Json{{"atRest", isAtRest}, {"time", TimeTold()}};
}

Task<> LoadScene(Words words) {
    const std::string& name = words.Text(0);
    if (!Content::Current().Exists("scenes/" + name))
        throw std::invalid_argument("there is no scene '" + name + "'");
    const auto load = World::Current().LoadScene(name);
    constexpr double longest = 5;
    const Task<> loading = WaitUntil([load] { return load->IsDone(); }, longest, "the scene");
    co_await loading;
    load->Done().Get();
}

// --- Other commands

Task<Json> Try(Words words) {
    // An unknown name is still an error, so that a misspelt command isn't taken for one that can't
    // be done now. Only the failure of a known command becomes a "done" of false.
    if (!Commands::Current().All().contains(words.Text(0)))
        throw std::invalid_argument("no such command: " + words.Text(0));
    const Json answer = co_await Commands::Current().Run(words.Rest(0));
    co_return Json{{"done", !answer.contains("error")}};
}

Task<Json> Repeat(Words words) {
    Json answer;
    for (int times = words.Int(0, 1); times > 0; --times) {
        // Split anew for each round, since reading uses the stream up. Each semicolon separates,
        // even within a nested "repeat": "repeat 2 repeat 3 a; b" does a three times and then b
        // once, and all that twice. The answer is that of the last command, or of the first that
        // failed.
        std::istringstream lines(words.Rest(1));
        for (std::string line; std::getline(lines, line, ';');) {
            answer = co_await Commands::Current().Run(line);
            if (answer.contains("error")) co_return answer;
        }
    }
    co_return answer;
}

Json Help(const Commands& commands) {
    Json groups = Json::object();
    for (const auto& [name, entry] : commands.All()) groups[entry.group][entry.usage] = entry.purpose;
    return groups;
}

Json TakeLog() {
    Json entries = Json::array();
    for (const Journal::Entry& entry : Journal::Instance().TakeNew()) {
        entries.push_back({{"kind", Journal::NameOf(entry.kind)}, {"text", entry.text}});
    }
    return {{"log", std::move(entries)}};
}

void AddRunning(Commands& commands) {
    commands.Add(
        "seed N", "seeds every generator, so that chance falls the same way again",
        [](const Words& words) { Randoms::Current().Seed(static_cast<std::uint64_t>(words.Int(0))); });
    commands.Add("scene NAME", "loads a scene", LoadScene);
    commands.Add("screen WIDTHxHEIGHT", "plays on another screen",
                 [](const Words& words) { Screen::Current().Resize(words.Size(0)); });
    commands.Add("step SECONDS", "runs that much time, in whole frames", Step);
    commands.Add("away SECONDS", "the game is put away for so long: its frames stop, and the world goes on",
                 StayAway);
    commands.Add("rest [SECONDS]", "runs until the game waits for the player, at most so long", Rest);
    commands.Add("state", "what a player would know", [&commands](const Words&) { return commands.State(); });
    commands.Add("log", "what has happened since the last \"log\"", [](const Words&) { return TakeLog(); });
    commands.Add("try COMMAND", "does it if it can be done now", Try);
    commands.Add("repeat TIMES COMMAND; COMMAND", "does the same again and again, as long as nothing fails",
                 Repeat);
    commands.Add("help", "these lines", [&commands](const Words&) { return Help(commands); });
    commands.Add("put-away", "takes the game off the screen; it keeps running",
                 [](const Words&) { Outside::Current().PutAway(); });
    commands.Add("quit", "ends the game", [](const Words&) { AppState::Current().Quit(); });
}

// --- Stored values

// An entry keeps the type that the game gave it; a new one has that of its value. Lists and records are
// stored as texts.
Preference AsStored(const Json& value, const Preference* earlier) {
    const bool isNumber = value.is_number() || value.is_boolean();
    // The earlier entry's type wins: 3 stays a fraction where one was stored, and becomes "3"
    // where a text was. For a new key 3 gives a whole number, 3.0 a fraction, true gives 1, and
    // [1,2] the text "[1,2]".
    if (earlier ? std::holds_alternative<float>(*earlier) : value.is_number_float()) {
        return ReadAs<float>(value);
    }
    if (earlier ? std::holds_alternative<std::int32_t>(*earlier) : isNumber) {
        return value.is_boolean() ? std::int32_t(value.get<bool>()) : ReadAs<std::int32_t>(value);
    }
    return value.is_string() ? value.get<std::string>() : value.dump();
}

void AddStoredValues(Commands& commands) {
    commands.Add("get KEY", "a stored value", [](const Words& words) {
        const Preference* entry = PreferenceStore::Current().Find(words.Text(0));
        if (!entry) throw std::invalid_argument("nothing is stored as '" + words.Text(0) + "'");
        return std::visit(
            [](const auto& value) {
                return Json{{"value", DataWriter().Write(value)}};
            },
            *entry);
    });
    commands.Add("set KEY VALUE", "changes a stored value, which stands as JSON", [](const Words& words) {
        PreferenceStore& preferences = PreferenceStore::Current();
        const std::string& key = words.Text(0);
        // The value is all that follows the key, so a text needs its quotes. The earlier entry has
        // to be looked up before Set replaces it, as it decides the type.
        const Preference value = AsStored(ParseJson(words.Rest(1)), preferences.Find(key));
        std::visit([&](const auto& stored) { preferences.Set(key, stored); }, value);
        // Comes after Set, so that whoever is told finds the new value.
        preferences.edited(key);
    });
}

// --- The screen, and fingers on it

Task<> Press(Words words) {
    UiProbe probe;
    // Takes all the words, as a button's name may have spaces. The probe lives in this coroutine
    // until the wait is over, which the condition below relies on.
    probe.Press(words.Rest(0));
    constexpr double longest = 10;
    const Task<> pressing = WaitUntil([&] { return !probe.IsPressUnderWay(); }, longest, "the press");
    co_await pressing;
    // A press can end without having counted, so the end of the wait alone doesn't mean success.
    if (!probe.HasPressed()) throw std::runtime_error("something came in between: the press didn't count");
}

// As one points at a picture: from its upper left.
Vec2 PixelIn(const Words& words, std::size_t at) {
    // The screen's y goes up: on a screen 1000 pixels high, a y of 100 becomes 900.
    return {static_cast<float>(words.Number(at)),
            Screen::Current().Size().y - static_cast<float>(words.Number(at + 1))};
}

Task<> Touch(Words words) {
    // Without a second point the stroke ends where it began, which makes it a tap. Only the start
    // must lie on the screen; a drag may lead beyond its edge.
    const Vec2 from = PixelIn(words, 0), to = PixelIn(words, words.Count() > 2 ? 2 : 0);
    const Vec2 size = Screen::Current().Size();
    if (from.x < 0 || from.x > size.x || from.y < 0 || from.y > size.y)
        throw std::invalid_argument(Format("the screen has only {0} x {1} pixels", size.x, size.y));
    co_await Stroke(from, to);
}

Task<> Type(Words words) {
    // Without a field the text would have nowhere to go, so this is refused rather than passed
    // over.
    if (!Interface::Current().IsTyping()) throw std::invalid_argument("no field was pressed");
    Input::Current().Type(words.Rest(0));
    co_await FrameOver();
}

// All that write nothing.
constexpr std::string_view keys[] = {Input::backKey, "Return", "Backspace", "Delete", "Left",
                                     "Right",        "Up",     "Down",      "Home",   "End",
                                     "Tab",          "F1",     "SelectAll", "Copy"};

Task<> PressKey(Words words) {
    const std::string& name = words.Text(0);
    if (std::ranges::count(keys, name) > 0) {
        Input::Current().PressKey(name);
    } else if (ToCodePoints(name).size() == 1) {
        Input::Current().Type(name);
    } else {
        std::string all;
        for (const std::string_view key : keys) all.append(key).append(", ");
        throw std::invalid_argument("no key is called '" + name + "', but " + all + "and letters");
    }
    co_await FrameOver();
}

void AddInterface(Commands& commands) {
    commands.Add("buttons", "what can be pressed", [](const Words&) {
        return Json{{"buttons", UiProbe().Buttons()}};
    });
    commands.Add("texts", "what can be read, from top to bottom", [](const Words&) {
        return Json{{"texts", UiProbe().Texts()}};
    });
    commands.Add("press NAME", "presses a button", Press);
    commands.Add("touch X Y [X2 Y2]", "puts a finger on a pixel, and drags it to another", Touch);
    commands.Add("type TEXT", "types into the field that was pressed", Type);
    commands.Add("key NAME", "presses a key: Return, Back, F1, a letter...", PressKey);
}

}  // namespace

// The commands must stay where they are in memory once this is done, as "state" and "help" keep a
// reference to them.
void AddBasicCommands(Commands& commands) {
    AddRunning(commands);
    AddStoredValues(commands);
    AddInterface(commands);
}

}  // namespace Engine
