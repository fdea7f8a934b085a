#pragma once

#include "backend/Database.h"
#include "backend/Service.h"

namespace Backend {

// Knows the players by their accounts. Of an account's secret token it keeps only a digest: whoever reads the
// database can't play as somebody else.
class Authentication : public Service {
public:
    explicit Authentication(Database& database);

    // Whether a request to any service comes from the player that it names. Services for players ask this
    // first.
    bool ComesFrom(const Request& request, const std::string& tenantId, const std::string& accountId) const;

private:
    Answer Create(const Request& request);
    Answer SignIn(const Request& request);

    Database& database;
};

}  // namespace Backend
