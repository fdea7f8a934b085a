#include "platform/cloudsave/CloudSaveClient.h"

#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform::CloudSave {
namespace {

using Engine::Json;

std::string Url(const std::string& kind, const std::string& documentId) {
    return "https://" + std::string(PlatformServiceHosts::CloudSaveHost) + '/' + kind + '/' +
           UrlEncoded(documentId);
}

}  // namespace

PlatformRequest CloudSaveClient::FetchRequest(const std::string& documentId) const {
    PlatformRequest request{HTTPMethod::Get, Url("documents", documentId)};
    request.query = {{"tenant_id", identification.Game().TenantId()},
                     {"account_id", identification.Player().AccountId()}};
    return request;
}

PlatformRequest CloudSaveClient::FetchPublicRequest(const std::string& documentId,
                                                    const std::vector<std::string>& accountIds) const {
    const Json body{{"tenant_id", identification.Game().TenantId()},
                    {"account_id", identification.Player().AccountId()},
                    {"public_account_ids", accountIds}};
    return {HTTPMethod::Post, Url("get-public-documents", documentId), ToJson(body)};
}

PlatformRequest CloudSaveClient::PublishRequest(const std::string& kind, const std::string& documentId,
                                                Json document) const {
    const Json body{{"tenant_id", identification.Game().TenantId()},
                    {"account_id", identification.Player().AccountId()},
                    {"device_id", identification.DeviceId()},
                    {"document", std::move(document)}};
    return {HTTPMethod::Post, Url(kind, documentId), ToJson(body)};
}

}  // namespace Vuderaz::Platform::CloudSave
