/*
 * Adds the `user-report` command, whose three forms turn typed words into a complaint and its
 * subject and send them through the platform's `UserReport`. If the platform has no such service,
 * the command isn't added.
 */
#include "platform/reports/UserReport.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {

void AddUserReportCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    const auto* reports = platform.Find<UserReport::UserReport>();
    if (!reports) return;
    // Word 0 is the reason, and the message runs from the given word to the end. No email is set.
    const auto complaint = [](const Words& words, std::size_t message) {
        return UserReport::Complaint{{words.Named<UserReport::ReportReason>(0)}, words.Rest(message), {}};
    };
    commands.Add(
        "user-report",
        {{"player REASON ACCOUNT NAME MESSAGE",
          [=](const Words& words) {
              // In "player Spam 42 Bob sells gold" the account is 42, the name is Bob and the
              // message is "sells gold".
              return Told(reports->SendPlayerReport(complaint(words, 3), {words.Text(1), words.Text(2)}));
          }},
         {"clan REASON ID NAME TAG MESSAGE",
          [=](const Words& words) {
              // The command has no word for the description, so it stays empty.
              return Told(reports->SendClanReport(complaint(words, 4),
                                                  {words.Text(1), words.Text(2), "", words.Text(3)}));
          }},
         {"chat REASON AUTHOR ID TEXT", [=](const Words& words) {
              // TEXT serves twice, as the complaint's message and as the reported chat text.
              return Told(reports->SendChatMessageReport(complaint(words, 3),
                                                         {words.Text(1), words.Text(2), words.Rest(3), 0}));
          }}});
}

}  // namespace Vuderaz::Platform
