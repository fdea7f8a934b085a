/*
 * Builds the parts that know who plays and connects them inside the platform. AddIdentification
 * has to run before AddAccounts, which fetches the player and the identification that it adds. The
 * outcome of signing in travels from the account manager's events to the platform's
 * authenticationResult.
 */
#include "platform/accounts/AddAccounts.h"

#include "engine/storage/Files.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/accounts/providers/Facebook.h"
#include "platform/accounts/providers/LoginController.h"
#include "platform/core/device/IPlatformDeviceInfo.h"
#include "platform/core/device/TrackingTransparency.h"
#include "platform/core/events/PlatformApplicationEvents.h"
#include "platform/core/telemetry/PlatformTelemetry.h"

namespace Vuderaz::Platform {
namespace {

using Account::PlatformAccountManager;

// The key lies outside of the platform's folder, which players copy and send around.
SecretKeeper KeeperOfSecrets() { return SecretKeeper(Engine::Files::Current().PathOf("device.key")); }

// The player and the account manager each get an object of their own, but over the same path and
// key file, so both work on one stored account.
Account::AccountFile AccountFileOf(const VuderazPlatform& platform) {
    return {platform.File("platform_account_manager.json"), KeeperOfSecrets()};
}

}  // namespace

void AddIdentification(VuderazPlatform& platform, const std::string& legacyVireoAppId) {
    const auto& logger = platform.Get<PlatformLogger>();
    // Added before the identification, which is built with a reference to it.
    auto& player = platform.Add<PlatformPlayer>(
        *platform.Identity(), platform.Options().playerAccountId,
        PlayerFile(platform.File("player_data.json"), KeeperOfSecrets()), AccountFileOf(platform), logger);
    platform.Add<PlatformIdentification>(*platform.Identity(), player, platform.Get<TrackingTransparency>(),
                                         platform.File("platform_identification.json"), legacyVireoAppId,
                                         logger);
}

void AddAccounts(VuderazPlatform& platform) {
    auto& identification = platform.Get<PlatformIdentification>();
    auto& accounts = platform.Add<PlatformAccountManager>(
        platform.Get<IPlatformNetworking>(), identification, platform.Get<PlatformPlayer>(),
        platform.Get<IPlatformDeviceInfo>(), platform.Get<PlatformTelemetry>().Metrics(),
        AccountFileOf(platform), platform.Get<PlatformLogger>());
    auto& facebook =
        platform.Add<Facebook>(platform.Get<PlatformApplicationEvents>(),
                               platform.Get<TrackingTransparency>(), platform.Get<PlatformLogger>());
    facebook.Init();
    platform.Add<Account::LoginController>(platform);
    // The handlers refer to objects that the platform holds, not to locals of this function, so
    // they work after it returns. An account that arrives is passed on to the identification.
    accounts.OnPlayerAccountDataReceived.Subscribe(
        [&](const Account::PlayerAccount& account) { identification.UpdatePlayer(account); });
    // An empty result stands for success; a failure carries its error.
    accounts.OnAuthenticated.Subscribe([&] { platform.authenticationResult({}); });
    accounts.OnFailedToAuthenticate.Subscribe(
        [&](const PlatformAccountError& error) { platform.authenticationResult({error}); });
    // Comes after the subscriptions, since an outcome announced before them would reach none of
    // these handlers. When authentication is skipped, nothing here starts it.
    if (!platform.Options().shouldSkipAuthentication) accounts.CreateOrAuthenticate();
}

}  // namespace Vuderaz::Platform
