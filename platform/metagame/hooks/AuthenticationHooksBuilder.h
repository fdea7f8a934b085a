#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <type_traits>

#include "platform/metagame/hooks/HookPool.h"

namespace Vuderaz::Platform {

// Who signs in at a game server, as hooks are told.
struct Player {
    std::string id, securityToken;

    // For people to read.
    std::string ShortId() const {
        constexpr std::size_t length = 8;
        if (id.size() < length) throw std::invalid_argument("This is no player's id: " + id);
        return id.substr(0, length);
    }

    static auto Fields() { return Engine::Members<&Player::id, &Player::securityToken>(); }
};

// What hooks add to the requests by which accounts are made and signed in, and take from the answers.
// Requests are made with few arguments at hand; hooks of answers also get the server's time, and what the
// answer brings.
class AuthenticationHooksBuilder {
public:
    // Hooks that are added later take part as well.
    struct Pools {
        std::shared_ptr<HookPool> requestCreate, requestAuthenticate, responseCreate, responseAuthenticate;
    };

    explicit AuthenticationHooksBuilder(HookSerializer::Kind kind)
        : pools{std::make_shared<HookPool>(kind), std::make_shared<HookPool>(kind),
                std::make_shared<HookPool>(kind), std::make_shared<HookPool>(kind)} {}

    template <class Function>
    AuthenticationHooksBuilder& AddRequestCreateHook(Function hook) {
        static_assert(std::is_invocable_v<Function>, "This hook only accepts methods without arguments");
        return AddTo(pools.requestCreate, std::move(hook));
    }
    template <class Function>
    AuthenticationHooksBuilder& AddRequestAuthenticateHook(Function hook) {
        static_assert(std::is_invocable_v<Function, const Player&>,
                      "This hook only accepts a single, predefined argument");
        return AddTo(pools.requestAuthenticate, std::move(hook));
    }
    template <class Function>
    AuthenticationHooksBuilder& AddResponseCreateHook(Function hook) {
        return AddTo(pools.responseCreate, std::move(hook));
    }
    template <class Function>
    AuthenticationHooksBuilder& AddResponseAuthenticateHook(Function hook) {
        return AddTo(pools.responseAuthenticate, std::move(hook));
    }

    const Pools& Build() const { return pools; }

private:
    template <class Function>
    AuthenticationHooksBuilder& AddTo(const std::shared_ptr<HookPool>& pool, Function hook) {
        pool->AddHook(std::move(hook));
        return *this;
    }

    Pools pools;
};

}  // namespace Vuderaz::Platform
