/*
 * Adds a "support" command whose operations open the help's windows, send reports, switch the
 * provider and ask the support service for what it has. AddSupportCommands finds CustomerSupport
 * once and builds the list of operations. Two small helpers wrap the plain cases: one runs a
 * window call and answers Done, the other sends a GET and answers with its result. Reports go
 * through SendReport, which fills in a report from the typed words and hands it to
 * CustomerSupport. The operations keep a pointer to the support and a reference to the platform,
 * so both must outlive the commands.
 */
#include "game/support/SupportCommands.h"

#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/core/Clock.h"
#include "engine/scene/World.h"
#include "game/support/CustomerSupport.h"
#include "game/support/HelpDesk.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/core/VuderazPlatform.h"
#include "platform/core/networking/PlatformServiceHosts.h"
#include "platform/tools/ServiceCommands.h"

namespace Rivoze::Support {
namespace {

using namespace Vuderaz::Platform;
using Outcome = ServiceCommands::Outcome;

// Takes the words from the given place to the end. For "form 2 vip bug" the words are 2, vip and
// bug, so from 1 it gives vip and bug. With no words left it gives an empty list.
std::vector<std::string> Tags(const Words& words, std::size_t from = 0) {
    std::vector<std::string> tags;
    for (std::size_t i = from; i < words.Count(); ++i) tags.push_back(words.Text(i));
    return tags;
}

// Whoever is reported, and why.
template <class Kind>
Outcome SendReport(VuderazPlatform& platform, const Words& words, Kind report) {
    // The report's own field decides which enum the word is read as, so HARASSMENT fits a chat
    // report but is no category of a player or a clan.
    report.category = words.Named<decltype(report.category)>(0);
    // The claimant is the player of this game, never a typed word. The defendant is taken as typed
    // and not looked up here.
    report.claimantId = platform.Get<PlatformPlayer>().AccountId();
    report.claimantName = platform.Get<PlatformPlayer>().Name();
    report.defendantId = words.Text(1);
    report.defendantName = words.Text(2);
    // The reason comes last because it takes everything from the fourth word on, so it may have
    // spaces.
    report.reason = words.Rest(3);
    report.reportedAt = Engine::Clock::Current().UtcNow();
    return Told(platform.Get<CustomerSupport>().SubmitReport(report));
}

}  // namespace

// Without CustomerSupport on the platform nothing is added, and the "support" command doesn't
// exist.
void AddSupportCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    auto* const support = platform.Find<CustomerSupport>();
    if (!support) return;
    // The operation runs long after this function has returned, so it holds its own copies of the
    // pointer and of what to run.
    const auto does = [support](const std::string& usage, auto run) {
        return ServiceCommands::Operation{usage, [support, run](const Words& words) {
                                              // The windows are asked for at each run, not kept
                                              // from the start, because "binding" initializes the
                                              // support again in between.
                                              run(support->Windows(), words);
                                              // Done says only that the call was made: providers
                                              // tell their failures in the log, not to the caller.
                                              return Done();
                                          }};
    };
    // The route is kept as a view, not as a copy, so it must be a literal or something else that
    // lives as long as the commands.
    const auto asks = [&platform](const std::string& usage, std::string_view route) {
        return ServiceCommands::Operation{usage, [&platform, route](const Words&) {
                                              const ServiceClient desk(platform.Get<IPlatformNetworking>(),
                                                                       PlatformServiceHosts::SupportHost);
                                              return Told(desk.Ask<Engine::Json>({.route = route}));
                                          }};
    };
    using Windows = ICustomerSupportProvider;
    commands.Add(
        "support",
        {does("help", [](Windows& windows, const Words&) { windows.ShowHelpCenter(); }),
         does("section ID",
              [](Windows& windows, const Words& words) { windows.ShowHelpCenterSection(words.Int(0)); }),
         does("article ID",
              [](Windows& windows, const Words& words) { windows.ShowHelpCenterArticle(words.Int(0)); }),
         does("write", [](Windows& windows, const Words&) { windows.ShowSupport(); }),
         does("ticket [TAG...]",
              [](Windows& windows, const Words& words) { windows.CreateAndShowTicket(Tags(words)); }),
         does("form NUMBER [TAG...]",
              [](Windows& windows, const Words& words) {
                  const auto forms = SupportConfiguration::Load().forms;
                  // Forms are counted from 0: with three of them the last is 2, and 0 to 2 can be
                  // chosen. They are loaded again for each call.
                  const int last = static_cast<int>(forms.size()) - 1;
                  windows.CreateAndShowTicket(forms[words.Int(0, 0, last)], Tags(words, 1));
              }),
         {"back",
          [support](const Words&) {
              const auto* desk = Engine::World::Current().FindOfType<HelpDesk>();
              // This must be read before the key is pressed, since the press may close the desk.
              // The answer tells whether there was something to go back from.
              const bool isOpen = desk && desk->IsOpen();
              support->escapeKeyPressed();
              return DoneIf(isOpen, "No help is open");
          }},
         {"report player|clan|chat CATEGORY ID NAME REASON",
          [&platform](const Words& words) {
              // Cuts off the kind, so that SendReport counts from the category. "chat HARASSMENT
              // 42 Ace rude words" becomes HARASSMENT at 0, 42 at 1, Ace at 2 and "rude words"
              // from 3 on.
              const Words rest(words.Rest(1));
              if (words.Text(0) == "player") return SendReport(platform, rest, PlayerReport());
              if (words.Text(0) == "clan") return SendReport(platform, rest, ClanReport());
              if (words.Text(0) == "chat") return SendReport(platform, rest, ChatReport());
              throw std::invalid_argument("Nobody reports a " + words.Text(0));
          }},
         {"start succeed|fail|never",
          [](const Words& words) {
              // The result isn't used: this line is here to stop a word outside the list before
              // the next one stores it.
              words.OneOf(0, {"succeed", "fail", "never"});
              Engine::PreferenceStore::Current().Set(HelpDesk::nextStart, words.Text(0));
              return Done();
          }},
         {"binding Android|Editor|NonSupportedPlatform|Null",
          [support](const Words& words) {
              support->Initialize(words.Named<SupportBinding>(0));
              return Done();
          }},
         asks("letters", "GET /api/v1/letters"),
         asks("reports", "GET /api/reports")});
}

}  // namespace Rivoze::Support
