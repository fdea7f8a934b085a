#include "engine/drive/Drive.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <istream>
#include <ostream>
#include <sstream>

#include "engine/data/ReadData.h"
#include "engine/frame/Runtime.h"

namespace Engine {
namespace {

template <class T>
T Parse(const std::string& word, const char* kind) {
    T value{};
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    if (error != std::errc() || end != word.data() + word.size()) {
        throw std::invalid_argument("'" + word + "' is not " + kind);
    }
    return value;
}

// An entry keeps the type that the game gave it; a new one has that of its value. Lists and records are
// stored as texts.
Preference AsStored(const Json& value, const Preference* earlier) {
    const bool isNumber = value.is_number() || value.is_boolean();
    if (earlier ? std::holds_alternative<float>(*earlier) : value.is_number_float()) {
        return ReadAs<float>(value);
    }
    if (earlier ? std::holds_alternative<std::int32_t>(*earlier) : isNumber) {
        return value.is_boolean() ? std::int32_t(value.get<bool>()) : ReadAs<std::int32_t>(value);
    }
    return value.is_string() ? value.get<std::string>() : value.dump();
}

}  // namespace

Drive::Words::Words(std::string_view text) : line(text) {
    std::size_t at = 0;
    while ((at = line.find_first_not_of(" \t\r", at)) != line.npos) {
        const std::size_t end = std::min(line.find_first_of(" \t\r", at), line.size());
        starts.push_back(at);
        words.push_back(line.substr(at, end - at));
        at = end;
    }
}

const std::string& Drive::Words::Text(std::size_t at) const {
    if (at >= words.size()) throw std::invalid_argument("this command needs more words");
    return words[at];
}

int Drive::Words::Int(std::size_t at) const { return Parse<int>(Text(at), "a whole number"); }

double Drive::Words::Number(std::size_t at) const { return Parse<double>(Text(at), "a number"); }

Vec2 Drive::Words::Size(std::size_t at) const {
    const std::string& word = Text(at);
    const std::size_t cross = std::min(word.find('x'), word.size() - 1);
    const int width = Parse<int>(word.substr(0, cross), "a size like 1080x1920");
    const int height = Parse<int>(word.substr(cross + 1), "a size like 1080x1920");
    if (width < 1 || height < 1 || width > 8192 || height > 8192)
        throw std::invalid_argument("no screen is as large as " + word);
    return {static_cast<float>(width), static_cast<float>(height)};
}

std::string Drive::Words::Rest(std::size_t at) const {
    Text(at);
    const std::size_t end = line.find_last_not_of(" \t\r") + 1;
    return line.substr(starts[at], end - starts[at]);
}

Drive::Drive(Runtime& runtime) : runtime(runtime) {
    AddBasics();
    AddStoredValues();
    AddInterface();
    AddFingers();
}

double Drive::Time() const { return std::round(runtime.clock.ScaledSeconds() * 1e4) / 1e4; }

void Drive::Add(const std::string& usage, std::string purpose, Command command) {
    commands[usage.substr(0, usage.find(' '))] = {usage, std::move(purpose), std::move(command)};
}

Json Drive::Help() const {
    Json lines = Json::object();
    for (const auto& [name, entry] : commands) lines[entry.usage] = entry.purpose;
    return lines;
}

void Drive::AddBasics() {
    const Json ok = {{"ok", true}};

    Add("seed N", "seeds every generator, so that chance falls the same way again",
        [this, ok](const Words& words) {
            runtime.randoms.Seed(static_cast<std::uint64_t>(words.Int(0)));
            return ok;
        });
    Add("scene NAME", "loads a scene", [this, ok](const Words& words) {
        const std::string& name = words.Text(0);
        if (!runtime.content.Exists("scenes/" + name))
            throw std::invalid_argument("there is no scene '" + name + "'");
        const auto load = runtime.world.LoadScene(name);
        RunUntil([&] { return load->IsDone(); }, 5, "the scene");
        return ok;
    });
    Add("screen WIDTHxHEIGHT", "plays on another screen", [this, ok](const Words& words) {
        runtime.screen.Resize(words.Size(0));
        return ok;
    });
    Add("step SECONDS", "runs that much time, in whole frames", [this](const Words& words) {
        runtime.RunFor(words.Number(0));
        return Json{{"time", Time()}};
    });
    Add("away SECONDS", "runs that much time while the player looks elsewhere", [this](const Words& words) {
        const double seconds = words.Number(0);
        runtime.app.SetFocus(false);
        runtime.RunFor(seconds);
        runtime.app.SetFocus(true);
        return Json{{"time", Time()}};
    });
    Add("rest [SECONDS]", "runs until the game waits for the player, at most so long",
        [this](const Words& words) {
            const bool atRest = RunToRest(words.NumberOr(0, 30));
            return Json{{"atRest", atRest}, {"time", Time()}};
        });
    Add("state", "what a player would know", [this](const Words&) {
        Json state = {{"scene", runtime.world.ActiveSceneName()}};
        for (const auto& tell : stateTellers) tell(state);
        state["atRest"] = IsAtRest();
        return state;
    });
    Add("log", "what has happened since the last \"log\"", [](const Words&) {
        Json entries = Json::array();
        for (const Journal::Entry& entry : Journal::Instance().TakeNew()) {
            entries.push_back({{"kind", Journal::NameOf(entry.kind)}, {"text", entry.text}});
        }
        return Json{{"log", std::move(entries)}};
    });
    Add("try COMMAND", "does it if it can be done now", [this](const Words& words) {
        return Json{{"done", !ParseJson(Run(words.Rest(0))).contains("error")}};
    });
    Add("repeat TIMES COMMAND; COMMAND", "does the same again and again, as long as nothing fails",
        [this](const Words& words) {
            Json answer;
            for (int time = 0; time < words.Int(0); ++time) {
                std::istringstream commands(words.Rest(1));
                for (std::string command; std::getline(commands, command, ';');) {
                    answer = ParseJson(Run(command));
                    if (answer.contains("error")) return answer;
                }
            }
            return answer;
        });
    Add("help", "these lines", [this](const Words&) { return Help(); });
    Add("quit", "ends the game", [this, ok](const Words&) {
        quit = true;
        return ok;
    });
}

void Drive::AddStoredValues() {
    Add("get KEY", "a stored value", [this](const Words& words) {
        const Preference* entry = runtime.preferences.Find(words.Text(0));
        if (!entry) throw std::invalid_argument("nothing is stored as '" + words.Text(0) + "'");
        return std::visit(
            [](const auto& value) {
                return Json{{"value", DataWriter().Write(value)}};
            },
            *entry);
    });
    Add("set KEY VALUE", "changes a stored value, which stands as JSON", [this](const Words& words) {
        const std::string& key = words.Text(0);
        const Preference value = AsStored(ParseJson(words.Rest(1)), runtime.preferences.Find(key));
        std::visit([&](const auto& stored) { runtime.preferences.Set(key, stored); }, value);
        runtime.preferences.edited(key);
        return Json{{"ok", true}};
    });
}

void Drive::AddInterface() {
    Add("buttons", "what can be pressed", [this](const Words&) {
        return Json{{"buttons", probe.Buttons()}};
    });
    Add("texts", "what can be read, from top to bottom", [this](const Words&) {
        return Json{{"texts", probe.Texts()}};
    });
    Add("press NAME", "presses a button", [this](const Words& words) {
        probe.Press(words.Rest(0));
        RunUntil([this] { return !probe.IsPressUnderWay(); }, 10, "the press");
        return Json{{"ok", true}};
    });
}

void Drive::AddFingers() {
    const Json ok = {{"ok", true}};
    Add("touch X Y [X2 Y2]", "puts a finger on a pixel, and drags it to another",
        [this, ok](const Words& words) {
            // As one points at a picture: from its upper left.
            const auto pixel = [&](std::size_t at) {
                return Vec2{static_cast<float>(words.Number(at)),
                            runtime.screen.Size().y - static_cast<float>(words.Number(at + 1))};
            };
            Stroke(pixel(0), pixel(words.Count() > 2 ? 2 : 0));
            return ok;
        });
    Add("type TEXT", "types into the field that was pressed", [this, ok](const Words& words) {
        runtime.input.Type(words.Rest(0));
        runtime.RunFrame();
        return ok;
    });
    Add("key NAME", "presses a key", [this, ok](const Words& words) {
        runtime.input.PressKey(words.Text(0));
        runtime.RunFrame();
        return ok;
    });
}

void Drive::Stroke(Vec2 from, Vec2 to) {
    Input& input = runtime.input;
    input.Press(Input::mouse, from);
    runtime.RunFrame();
    constexpr float pixelsAFrame = 12;
    const int frames = static_cast<int>((to - from).Length() / pixelsAFrame) + 1;
    for (int i = 1; i <= frames; ++i) {
        input.Move(Input::mouse, Mix(from, to, static_cast<float>(i) / static_cast<float>(frames)));
        runtime.RunFrame();
    }
    input.Release(Input::mouse, to);
    runtime.RunFrame();
    runtime.RunFrame();
}

bool Drive::IsAtRest() const {
    return std::ranges::none_of(motionChecks, [](const auto& isMoving) { return isMoving(); });
}

bool Drive::RunToRest(double longestSeconds) {
    const double end = runtime.clock.ScaledSeconds() + longestSeconds;
    // What the last command set off shows in the next frame.
    runtime.RunFrame();
    while (!IsAtRest()) {
        if (runtime.clock.ScaledSeconds() >= end) return false;
        runtime.RunFrame();
    }
    return true;
}

void Drive::RunUntil(const std::function<bool()>& condition, double longestSeconds, const std::string& what) {
    for (auto frames = static_cast<int>(std::ceil(longestSeconds * 60)); !condition(); --frames) {
        if (frames <= 0) throw std::runtime_error(what + " took too long");
        runtime.RunFrame();
    }
}

std::string Drive::Run(std::string_view line) {
    const Words words(line);
    Json answer;
    try {
        const auto command = commands.find(words.Text(0));
        if (command == commands.end()) throw std::invalid_argument("no such command: " + words.Text(0));
        answer = command->second.run(Words(words.Count() > 1 ? words.Rest(1) : ""));
        // For people to read.
        if (words.Text(0) == "help") return answer.dump(2);
    } catch (const std::exception& error) {
        answer = {{"error", error.what()}};
    }
    return answer.dump(-1, ' ', false, Json::error_handler_t::replace);
}

void Drive::RunAll(std::istream& in, std::ostream& out) {
    std::string line;
    while (!quit && std::getline(in, line)) {
        // What a script expects as answers is passed over too.
        if (line.find_first_not_of(" \t\r") == line.npos || line.front() == '#' || line.front() == '{')
            continue;
        if (line.starts_with("> ")) line.erase(0, 2);
        out << Run(line) << std::endl;
    }
}

}  // namespace Engine
