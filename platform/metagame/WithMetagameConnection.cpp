#include "engine/core/EnumNames.h"
#include "engine/core/Text.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/telemetry/PlatformTelemetry.h"
#include "platform/metagame/MetagameConnection.h"
#include "platform/metagame/SecureLine.h"

namespace Vuderaz::Platform {
namespace {

using Account::PlatformAccountManager;
using Brannock::Handshake;

Engine::Task<std::optional<PlatformAccountError>> SignIn(PlatformAccountManager& accounts) {
    const Engine::Completion<std::optional<PlatformAccountError>> told;
    accounts.CreateOrAuthenticate(
        [told](const PlatformAuthenticationResult& result) { told.TrySet(result.error); });
    return told.Task();
}

Handshake Describe(const VuderazPlatform& platform, const std::string& stack) {
    const PlatformIdentity& game = *platform.Identity();
    const auto& device = platform.Get<IPlatformDeviceInfo>();
    return {.stack = stack,
            .platform = Engine::ToLower(Engine::NameOf(device.System().platform)),
            .buildNumber = game.gameBuildNumber,
            .version = game.gameVersion,
            .fiu = platform.Get<PlatformIdentification>().DeviceId(),
            .bundleId = game.bundleId,
            .deviceType = device.Model(),
            .language = device.Region().languageCode,
            .osVersion = device.System().version,
            .region = device.Region().countryCode,
            .tenantID = game.TenantId(),
            .accountID = game.accountId,
            .securityToken = game.securityToken};
}

// Signs the player in first, where that hasn't been done.
Engine::Task<Engine::Result<Handshake>> Introduce(const VuderazPlatform& platform, std::string stack) {
    const std::optional<PlatformAccountError> error = co_await SignIn(platform.Get<PlatformAccountManager>());
    if (error) co_return Engine::MakeError(error->message);
    co_return Describe(platform, stack);
}

}  // namespace

VuderazPlatformBuilder& VuderazPlatformBuilder::WithMetagameConnection(MetagameConnectionOptions options) {
    return With(ServicePlace::MetagameConnection, [options = std::move(options)](VuderazPlatform& platform) {
        auto& connection = platform.Add<MetagameConnection>(
            [](const Brannock::Address& server, Brannock::Line::Listener listener) {
                return std::make_unique<Brannock::SecureLine>(server, std::move(listener));
            },
            options, *platform.Identity(),
            [&platform, stack = options.stack] { return Introduce(platform, stack); },
            platform.Get<PlatformTelemetry>().Metrics(), platform.Get<PlatformLogger>());
        connection.OnFailedToConnect.Subscribe(
            [&accounts = platform.Get<PlatformAccountManager>()](const Engine::Exception& reason) {
                const auto* refusal = Engine::ErrorAs<MetagameConnectionError>(reason);
                if (refusal && refusal->Code() == "error: unauthorized") accounts.Doubt();
            });
        platform.Report(PlatformService::MetagameConnection);
    });
}

}  // namespace Vuderaz::Platform
