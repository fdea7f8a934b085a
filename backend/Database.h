#pragma once

#include <concepts>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace Backend {

// What a statement is given for a "?".
class Value {
public:
    Value(std::string_view text) : content(text) {}
    Value(const std::string& text) : content(text) {}
    Value(const char* text) : content(text) {}
    Value(std::integral auto number) : content(static_cast<std::int64_t>(number)) {}

private:
    friend class Database;
    std::variant<std::string_view, std::int64_t> content;
};

// Columns are texts, and numbers where one asks for them.
struct Row : std::vector<std::string> {
    // 0 for what is no number.
    std::int64_t Number(std::size_t column) const;
};

// What the backend remembers. Each statement is there for good when it returns, even if the machine's power
// isn't; those of a transaction are when it is committed.
class Database {
public:
    // A damaged file is put aside, and a new one begun.
    explicit Database(const std::filesystem::path& path);
    ~Database();

    //     for (const Row& row : database.Run("SELECT id FROM accounts WHERE tenant = ?", {tenant})) ...
    //
    // Each statement is kept ready for the next time, so that whatever changes belongs into a "?".
    std::vector<Row> Run(std::string_view sql, std::initializer_list<Value> values = {}) {
        return Run(sql, std::span(values.begin(), values.size()));
    }
    std::vector<Row> Run(std::string_view sql, std::span<const Value> values);

    // Is shown each statement before it runs for the first time, and may throw.
    std::function<void(const std::string& sql)> examine;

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

// Makes one of several statements: all of them hold once it is committed, and none when it goes without.
class Transaction {
public:
    explicit Transaction(Database& database);
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;

    void Commit();

private:
    Database& database;
    bool isOpen = true;
};

}  // namespace Backend
