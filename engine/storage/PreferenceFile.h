#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <variant>

struct sqlite3;
struct sqlite3_stmt;

namespace Engine {

// Lets a table of texts be asked with any kind of text.
struct TextHash : std::hash<std::string_view> {
    using is_transparent = void;
};

using Preference = std::variant<std::int32_t, float, std::string>;
using PreferenceTable = std::unordered_map<std::string, Preference, TextHash, std::equal_to<>>;
using PreferenceKeys = std::unordered_set<std::string, TextHash, std::equal_to<>>;

// The preference store on the disk: one table, changed in whole transactions. Faults of the disk never stop
// the game: they are logged, once for as long as they last, and what couldn't be written is kept for the next
// time.
class PreferenceFile {
public:
    explicit PreferenceFile(std::filesystem::path path);
    ~PreferenceFile();

    // All entries. A damaged file is put aside, and a fresh one begun. Throws std::runtime_error while
    // another game plays with the same file, since one of the two would lose what it wrote.
    PreferenceTable Read();

    // Brings these keys to what the table says, all or none. True when it's done.
    bool Write(const PreferenceTable& table, const PreferenceKeys& keys);

private:
    struct Closer {
        void operator()(sqlite3* database) const;
        void operator()(sqlite3_stmt* statement) const;
    };
    using Statement = std::unique_ptr<sqlite3_stmt, Closer>;
    class Fault;

    void Open();
    void PrepareToWrite();
    void PutAside();
    PreferenceTable ReadEntries() const;
    void WriteEntries(const PreferenceTable& table, const PreferenceKeys& keys);

    void Check(int code) const;
    void Run(const char* sql) const;
    Statement Prepare(const char* sql) const;
    // Whether there is a row.
    bool Step(const Statement& statement) const;

    std::filesystem::path path;
    std::unique_ptr<sqlite3, Closer> database;
    Statement put, remove;
    bool failing = false;
    // It then takes all that the game remembers, not only what changed last.
    bool isFresh = false;
};

}  // namespace Engine
