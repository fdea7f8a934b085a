#include "backend/Letters.h"

#include "backend/Bounds.h"

namespace Backend {

bool IsTakenAlready(const Call& letter) {
    const std::string name = letter.Header("idempotency-key");
    if (!Bounds::IsName(name)) return false;
    Database& database = letter.database;
    if (!database.Run("SELECT number FROM taken_letters WHERE name = ?", {name}).empty()) return true;
    database.Run("INSERT INTO taken_letters (name) VALUES (?)", {name});
    // Whoever hasn't come back since has other worries.
    constexpr int remembered = 100'000;
    database.Run("DELETE FROM taken_letters WHERE number <= last_insert_rowid() - ?", {remembered});
    return false;
}

}  // namespace Backend
