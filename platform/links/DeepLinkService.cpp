/*
 * Makes deep links, opens them and records installs by requests to the deep link host. An opened
 * address is cut down to its short id, looked up at the host, kept in `sessionLinks` under its
 * action and then announced by `OnDeepLink`. An install event takes a similar path: its answer is
 * kept in `attribution` before `OnAttribution` tells of it. Links and lists that are asked for
 * come back as results, with a few words on what failed in front of the reason.
 */
#include "platform/links/DeepLinkService.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform {

VuderazPlatformBuilder& VuderazPlatformBuilder::WithDeepLink() {
    return With(ServicePlace::DeepLink, [](VuderazPlatform& platform) {
        DeepLinkConfig config = DeepLinkConfig::Load();
        // Without a domain the service isn't added, so that `Find` has none to give and the
        // commands for deep links are left out. `Generate` counts on this when it takes the first
        // domain.
        if (!config.IsConfigValid()) return;
        platform.Add<DeepLink::DeepLinkService>(std::move(config), platform.Get<IPlatformNetworking>(),
                                                platform.Get<PlatformIdentification>(),
                                                platform.Get<PlatformLogger>());
        platform.Report(PlatformService::DeepLink);
    });
}

namespace DeepLink {
namespace {

using Engine::Json;
using Engine::Task;

struct LinkAnswer {
    DeepLink link;
    static auto Fields() { return Engine::Members<Engine::As("deep_link", &LinkAnswer::link)>(); }
};

// The link comes along with the event, so that the attribution can be filled from one answer.
struct InstallAnswer {
    InstallEvent event;
    DeepLink link;
    static auto Fields() {
        return Engine::Members<Engine::As("install_event", &InstallAnswer::event),
                               Engine::As("originating_deeplink", &InstallAnswer::link)>();
    }
};

struct InstallsAnswer {
    std::vector<InstallEvent> installs;
    static auto Fields() { return Engine::Members<&InstallsAnswer::installs>(); }
};

// Null means success. An error in the answer counts even beside a status of 200; without one, the
// statuses from 200 to 299 are good, and a bare 404 becomes a `ServiceError` with an empty
// message.
Exception Judge(const PlatformAnswer& answer) {
    if (answer.error) return Engine::MakeError<ServiceError>(answer.statusCode, answer.error->message);
    const bool isSuccess = answer.statusCode >= 200 && answer.statusCode < 300;
    return isSuccess ? nullptr : Engine::MakeError<ServiceError>(answer.statusCode, "");
}

// The last part of the path, for an address on one of these domains: https://links.example/a/b/ has "b".
std::string ShortIdOf(std::string_view url, const std::vector<std::string>& domains) {
    const std::size_t scheme = url.find("://");
    if (scheme == url.npos) return {};
    url.remove_prefix(scheme + 3);
    // Query and fragment go first, as they may hold slashes of their own:
    // "links.example/b?next=/c" becomes "links.example/b". With neither, `npos` keeps the whole
    // text.
    url = url.substr(0, url.find_first_of("?#"));
    const std::string_view authority = url.substr(0, url.find('/'));
    // Neither the port nor capitals matter: "Links.Example:443" is compared as "links.example".
    const std::string host = Engine::ToLower(authority.substr(0, authority.find(':')));
    const bool isOurs = std::ranges::any_of(
        domains, [&](const std::string& domain) { return Engine::ToLower(domain) == host; });
    if (!isOurs) return {};
    url.remove_prefix(authority.size());
    while (url.ends_with('/')) url.remove_suffix(1);
    // For an address without a path nothing is left by now. `rfind` then gives `npos`, adding 1
    // makes it 0, and the result is empty, which `OpenLink` takes for no link.
    return std::string(url.substr(url.rfind('/') + 1));
}

// What callers of this service read in front of what went wrong.
template <class T>
Task<Result<T>> Explained(Task<Result<T>> task, std::string what) {
    // Both parameters are values, since a coroutine goes on after the caller's temporaries are
    // gone. A success passes unchanged; a failure becomes a new error with text such as "Failed to
    // create the deep link: ...".
    Result<T> result = co_await task;
    if (result) co_return result;
    co_return Engine::MakeError(what + ": " + Engine::Describe(result.error()));
}

// Fails without asking the host, so that callers meet a bad argument in the same way as a failed
// request.
template <class T>
Task<Result<T>> Refused(const std::string& reason) {
    co_return Engine::MakeError(reason);
}

}  // namespace

// `identification` is kept as a reference and has to outlive this service, while `config` and
// `logger` are its own. `Judge` goes to the client, to tell good answers from bad ones.
DeepLinkService::DeepLinkService(DeepLinkConfig wanted, IPlatformNetworking& networking,
                                 const PlatformIdentification& identification, PlatformLogger logger)
    : config(std::move(wanted)),
      service(networking, PlatformServiceHosts::DeepLinkHost, Judge),
      identification(identification),
      logger(std::move(logger)) {}

// An address that yields no short id ends here, without an event.
void DeepLinkService::OpenLink(const std::string& url) {
    if (const std::string shortId = ShortIdOf(url, config.domains); !shortId.empty()) Resolve(shortId);
}

// The lambda captures nothing and gets all it needs as parameters: those live on in the coroutine,
// while captures would go with the lambda at the end of the statement.
void DeepLinkService::Resolve(const std::string& shortId) {
    // Ends as cancelled with the platform, and so never touches a service that is gone.
    [](DeepLinkService& self, Task<Result<LinkAnswer>> asking) -> Task<> {
        const Result<LinkAnswer> answer = co_await asking;
        if (!answer || answer->link.actionId.empty()) co_return;
        // Kept before the event, so that a handler that calls `GetSessionParameter` finds this
        // link. A later link with the same action takes its place.
        self.sessionLinks[answer->link.actionId] = answer->link;
        self.OnDeepLink(answer->link);
    }(*this, service.Ask<LinkAnswer>({.route = "GET /deeplink/*",
                                      .ids = {shortId},
                                      .options = PlatformNetworkingOptions::Untiring()}));
}

Task<Result<DeepLink>> DeepLinkService::Generate(const LinkWish& wish, std::string payload) const {
    // The first domain is read even when the wish names one, so the list mustn't be empty. A
    // domain that is wished for but blank isn't replaced; the next line refuses it.
    const std::string domain = wish.domain.value_or(config.domains.front());
    if (domain.empty()) return Refused<DeepLink>("Domain can't be null");
    if (wish.actionId.empty()) return Refused<DeepLink>("ActionId can't be null");
    // The payload travels as a string that holds JSON, not as an object within this one. A
    // negative lifetime counts as none: -5 is sent as 0.
    const Json body{{"domain", domain},
                    {"platform_project_id", identification.Game().gameTokenId},
                    {"platform_environment", ToLowercaseString(identification.Game().environment)},
                    {"player_account_id", identification.Player().AccountId()},
                    {"action_id", wish.actionId},
                    {"payload", std::move(payload)},
                    {"seconds_to_expire", std::max(wish.secondsToExpire, 0)}};
    // A good status isn't enough: an answer without an address is a failure to whoever asked.
    const auto made = [](LinkAnswer answer) -> Result<DeepLink> {
        if (answer.link.shortLink.empty()) return Engine::MakeError("The service sent no link");
        return std::move(answer.link);
    };
    return Explained(Mapped(service.Ask<LinkAnswer>({.route = "POST /deeplink", .body = ToJson(body)}), made),
                     "Failed to create the deep link");
}

Task<Result<InstallEvent>> DeepLinkService::CreateInstallEvent(const std::string& shortId) {
    const Json body{{"originating_deeplink_short_id", shortId},
                    {"device_id", identification.DeviceId()},
                    {"platform_project_id", identification.Game().gameTokenId},
                    {"platform_environment", ToLowercaseString(identification.Game().environment)},
                    {"account_id", identification.Player().AccountId()}};
    return Mapped(service.Ask<InstallAnswer>({.route = "POST /install", .body = ToJson(body)}),
                  [this](const InstallAnswer& answer) {
                      // The id of the install event serves as the tracker id. All is kept before
                      // the event, so that handlers see the same in `LastAttribution`.
                      attribution = {answer.event.id, answer.link.payloadString, answer.link};
                      OnAttribution(*attribution);
                      return answer.event;
                  });
}

Task<Result<std::vector<InstallEvent>>> DeepLinkService::FetchInstallEvents(
    const std::string& shortId) const {
    // An empty id would leave nothing to put in the route.
    if (shortId.empty()) return Refused<std::vector<InstallEvent>>("ShortId can't be null");
    return Explained(
        Mapped(service.Ask<InstallsAnswer>({"GET /installs/*", {shortId}}), &InstallsAnswer::installs),
        "Failed to list installs from deep link");
}

}  // namespace DeepLink
}  // namespace Vuderaz::Platform
