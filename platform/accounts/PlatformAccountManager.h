#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/core/Event.h"
#include "platform/accounts/AccountFile.h"
#include "platform/core/VuderazPlatform.h"
#include "platform/core/logging/PlatformLogger.h"
#include "platform/core/networking/IPlatformNetworking.h"

namespace Vuderaz::Platform {

class Counter;
class IPlatformDeviceInfo;
class PlatformIdentification;
class PlatformMetrics;
class PlatformPlayer;

namespace Account {

enum class AuthenticationStatus { Unauthenticated, Authenticating, Authenticated };

// Gives the player of this device an account at the authentication service, and signs them in with it from
// then on. Whatever ends the game on the way there, the account is still the player's at the next start.
class PlatformAccountManager {
public:
    PlatformAccountManager(IPlatformNetworking& networking, PlatformIdentification& identification,
                           PlatformPlayer& player, const IPlatformDeviceInfo& device,
                           PlatformMetrics& metrics, AccountFile file, PlatformLogger logger);

    AuthenticationStatus Status() const { return status; }
    // None until the player was signed in.
    const std::optional<PlayerAccount>& Account() const { return account; }

    // Calls back when the player is signed in, or can't be: inside this call when they are already.
    using Callback = std::function<void(const PlatformAuthenticationResult&)>;
    void CreateOrAuthenticate(Callback callback = {});
    // The service has lost the player's account, as one does whose older memory was put back, and makes it
    // once more.
    void CreateAgain();
    // Somebody doesn't take the player's token any more: whoever asks next has them signed in anew.
    void Doubt();
    // Plays with another account of the player's from now on. Whoever waits to be signed in is so with this
    // one: what is still answered about the one before counts for nothing.
    void TakeOver(PlayerAccount found);
    // Ends once the player is signed in, which may be at once or never. For services that have to know who
    // asks.
    Engine::Task<> SignedIn() const { return whenSignedIn.Task(); }

    // In this order, before and after those who called are told.
    Engine::Event<const PlayerAccount&> OnPlayerAccountDataReceived;
    Engine::Event<> OnAuthenticated;
    Engine::Event<const PlatformAccountError&> OnFailedToAuthenticate;

private:
    std::optional<PlayerAccount> FindAccount() const;
    PlayerAccountData BuildAccountData() const;
    void Create(const std::string& knownToken = {});
    void Authenticate(PlayerAccount known);
    void Keep(PlayerAccount signedIn);
    void Succeed(PlayerAccount signedIn, Counter& counter);
    void Fail(PlatformAccountError error, Counter& counter);
    void Tell(const PlatformAuthenticationResult& result);

    IPlatformNetworking& networking;
    PlatformIdentification& identification;
    PlatformPlayer& player;
    const IPlatformDeviceInfo& device;
    AccountFile file;
    PlatformLogger logger;
    Counter &accountsCreated, &accountCreationFailures, &accountsAuthenticated,
        &accountAuthenticationFailures;

    AuthenticationStatus status = AuthenticationStatus::Unauthenticated;
    int questions = 0;  // of which only the last one's answer counts
    std::optional<PlayerAccount> account;
    std::vector<Callback> waiting;
    Engine::Completion<> whenSignedIn;
};

}  // namespace Account
}  // namespace Vuderaz::Platform
