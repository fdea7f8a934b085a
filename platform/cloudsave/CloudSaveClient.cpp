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
    ServiceRequest request{route, {documentId}, PublishBody(std::move(document))};
    Newest& newest = documents[identification.Player().AccountId() + std::string(route) + documentId];
    if (newest.version && !newest.version->hasLeft) {
        newest.version->request = std::move(request);
    } else {
        newest.version = std::make_shared<Version>(std::move(request));
        newest.publishing = Send(service, newest.version, newest.publishing);
    }
    return *newest.publishing;
}

CloudSaveClient::Publishing CloudSaveClient::Send(ServiceClient service, std::shared_ptr<Version> version,
                                                  std::optional<Publishing> before) {
    if (before) (co_await *before).Ignore();
    version->hasLeft = true;
    co_return co_await service.Ask<PublishDocumentResponse>(std::move(version->request));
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

std::string CloudSaveClient::FetchPublicBody(const std::vector<std::string>& accountIds) const {
    return ToJson(Json{{"tenant_id", identification.Game().TenantId()},
                       {"account_id", identification.Player().AccountId()},
                       {"public_account_ids", accountIds}});
}

}  // namespace Vuderaz::Platform::CloudSave
