#pragma once

#include <functional>
#include <iosfwd>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Service.h"
#include "engine/data/Json.h"
#include "engine/ui/UiProbe.h"

namespace Engine {

class Runtime;

// Plays the game from outside, line by line: each command is answered with one line of JSON. Scripts, tests
// and tools play with it as a person would, only faster.
//
//     > level 7
//     {"ok":true}
//     > swap 3 4 4 4
//     {"ok":true,"valid":true}
class Drive : public Service<Drive> {
public:
    // What follows the command's name.
    class Words {
    public:
        explicit Words(std::string_view text);

        std::size_t Count() const { return words.size(); }
        const std::string& Text(std::size_t at) const;
        int Int(std::size_t at) const;
        double Number(std::size_t at) const;
        double NumberOr(std::size_t at, double otherwise) const {
            return at < Count() ? Number(at) : otherwise;
        }
        // A screen's: 1080x1920.
        Vec2 Size(std::size_t at) const;
        // From that word to the end of the line, as it stands.
        std::string Rest(std::size_t at) const;

    private:
        std::string line;
        std::vector<std::string> words;
        std::vector<std::size_t> starts;
    };
    // Throws std::exception when it can't be carried out, before it has changed anything.
    using Command = std::function<Json(const Words& words)>;

    explicit Drive(Runtime& runtime);

    // `usage` begins with the command's name, and `purpose` tells what it does: "help" shows both.
    void Add(const std::string& usage, std::string purpose, Command command);

    // Appends to what "state" answers: what a player would know of the game now.
    void AddState(std::function<void(Json& state)> tell) { stateTellers.push_back(std::move(tell)); }

    // Commands that go on until the game rests ask these: is anything still under way?
    void AddMotionCheck(std::function<bool()> isMoving) { motionChecks.push_back(std::move(isMoving)); }
    bool IsAtRest() const;
    // Runs frames until the game rests, or the time is over.
    bool RunToRest(double longestSeconds);
    // Runs frames until the condition holds; an error when it doesn't within that time.
    void RunUntil(const std::function<bool()>& condition, double longestSeconds, const std::string& what);

    // Draws a stroke over the screen as a finger does, or touches one place.
    void Stroke(Vec2 from, Vec2 to);

    // Game time since the start, as it is told in answers.
    double Time() const;

    // Answers {"error": ...} for what can't be done.
    std::string Run(std::string_view line);
    // Until "quit" or the end of the input. Empty lines and those that begin with # are passed over. Takes
    // play scripts as they are.
    void RunAll(std::istream& in, std::ostream& out);

    Runtime& Game() { return runtime; }

private:
    void AddBasics();
    void AddStoredValues();
    void AddInterface();
    void AddFingers();
    Json Help() const;

    Runtime& runtime;
    struct Entry {
        std::string usage, purpose;
        Command run;
    };
    std::map<std::string, Entry, std::less<>> commands;
    std::vector<std::function<void(Json&)>> stateTellers;
    std::vector<std::function<bool()>> motionChecks;
    UiProbe probe;
    bool quit = false;
};

}  // namespace Engine
