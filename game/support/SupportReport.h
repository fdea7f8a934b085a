/*
 * Holds what a report says and who makes it, for the three things that can be reported. The base
 * has the shared fields and builds the JSON, and each kind adds its category and whatever else it
 * needs. Callers fill in the public fields and then hand the report on; Model reads them when it
 * is called, so later changes aren't in a model already made.
 */
#pragma once

#include <string>

#include "engine/core/DateTime.h"
#include "engine/core/Uuid.h"
#include "engine/data/Json.h"

namespace Rivoze::Support {

// Each kind has its own enum, so a category that doesn't belong to it won't compile. The names are
// sent in small letters and are thus part of what the service sees.
enum class PlayerReportCategory { INAPPROPRIATE_NAME, INAPPROPRIATE_DESCRIPTION };
enum class ClanReportCategory { INAPPROPRIATE_NAME, INAPPROPRIATE_DESCRIPTION };
enum class ChatReportCategory {
    INAPPROPRIATE_NAME,
    HARASSMENT,
    HATE_SPEECH,
    SEXUAL_CONTENT,
    THREAT_OF_SELF_HARM,
    THREAT_TO_A_CHILD
};

// What a player says of another one, of a clan, or of what somebody wrote. Sent again, it is the same report.
class Report {
public:
    virtual ~Report() = default;

    // "player"
    virtual const char* Type() const = 0;
    // As it is sent.
    virtual Engine::Json Model() const;

    // Made once with the object and kept by its copies, which is how a report sent again can be
    // recognized. Being const, it also rules out assigning one report to another.
    const std::string id = Engine::NewUuid();
    std::string claimantId, claimantName;
    std::string defendantId, defendantName;
    std::string reason;
    Engine::DateTime reportedAt;

private:
    // Private because only Model needs it; the kinds can still override it.
    virtual std::string Category() const = 0;
};

class PlayerReport : public Report {
public:
    const char* Type() const override { return "player"; }

    // Starts as the first enumerator, INAPPROPRIATE_NAME, so a category that nobody set can't be
    // told from that one.
    PlayerReportCategory category{};

private:
    std::string Category() const override;
};

class ClanReport : public Report {
public:
    const char* Type() const override { return "clan"; }
    Engine::Json Model() const override;

    ClanReportCategory category{};
    std::string defendantDescription;

private:
    std::string Category() const override;
};

class ChatReport : public Report {
public:
    const char* Type() const override { return "chat"; }
    Engine::Json Model() const override;

    ChatReportCategory category{};
    // What was written, and when. The "support report" command doesn't fill these in.
    std::string messageId, messageText;
    Engine::DateTime messagePostedAt;

private:
    std::string Category() const override;
};

}  // namespace Rivoze::Support
