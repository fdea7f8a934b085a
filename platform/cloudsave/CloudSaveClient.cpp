/*
 * Sends the player's documents to the cloud and makes the bodies and queries that fetching needs.
 * Publish notes the newest version of a document in a shared Versions, and Send counts the
 * requests under way, so that overlapping ones end with the newest version being sent once more.
 */
#include "platform/cloudsave/CloudSaveClient.h"

#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform::CloudSave {
namespace {

using Engine::Json;

Exception Judge(const PlatformAnswer& answer) {
    return answer.error ? Engine::MakeError<CloudSaveError>(answer.statusCode, ErrorText(answer)) : nullptr;
}

}  // namespace

CloudSaveClient::CloudSaveClient(IPlatformNetworking& networking,
                                 const PlatformIdentification& identification)
    : service(networking, PlatformServiceHosts::CloudSaveHost, Judge),
      identification(identification) {}

CloudSaveClient::Publishing CloudSaveClient::Publish(std::string_view route, const std::string& documentId,
                                                     Json document) const {
    const PlatformPlayer& player = identification.Player();
    // The route is part of the key, so a private and a public document of the same name are
    // counted apart.
    std::shared_ptr<Versions>& versions = documents[player.AccountId() + std::string(route) + documentId];
    if (!versions) versions = std::make_shared<Versions>();
    // Replaced even while older versions are under way, so that a repeat sends the latest.
    versions->newest = {route, {documentId}, PublishBody(std::move(document))};
    return Send(service, player, versions);
}

CloudSaveClient::Publishing CloudSaveClient::Send(ServiceClient service, const PlatformPlayer& player,
                                                  std::shared_ptr<Versions> versions) {
    // A copy, to notice after the wait whether another account has taken over; the body still
    // names the old one.
    const std::string account = player.AccountId();
    // With two at once, the second finds 1 and sets the flag. The first to return leaves 1, the
    // last leaves 0 and repeats the newest. That repeat starts from 0, so it causes no further one
    // by itself.
    if (versions->underWay++ > 0) versions->mayOvertake = true;
    const Publishing publishing = service.Ask<PublishDocumentResponse>(versions->newest);
    Result<PublishDocumentResponse> published = co_await publishing;
    // An older one that had to be sent again may have come last.
    if (--versions->underWay == 0 && std::exchange(versions->mayOvertake, false) &&
        player.AccountId() == account) {
        // The caller gets the answer to their own request; how the repeat went is ignored, though
        // it is waited for.
        const Publishing again = Send(service, player, versions);
        (co_await again).Ignore();
    }
    co_return published;
}

TextMap CloudSaveClient::OwnQuery() const {
    return {{"tenant_id", identification.Game().TenantId()},
            {"account_id", identification.Player().AccountId()}};
}

std::string CloudSaveClient::PublishBody(Json document) const {
    return ToJson(Json{{"tenant_id", identification.Game().TenantId()},
                       {"account_id", identification.Player().AccountId()},
                       {"device_id", identification.DeviceId()},
                       {"document", std::move(document)}});
}

// account_id is the player who asks, public_account_ids are those whose documents are wanted.
std::string CloudSaveClient::FetchPublicBody(const std::vector<std::string>& accountIds) const {
    return ToJson(Json{{"tenant_id", identification.Game().TenantId()},
                       {"account_id", identification.Player().AccountId()},
                       {"public_account_ids", accountIds}});
}

}  // namespace Vuderaz::Platform::CloudSave
