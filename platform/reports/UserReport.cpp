/*
 * Sends players' complaints to the user report service. The public methods differ only in the
 * route and in the fields that describe who or what is reported; `Send` adds what every report
 * carries and places the request, and `Logged` waits for the answer and writes the outcome to the
 * log. The account, the game and the country are read anew for each report, so a report carries
 * what holds at the moment of sending.
 */
#include "platform/reports/UserReport.h"

#include "engine/core/Text.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform {

VuderazPlatformBuilder& VuderazPlatformBuilder::WithUserReport() {
    // This only hands over a step that is given the platform. The step takes the networking, the
    // identification, the device info and the logger from there, so they have to be available by
    // the time it runs.
    return With(ServicePlace::UserReport, [](VuderazPlatform& platform) {
        platform.Add<UserReport::UserReport>(
            platform.Get<IPlatformNetworking>(), platform.Get<PlatformIdentification>(),
            platform.Get<IPlatformDeviceInfo>(), platform.Get<PlatformLogger>());
        platform.Report(PlatformService::UserReport);
    });
}

namespace UserReport {

using Engine::Json;

UserReport::UserReport(IPlatformNetworking& networking, const PlatformIdentification& identification,
                       const IPlatformDeviceInfo& device, PlatformLogger logger)
    : service(networking, PlatformServiceHosts::UserReportHost),
      identification(identification),
      device(device),
      logger(std::move(logger)) {}

UserReport::Outcome UserReport::SendPlayerReport(const Complaint& complaint,
                                                 const ReportedPlayer& player) const {
    return Send("player", "POST /user-report/player", complaint,
                {{"reported_account_id", player.accountId}, {"reported_account_name", player.name}});
}

UserReport::Outcome UserReport::SendClanReport(const Complaint& complaint, const ReportedClan& clan) const {
    return Send("clan", "POST /user-report/clan", complaint,
                {{"reported_clan_id", clan.id},
                 {"clan_name", clan.name},
                 {"clan_description", clan.description},
                 {"clan_tag", clan.tag}});
}

// The reported account is the author of the message. The timestamp goes as decimal text, like the
// other fields: 1500 is sent as "1500", and one that was never set as "0".
UserReport::Outcome UserReport::SendChatMessageReport(const Complaint& complaint,
                                                      const ReportedChatMessage& message) const {
    return Send("chat message", "POST /user-report/chat-message", complaint,
                {{"reported_account_id", message.authorId},
                 {"message_id", message.id},
                 {"chat_message", message.text},
                 {"message_timestamp", std::to_string(message.timestamp)}});
}

// The body is complete before this returns, so `complaint` and `reported` needn't outlive the
// call, even though the answer comes later.
UserReport::Outcome UserReport::Send(const char* what, std::string_view route, const Complaint& complaint,
                                     const Json& reported) const {
    // Reasons are written by their names and not as numbers.
    const Engine::DataWriter writer(Engine::DataWriter::Enums::AsNames);
    Json body{{"account_id", identification.Player().AccountId()},
              {"reason", writer.Write(complaint.reasons)},
              {"tenant_id", identification.Game().TenantId()},
              {"message", complaint.message},
              {"email", writer.Write(complaint.email)}};
    // A field in `reported` would replace a common one of the same name, so new fields need names
    // of their own: the text of a chat message is "chat_message" because "message" is the player's
    // complaint. The country is set last and stands in any case.
    body.update(reported);
    body["country"] = device.Region().countryCode;

    logger.LogInfo("[User Report] Sending {0} report...", what);
    return Logged(service.Ask<UserReportResult>({.route = route, .body = ToJson(body)}), what, logger);
}

// Takes what it needs along, as the platform may be gone when the answer comes.
UserReport::Outcome UserReport::Logged(Outcome sending, const char* what, PlatformLogger logger) {
    // Kept in a local because it is looked at first and returned afterwards. The caller gets the
    // result unchanged; logging an error doesn't handle it.
    Result<UserReportResult> result = co_await sending;
    if (result) {
        logger.LogInfo("[User Report] {0} report sent successfully.", Engine::ToFirstUpper(what));
    } else {
        logger.LogError(result.error(), "[User Report] Failed to send {0} report.", what);
    }
    co_return result;
}

}  // namespace UserReport
}  // namespace Vuderaz::Platform
