#pragma once

#include <optional>
#include <string>

#include "engine/core/DateTime.h"
#include "engine/data/Members.h"

namespace Vuderaz::Platform::Account {

// What the authentication service is told of the device and the game with each sign-in.
struct PlayerAccountData {
    std::string fiu;  // the device's identifier
    std::string bundleId, platform, buildNumber, deviceType, clientVersion, language, osVersion, region;

    static auto Fields() {
        using Data = PlayerAccountData;
        return Engine::Members<&Data::fiu, &Data::bundleId, &Data::platform, &Data::buildNumber,
                               &Data::deviceType, &Data::clientVersion, &Data::language, &Data::osVersion,
                               &Data::region>();
    }
    friend bool operator==(const PlayerAccountData&, const PlayerAccountData&) = default;
};

// A player's account, as the authentication service tells it and the device remembers it.
struct PlayerAccount {
    std::string tenantId;
    std::string id;
    // Whoever knows it is this player.
    std::string securityToken;
    Engine::DateTime bannedUntil;
    std::optional<std::string> banReason;
    Engine::DateTime lastLogin, createdAt, updatedAt;
    PlayerAccountData accountData;

    static auto Fields() {
        using Own = PlayerAccount;
        return Engine::Members<&Own::tenantId, &Own::id, &Own::securityToken, &Own::bannedUntil,
                               &Own::banReason, &Own::lastLogin, &Own::createdAt, &Own::updatedAt,
                               &Own::accountData>();
    }
    friend bool operator==(const PlayerAccount&, const PlayerAccount&) = default;
};

struct CreateRequest {
    std::string tenantId, id;
    PlayerAccountData accountData;
    // The answer may get lost, and the game with it. Who says this once more may then have the account.
    std::string deviceProof;

    static auto Fields() {
        using Own = CreateRequest;
        return Engine::Members<&Own::tenantId, &Own::id, &Own::accountData, &Own::deviceProof>();
    }
};

// By a device that has an account of which the service knows nothing any more. It keeps its token.
struct CreateAgainRequest : CreateRequest {
    std::string securityToken;

    static auto Fields() {
        return CreateRequest::Fields() + Engine::Members<&CreateAgainRequest::securityToken>();
    }
};

struct CreateResponse {
    PlayerAccount account;

    static auto Fields() { return Engine::Members<&CreateResponse::account>(); }
};

struct AuthenticateRequest {
    std::string tenantId, accountId, securityToken;
    PlayerAccountData accountData;

    static auto Fields() {
        using Own = AuthenticateRequest;
        return Engine::Members<&Own::tenantId, &Own::accountId, &Own::securityToken, &Own::accountData>();
    }
};

}  // namespace Vuderaz::Platform::Account
