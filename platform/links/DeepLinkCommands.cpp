/*
 * Registers the "deep-link" group of developer commands, thin layers over the methods of the deep
 * link service. Opening a link takes more than the others: the service tells of an opened link by
 * its event alone, so the command makes a task of that event and gives up on it after a few
 * seconds.
 */
#include "platform/links/DeepLinkService.h"
#include "platform/tools/ServiceCommands.h"

namespace Vuderaz::Platform {

namespace {

// What can't be followed is never heard of again.
ServiceCommands::Outcome Opened(Engine::Task<Result<DeepLink::DeepLink>> opening) {
    constexpr double longestSeconds = 3;
    const Engine::Task<bool> waiting =
        Engine::WaitForOthers([opening] { return opening.IsDone(); }, longestSeconds);
    // Silence is the one sign of failure, as `OpenLink` returns nothing. Once this is true the
    // task below is done and its answer is there at once.
    const bool isOpen = co_await waiting;
    if (!isOpen) co_return Engine::MakeError("This leads nowhere: `create` makes a link");
    co_return co_await Told(opening);
}

}  // namespace

void AddDeepLinkCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    auto* links = platform.Find<DeepLink::DeepLinkService>();
    if (!links) return;
    commands.Add(
        "deep-link",
        {{"create ACTION PAYLOAD",
          [=](const Words& words) {
              return Told(links->GenerateLink({words.Text(0)}, Engine::ParseJson(words.Rest(1))));
          }},
         // The answer is the link that was opened.
         {"open ADDRESS",
          [=](const Words& words) {
              // Subscribed before the link is opened, so that its answer can't be missed.
              // `TrySet`, because the event comes again with later links, when this completion
              // already has its answer.
              const Engine::Completion<Result<DeepLink::DeepLink>> opened;
              links->OnDeepLink.Subscribe([opened](const DeepLink::DeepLink& link) { opened.TrySet(link); });
              links->OpenLink(words.Text(0));
              return Opened(opened.Task());
          }},
         {"session ACTION",
          [=](const Words& words) {
              // Null when no link with this action was opened in this run, or when its payload
              // can't be read.
              return Told(links->GetSessionParameter<Engine::Json>(words.Text(0)).value_or(Engine::Json()));
          }},
         {"install SHORTID",
          [=](const Words& words) { return Told(links->CreateInstallEvent(words.Text(0))); }},
         {"attribution",
          [=](const Words&) {
              // Empty until an install event has been created in this run.
              const auto& known = links->LastAttribution();
              if (!known) return Told(Engine::Json());
              return Told({{"trackerId", known->trackerId},
                           {"payload", known->payload},
                           {"link", known->originatingDeepLink.shortLink}});
          }},
         {"installs SHORTID",
          [=](const Words& words) { return Told(links->FetchInstallEvents(words.Text(0))); }}});
}

}  // namespace Vuderaz::Platform
