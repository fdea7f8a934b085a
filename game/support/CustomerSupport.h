#pragma once

#include <memory>
#include <string>

#include "game/support/SupportConfiguration.h"
#include "game/support/SupportLogger.h"
#include "game/support/SupportProvider.h"
#include "game/support/SupportReport.h"
#include "platform/core/networking/ServiceClient.h"

namespace Vuderaz::Platform {
class VuderazPlatform;
}

namespace Rivoze::Support {

// The kinds of devices, by how players get help there.
enum class SupportBinding { Android, Editor, NonSupportedPlatform, Null };

// All that players can get help with. It goes with the platform, where it is found:
//
//     platform.Get<CustomerSupport>().Windows().ShowHelpCenter();
class CustomerSupport {
public:
    CustomerSupport(Vuderaz::Platform::VuderazPlatform& platform, SupportConfiguration configuration);

    // Another one takes the place of the help there was.
    void Initialize(SupportBinding binding = SupportBinding::Android);
    // There is no help any more.
    void Dispose() { provider = std::make_unique<NullSupportProvider>(); }
    bool IsInitialized() const { return provider->IsInitialized(); }
    void SetMetadata(const FieldValues& metadata) { provider->SetMetadata(metadata); }
    // What opens them. Tickets will tell how the player and the device are now.
    ICustomerSupportProvider& Windows();
    FieldValues GetMetadata() const;

    // For a game that hears of the back key itself: it leads back in the windows.
    Engine::Event<> escapeKeyPressed;

    void SetReportsKey(const std::string& key) { configuration.reportsApiKey = key; }
    Engine::Task<Engine::Result<>> SubmitReport(const Report& report) const;

private:
    std::unique_ptr<ICustomerSupportProvider> MakeProvider(SupportBinding binding);

    Vuderaz::Platform::VuderazPlatform& platform;
    SupportConfiguration configuration;
    SupportLogger logger;
    std::string osVersion;
    std::unique_ptr<ICustomerSupportProvider> provider = std::make_unique<NullSupportProvider>();
};

}  // namespace Rivoze::Support
