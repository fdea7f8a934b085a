#include "backend/Players.h"

#include "engine/core/Crypto.h"

namespace Backend {

bool IsTokenOf(const Player& player, const std::string& token, Database& database) {
    return !database
                .Run(
                    "SELECT 1 FROM accounts WHERE tenant = ? AND id = ? AND (token = ? OR EXISTS (SELECT 1 "
                    "FROM tokens WHERE tenant = accounts.tenant AND id = accounts.id AND token = ?))",
                    {player.tenant, player.id, DigestOf(token), DigestOf(token)})
                .empty();
}

std::string DigestOf(const std::string& token) { return Engine::ToHex(Engine::Sha256(token)); }

}  // namespace Backend
