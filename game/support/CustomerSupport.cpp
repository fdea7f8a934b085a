/*
 * Chooses one help provider by the kind of device, keeps it behind a single pointer, and sends
 * reports to a service of their own. The pointer starts with the null provider, so calls made
 * before Initialize still have an object to reach. Windows hands fresh metadata to the provider
 * before giving it out. Reports go past the provider and need only the configuration with its key.
 */
#include "game/support/CustomerSupport.h"

#include <nlohmann/json.hpp>
#include <utility>

#include "engine/core/Crypto.h"
#include "game/support/TicketMetadata.h"
#include "game/support/ZendeskSupportProvider.h"
#include "platform/core/VuderazPlatform.h"
#include "platform/core/device/IPlatformDeviceInfo.h"

namespace Rivoze::Support {

using namespace Vuderaz::Platform;

constexpr const char* unknownVersion = "0.0.0";

CustomerSupport::CustomerSupport(VuderazPlatform& platform, SupportConfiguration given)
    : platform(platform),
      configuration(std::move(given)),
      logger(platform.Get<Analytics::IAnalytics>()) {
    // Faults are only logged: construction goes on with the configuration as given.
    for (const std::string& fault : configuration.Faults()) logger.Warn(fault);
}

void CustomerSupport::Initialize(SupportBinding binding) {
    // The new provider is made first, then the assignment destroys the former one, and only then
    // does the new one start.
    provider = MakeProvider(binding);
    provider->Initialize();
}

std::unique_ptr<ICustomerSupportProvider> CustomerSupport::MakeProvider(SupportBinding binding) {
    if (binding == SupportBinding::Null) return std::make_unique<NullSupportProvider>();
    if (binding == SupportBinding::NonSupportedPlatform) {
        logger.Info("Customer support module initialized via url only (non supported platform)");
        return std::make_unique<UrlSupportProvider>();
    }
    // Only the kinds that get the full provider come this far. For the others osVersion keeps the
    // value it had, which is empty at first.
    osVersion = binding == SupportBinding::Android ? platform.Get<IPlatformDeviceInfo>().System().version
                                                   : unknownVersion;
    logger.Info("Customer support module initialized successfully");
    auto made =
        std::make_unique<ZendeskSupportProvider>(logger, configuration, platform.Get<IPlatformNetworking>());
    if (binding == SupportBinding::Android) made->BindInputAdapter(escapeKeyPressed);
    return made;
}

FieldValues CustomerSupport::GetMetadata() const {
    FieldValues metadata = DescribePlayerAndDevice(platform, osVersion);
    // The description just made wins, and the provider's own fields only fill gaps. Windows hands
    // the result back to the provider, so in the other order values from an earlier call could
    // hide the current ones.
    for (const auto& [field, value] : provider->GetMetadata()) {
        if (!metadata.Contains(field)) metadata.Set(field, value);
    }
    return metadata;
}

ICustomerSupportProvider& CustomerSupport::Windows() {
    provider->SetMetadata(GetMetadata());
    return *provider;
}

// --- Reports

namespace {

constexpr SupportStep reportRequest{"Request to submit report", "SUBMIT_REPORT_REQUEST"},
    reportSuccess{"Report submission successful", "SUBMIT_REPORT_SUCCESS"},
    reportFailed{"Report submission failed", "SUBMIT_REPORT_FAILED"};

// The key serves as the user name of Basic authentication, with an empty password. For the key
// "abc", "abc:" is encoded, which gives "YWJjOg==".
ServiceRequest Written(const Report& report, const std::string& key) {
    using std::chrono::seconds;
    return {.route = "POST /api/reports/*",
            .ids = {report.Type()},
            .body = Engine::WriteJson(report.Model()),
            .headers = {{"Authorization", "Basic " + Engine::ToBase64(key + ':')}},
            .options = {{.requestTimeout = seconds(10), .exponentialBackoffMaxAttempts = 1}}};
}

// All parameters come by value because the coroutine can outlive the call that started it. The
// request is fully written before that, so the caller of SubmitReport need not keep the report
// until the answer is there.
Engine::Task<Engine::Result<>> Submit(SupportLogger logger, ServiceClient service, ServiceRequest request,
                                      TextMap parameters) {
    logger.Tell(reportRequest, parameters);
    const Engine::Result<> result = co_await service.Ask(std::move(request));
    if (result) {
        logger.Tell(reportSuccess, parameters);
    } else {
        const std::string error = Engine::Describe(result.error());
        logger.Warn("Failed to submit web request: " + error);
        parameters.Set("error", error);
        logger.Tell(reportFailed, parameters);
    }
    co_return result;
}

}  // namespace

Engine::Task<Engine::Result<>> CustomerSupport::SubmitReport(const Report& report) const {
    return Submit(
        logger, ServiceClient(platform.Get<IPlatformNetworking>(), configuration.Url(), JudgeByKindOfStatus),
        Written(report, configuration.reportsApiKey), {{"id", report.id}, {"type", report.Type()}});
}

}  // namespace Rivoze::Support
