/*
 * Describes what a report consists of and the service that sends it. Each report pairs a
 * `Complaint` with one of the structs for a player, a clan or a chat message, and the method for
 * that struct takes both. The task it returns ends with the id of the report or with an error.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "platform/core/logging/PlatformLogger.h"
#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform {

class IPlatformDeviceInfo;
class PlatformIdentification;

namespace UserReport {

// The service gets these by name, so renaming one changes what is sent, while changing their order
// doesn't.
enum class ReportReason {
    Spam,
    Cheating,
    Doxxing,
    InappropriateName,
    SelfHarm,
    SexualContent,
    ViolenceOrHarassment,
    HateSpeech,
    ChildSafety,
};

// What players write into every report. They may leave an address for answers.
struct Complaint {
    // Several may apply to one report. The list isn't checked, so an empty one is sent too.
    std::vector<ReportReason> reasons;
    std::string message;
    std::optional<std::string> email;
};

struct ReportedPlayer {
    std::string accountId, name;
};

struct ReportedClan {
    std::string id, name, description, tag;
};

struct ReportedChatMessage {
    std::string authorId, id, text;
    // Stays 0 when the time isn't known, as in the `user-report` command.
    std::int64_t timestamp = 0;
};

struct UserReportResult {
    // Under which the report was filed.
    std::string reportId;

    static auto Fields() { return Engine::Members<Engine::As("report_id", &UserReportResult::reportId)>(); }
};

// Lets players report what others do to them.
class UserReport {
public:
    UserReport(IPlatformNetworking& networking, const PlatformIdentification& identification,
               const IPlatformDeviceInfo& device, PlatformLogger logger);

    using Outcome = Engine::Task<Result<UserReportResult>>;
    Outcome SendPlayerReport(const Complaint& complaint, const ReportedPlayer& player) const;
    Outcome SendClanReport(const Complaint& complaint, const ReportedClan& clan) const;
    Outcome SendChatMessageReport(const Complaint& complaint, const ReportedChatMessage& message) const;

private:
    Outcome Send(const char* what, std::string_view route, const Complaint& complaint,
                 const Engine::Json& reported) const;
    // `what` is read again after the answer has come, so it must point to text that lasts, as the
    // literals of the callers do.
    static Outcome Logged(Outcome sending, const char* what, PlatformLogger logger);

    ServiceClient service;
    // Neither this nor `device` is owned; both must live as long as reports are being sent.
    const PlatformIdentification& identification;
    const IPlatformDeviceInfo& device;
    PlatformLogger logger;
};

}  // namespace UserReport
}  // namespace Vuderaz::Platform
