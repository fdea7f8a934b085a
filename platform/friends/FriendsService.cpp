/*
 * Lets players become friends through invites and through links, by requests to the friends host.
 * GenerateInviteLink asks for a token and packs it into a deep link; where such a link is opened,
 * the constructor or its subscription receives the token and ClaimInviteToken sends it back to the
 * host. The remaining methods turn one call into one request. Failures come back as the error of a
 * Result, except that a claim has no caller waiting, so its outcome goes to analytics and
 * onInviteClaimed.
 */
#include "platform/friends/FriendsService.h"

#include "engine/frame/Outside.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/networking/PlatformServiceHosts.h"
#include "platform/links/DeepLinkService.h"

namespace Vuderaz::Platform {

VuderazPlatformBuilder& VuderazPlatformBuilder::WithFriends(FriendsOptions wanted) {
    return With(ServicePlace::Friends, [wanted = std::move(wanted)](VuderazPlatform& platform) {
        auto* links = platform.Find<DeepLink::DeepLinkService>();
        // Both making and claiming a link need the deep links, so without them nothing is added or
        // reported, and a later Find for the friends service has to expect null.
        if (!links) return;
        const auto& accounts = platform.Get<Account::PlatformAccountManager>();
        platform.Add<Friends::FriendsService>(
            ServiceClient(platform.Get<IPlatformNetworking>(), PlatformServiceHosts::FriendsHost,
                          JudgeByStatus, [&accounts] { return accounts.SignedIn(); }),
            *links, platform.Find<Analytics::IAnalytics>(), wanted);
        platform.Report(PlatformService::Friends);
    });
}

namespace Friends {
namespace {

using Engine::Task;

// GenerateLink and both ways of receiving a token must use this same id, or an opened link
// wouldn't reach ClaimInviteToken.
constexpr const char* inviteTokenActionId = "friendsinvitetoken";

std::string To(const std::string& accountId) {
    return ToJson(Engine::Json{{"destinationAccountId", accountId}});
}

void Tell(Analytics::IAnalytics* analytics, const char* eventId) {
    if (analytics) analytics->SendEvent(eventId);
}

template <class T>
void ReadUnlessNull(const Engine::Json& json, T& record) {
    // A JSON null leaves the record as it was made, so a Friend or Invite read from null has an
    // empty accountId.
    if (!json.is_null()) Engine::DataReader().ReadFields(json, record);
}

}  // namespace

void ReadFrom(const Engine::Json& json, Friend& somebody) { ReadUnlessNull(json, somebody); }
void ReadFrom(const Engine::Json& json, Invite& somebody) { ReadUnlessNull(json, somebody); }

FriendsService::FriendsService(ServiceClient wanted, DeepLink::DeepLinkService& links,
                               Analytics::IAnalytics* analytics, FriendsOptions options)
    : service(std::move(wanted)),
      links(links),
      analytics(analytics),
      options(std::move(options)) {
    // Takes up a token that the session already holds, from a link opened before this service was
    // there; the subscription below is for those that come later. It keeps this, so the service
    // must stay at its address. Claiming uses service, analytics and options, which are all set
    // before the body runs.
    if (const auto token = links.GetSessionParameter<InviteToken>(inviteTokenActionId))
        ClaimInviteToken(*token);
    links.Subscribe<InviteToken>(inviteTokenActionId,
                                 [this](const InviteToken& token) { ClaimInviteToken(token); });
}

// The tasks here wait for answers, which don't come once the platform has ended: the service is still there.
Task<Result<std::string>> FriendsService::GenerateInviteLink(bool copyToClipboard) const {
    const Task<Result<InviteToken>> asking =
        service.Ask<InviteToken>({.route = "POST /api/v1/invites/token"});
    const Result<InviteToken> token = co_await asking;
    if (!token) co_return token.error();
    const Result<DeepLink::DeepLink> link = co_await links.GenerateLink({inviteTokenActionId}, *token);
    // An answer without a short link counts as a failure too; the message then ends after the
    // colon, as there is no error to describe.
    if (!link || link->shortLink.empty()) {
        co_return Engine::MakeError("failed to generate invite link: " +
                                    (link ? "" : Engine::Describe(link.error())));
    }
    // Reached only with a usable link, so a failure leaves the clipboard as it was and sends no
    // event.
    if (copyToClipboard) Engine::Outside::Current().Copy(link->shortLink);
    Tell(analytics, "friends:LinkGenerated");
    co_return link->shortLink;
}

void FriendsService::ClaimInviteToken(const InviteToken& token) const {
    // The lambda captures nothing and takes all it needs as parameters: these are kept in the
    // coroutine, while captures would go away with the lambda at the end of this statement, before
    // the answer is there. The request body is made from the token before the coroutine starts, so
    // the token needn't outlive the call.
    [](const FriendsService& self, Task<Result<FriendshipStarted>> claiming) -> Task<> {
        const Result<FriendshipStarted> outcome = co_await claiming;
        Tell(self.analytics, outcome ? "friends:LinkClaimed" : "friends:LinkClaimFailed");
        // The game may leave the callback unset, and calling an empty std::function throws.
        if (self.options.onInviteClaimed) self.options.onInviteClaimed(outcome);
    }(*this, service.Ask<FriendshipStarted>(
                 {.route = "POST /api/v1/invites/token/claim", .body = ToJson(token)}));
}

Task<Result<Relationships>> FriendsService::ListAllRelationships(const std::string& nextCursor) const {
    ServiceRequest request{"GET /api/v1/relationships"};
    // An empty cursor is left out of the query altogether, which asks for the first page.
    if (!nextCursor.empty()) request.query.Set("cursor", nextCursor);
    Result<WithStatus<Relationships>> page =
        co_await service.Ask<WithStatus<Relationships>>(std::move(request));
    if (!page) co_return page.error();
    co_return std::move(page->answer);
}

// This method and the three below aren't coroutines: the body is built before they return, so
// accountId is no longer needed while the request is under way.
Task<Result<>> FriendsService::CreateRelationshipInvite(const std::string& accountId) const {
    return service.Ask({.route = "POST /api/v1/invites/create", .body = To(accountId)});
}

Task<Result<FriendshipStarted>> FriendsService::AcceptRelationshipInvite(const std::string& accountId) const {
    return service.Ask<FriendshipStarted>({.route = "POST /api/v1/invites/accept", .body = To(accountId)});
}

Task<Result<>> FriendsService::CancelRelationshipInvite(const std::string& accountId) const {
    return service.Ask({.route = "POST /api/v1/invites/cancel", .body = To(accountId)});
}

Task<Result<>> FriendsService::RejectRelationshipInvite(const std::string& accountId) const {
    return service.Ask({.route = "POST /api/v1/invites/reject", .body = To(accountId)});
}

}  // namespace Friends
}  // namespace Vuderaz::Platform
