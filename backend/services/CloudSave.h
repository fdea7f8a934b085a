#pragma once

#include "backend/services/Authentication.h"

namespace Backend {

// Keeps documents for players, whatever is in them: some for their own eyes, some for all who know them.
class CloudSave : public Service {
public:
    CloudSave(Database& database, const Authentication& players);

private:
    Answer Fetch(const Request& request);
    Answer FetchPublic(const Request& request);
    Answer Publish(const Request& request);

    Database& database;
    const Authentication& players;
};

}  // namespace Backend
