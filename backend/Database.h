#pragma once

#include <filesystem>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace Backend {

// Texts, as all columns are read.
using Row = std::vector<std::string>;

// What the backend remembers. Each statement is there for good when it returns, even if the machine's power
// isn't.
class Database {
public:
    // A damaged file is put aside, and a new one begun.
    explicit Database(const std::filesystem::path& path);
    ~Database();

    //     for (const Row& row : database.Run("SELECT id FROM accounts WHERE tenant = ?", {tenant})) ...
    std::vector<Row> Run(std::string_view sql, std::initializer_list<std::string_view> values = {});

private:
    struct Closer {
        void operator()(sqlite3* database) const;
        void operator()(sqlite3_stmt* statement) const;
    };

    bool Open(const std::filesystem::path& path);
    sqlite3_stmt* Prepare(std::string_view sql);
    void Check(int code) const;

    std::unique_ptr<sqlite3, Closer> database;
    std::unordered_map<std::string, std::unique_ptr<sqlite3_stmt, Closer>> statements;
};

}  // namespace Backend
