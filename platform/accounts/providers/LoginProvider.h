#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/async/Task.h"
#include "engine/core/Tokens.h"
#include "platform/core/FilePersistency.h"
#include "platform/core/Results.h"

namespace Vuderaz::Platform::Account {

// Who has signed in, and what proves it.
struct PlayerInfoFromProvider {
    std::string id, token;

    static auto Fields() {
        using Own = PlayerInfoFromProvider;
        return Engine::Members<Engine::As("Id", &Own::id), Engine::As("Token", &Own::token)>();
    }
};

// A way to sign in with something that the player has elsewhere. Whoever is signed in there stays so from run
// to run.
class LoginProvider {
public:
    using Answer = Result<PlayerInfoFromProvider>;
    // Shows the provider's own sign-in, and ends when the player has decided.
    using SignIn = std::function<Engine::Task<Answer>()>;

    LoginProvider(FilePersistency file, SignIn signIn)
        : file(std::move(file)),
          signIn(std::move(signIn)),
          player(this->file.Read<PlayerInfoFromProvider>()) {}

    // At once for who is signed in already.
    Engine::Task<Answer> Login();
    void Logout();

    // None while nobody is signed in.
    const std::optional<PlayerInfoFromProvider>& Player() const { return player; }

    // Whether the player is still being asked.
    bool IsWaitingLoginResponse() const { return signIns.AnyOut(); }

    // Whether the player's account can be found by it.
    bool isAssociated = false;

private:
    FilePersistency file;
    SignIn signIn;
    std::optional<PlayerInfoFromProvider> player;
    Engine::Tokens signIns;
};

}  // namespace Vuderaz::Platform::Account
