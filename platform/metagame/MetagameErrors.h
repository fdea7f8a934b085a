#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

#include "platform/core/TextMap.h"

namespace Vuderaz::Platform {

// A request has failed: `ErrorAs<MetagameServerError>(result.error())`. Either the game server has answered
// that it won't, with a code of its own, or the connection didn't bring an answer.
class MetagameServerError : public std::runtime_error {
public:
    // The connection went down before the answer came. Whether the server has done what it was asked is
    // unknown.
    static constexpr std::string_view reset = "PC_RC_RESET";
    // The answer took longer than it was given.
    static constexpr std::string_view timeout = "PC_RC_TIMEOUT";
    // The request never left, or its answer makes no sense.
    static constexpr std::string_view internal = "NUR-LIB-INT";

    enum class Kind {
        Lost,          // `reset`
        Internal,      // `internal`
        Refused,       // the request can't be right
        Accident,      // of the server's, which has done nothing then
        Maintenance,   // the server turns everybody away,
        TooOld,        // or whoever comes with this version of the game,
        Unauthorized,  // or whom it doesn't know
    };
    Kind Cause() const;
    // Whatever had been asked, the answer would have been the same.
    bool ConcernsEverything() const;
    // Game and server don't agree on where they are: to go on would make it worse.
    bool IsCritical() const;
    bool IsAccountBanned() const { return code == "403"; }
    // Somebody else plays with this account.
    bool IsLoginConflict() const { return code == "409"; }

    MetagameServerError(std::string_view code, const std::string& message, TextMap metadata = {})
        : std::runtime_error(std::string(code) + ": " + WhyOf(message, metadata)),
          code(code),
          message(message),
          metadata(std::move(metadata)) {}

    const std::string& Code() const { return code; }
    const std::string& Message() const { return message; }
    const TextMap& Metadata() const { return metadata; }

    friend bool operator==(const MetagameServerError& one, const MetagameServerError& other) {
        return one.code == other.code && one.message == other.message && one.metadata == other.metadata;
    }

private:
    // The message of a refusal is the same for all.
    static const std::string& WhyOf(const std::string& message, const TextMap& metadata) {
        const std::string* const details = metadata.Find("details");
        return details ? *details : message;
    }

    std::string code, message;
    TextMap metadata;
};

// The game server couldn't be reached, or the connection was lost.
class MetagameConnectionError : public std::runtime_error {
public:
    MetagameConnectionError(std::string code, const std::string& message)
        : std::runtime_error(message),
          code(std::move(code)) {}

    const std::string& Code() const { return code; }

private:
    std::string code;
};

}  // namespace Vuderaz::Platform
