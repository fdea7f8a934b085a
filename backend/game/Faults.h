#pragma once

#include <chrono>
#include <map>
#include <optional>
#include <string>

#include "engine/core/Result.h"

namespace Backend {

// Why a request isn't answered with its message. The game goes by the code and the text.
class ServerError : public std::exception {
public:
    ServerError(std::string code, std::string text) : code(std::move(code)), text(std::move(text)) {}

    // It can't be right. All else that fails is an accident, and the game asks again.
    static constexpr const char* refused = "NUR-400";
    static constexpr const char* failed = "NUR-500";

    const std::string& Code() const { return code; }
    const char* what() const noexcept override { return text.c_str(); }

private:
    std::string code, text;
};

extern const Engine::Exception inMaintenance, upgradeRequired, unauthorized, accident;

// What goes wrong because a developer wants to see how the game takes it.
struct Faults {
    enum class Kind {
        Refuse,     // in place of an answer, and nothing is done:
        Fail,       // ... as by an accident
        Forbid,     // ... as to somebody who isn't signed in
        CutBefore,  // nothing is done, and the connection is gone
        Drop,       // it is done, but no answer comes
        CutAfter,   // it is done, but the connection is gone
    };
    // Of the next request of each route: "match3.finish", or "/v1/orders/pending" of a service.
    std::map<std::string, Kind> next;
    std::optional<Kind> Take(const std::string& route);

    // Until it is taken back. Every answer takes so long:
    std::chrono::milliseconds delay{};
    Engine::Exception refusesAll;
};

}  // namespace Backend
