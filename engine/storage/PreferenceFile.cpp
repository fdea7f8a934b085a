#include "engine/storage/PreferenceFile.h"

#include <sqlite3.h>

#include <limits>
#include <stdexcept>

#include "engine/core/Journal.h"
#include "engine/storage/Files.h"

namespace Engine {

namespace fs = std::filesystem;

namespace {

// What was written last lies in a log beside the file, and SQLite reads that only where it can write as well.
PreferenceTable ReadCopyOf(const fs::path& path) {
    try {
        const Files elsewhere;
        const fs::path copy = elsewhere.PathOf(path.filename().string());
        for (const char* part : {"", "-wal"}) {
            if (!fs::exists(fs::path(path) += part)) continue;
            fs::copy_file(fs::path(path) += part, fs::path(copy) += part);
            fs::permissions(fs::path(copy) += part, fs::perms::owner_write, fs::perm_options::add);
        }
        return PreferenceFile(copy).Read();
    } catch (const std::exception& fault) {
        LogError("What is stored can't be read: " + std::string(fault.what()));
        return {};
    }
}

}  // namespace

class PreferenceFile::Fault : public std::runtime_error {
public:
    Fault(int code, const char* message) : std::runtime_error(message), code(code & 0xff) {}

    bool IsDamage() const { return code == SQLITE_CORRUPT || code == SQLITE_NOTADB; }
    bool IsInUse() const { return code == SQLITE_BUSY; }

private:
    int code;
};

void PreferenceFile::Closer::operator()(sqlite3* database) const { sqlite3_close(database); }
void PreferenceFile::Closer::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

PreferenceFile::PreferenceFile(fs::path path) : path(std::move(path)) {}
PreferenceFile::~PreferenceFile() = default;

void PreferenceFile::Check(int code) const {
    if (code != SQLITE_OK) throw Fault(code, sqlite3_errmsg(database.get()));
}

void PreferenceFile::Run(const char* sql) const {
    Check(sqlite3_exec(database.get(), sql, nullptr, nullptr, nullptr));
}

PreferenceFile::Statement PreferenceFile::Prepare(const char* sql) const {
    sqlite3_stmt* statement = nullptr;
    Check(sqlite3_prepare_v3(database.get(), sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr));
    return Statement(statement);
}

bool PreferenceFile::Step(const Statement& statement) const {
    const int code = sqlite3_step(statement.get());
    if (code != SQLITE_ROW && code != SQLITE_DONE) Check(code);
    return code == SQLITE_ROW;
}

void PreferenceFile::Open() {
    std::error_code ignored;
    fs::create_directories(path.parent_path(), ignored);
    sqlite3* opened = nullptr;
    const int code = sqlite3_open(path.c_str(), &opened);
    database.reset(opened);
    if (code != SQLITE_OK) {
        const Fault fault(code, sqlite3_errmsg(opened));
        database.reset();
        throw fault;
    }
    // A game that is just closing needs a moment to let go of its file.
    sqlite3_busy_timeout(database.get(), 500);
    Run("PRAGMA locking_mode = EXCLUSIVE");
    // Reading alone locks no new file, and two games that start together would both play with it.
    Run("BEGIN EXCLUSIVE; COMMIT");
}

PreferenceTable PreferenceFile::Read() {
    try {
        Open();
        return ReadEntries();
    } catch (const Fault& fault) {
        if (fault.IsInUse()) throw std::runtime_error("Another game is playing with " + path.string());
        if (fault.IsDamage()) {
            PutAside();
            return {};
        }
        database.reset();
        // On a full disk there may be no room for as much as a folder or an empty store, and later there is.
        std::error_code unknown;
        if (fs::status(path, unknown).type() == fs::file_type::not_found || fs::file_size(path, unknown) == 0)
            return {};
        LogError("Nothing will be stored: " + std::string(fault.what()));
        PreferenceTable table = ReadCopyOf(path);
        // Whatever couldn't be read must not be overwritten with a new player's values.
        path.clear();
        return table;
    }
}

PreferenceTable PreferenceFile::ReadEntries() const {
    if (!Step(Prepare("SELECT 1 FROM sqlite_schema WHERE name = 'entries'"))) return {};
    const Statement check = Prepare("PRAGMA quick_check(1)");
    if (!Step(check) || sqlite3_column_bytes(check.get(), 0) != 2) throw Fault(SQLITE_CORRUPT, "not ok");

    PreferenceTable table;
    const Statement rows = Prepare("SELECT key, value FROM entries");
    const auto text = [&](int column) {
        const auto* letters = reinterpret_cast<const char*>(sqlite3_column_text(rows.get(), column));
        return std::string(letters, static_cast<std::size_t>(sqlite3_column_bytes(rows.get(), column)));
    };
    while (Step(rows)) {
        Preference& value = table[text(0)];
        switch (sqlite3_column_type(rows.get(), 1)) {
            case SQLITE_INTEGER: value = sqlite3_column_int(rows.get(), 1); break;
            case SQLITE_FLOAT: value = static_cast<float>(sqlite3_column_double(rows.get(), 1)); break;
            // The one float that SQLite has no place for.
            case SQLITE_NULL: value = std::numeric_limits<float>::quiet_NaN(); break;
            default: value = text(1);
        }
    }
    return table;
}

void PreferenceFile::PutAside() {
    put.reset();
    remove.reset();
    database.reset();
    isFresh = true;
    fs::path aside;
    for (int number = 1; aside.empty() || fs::exists(aside); ++number) {
        aside = path;
        aside += ".damaged-" + std::to_string(number);
    }
    LogError("What is stored is damaged. It was put aside as " + aside.string());
    std::error_code ignored;
    for (const char* part : {"", "-wal", "-journal"}) {
        fs::rename(fs::path(path) += part, fs::path(aside) += part, ignored);
    }
}

void PreferenceFile::PrepareToWrite() {
    if (put) return;
    if (!database) Open();
    // With its log a transaction costs no wait for the disk, and still stands when the game is killed.
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = NORMAL");
    Run("CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value) WITHOUT ROWID");
    remove = Prepare("DELETE FROM entries WHERE key = ?");
    put = Prepare("INSERT OR REPLACE INTO entries VALUES (?, ?)");
}

bool PreferenceFile::Write(const PreferenceTable& table, const PreferenceKeys& keys) {
    if (path.empty()) return true;
    try {
        PrepareToWrite();
        if (isFresh) {
            PreferenceKeys all;
            for (const auto& [key, value] : table) all.insert(key);
            WriteEntries(table, all);
        } else {
            WriteEntries(table, keys);
        }
        isFresh = failing = false;
        return true;
    } catch (const Fault& fault) {
        if (!failing) LogError("Nothing can be stored for now: " + std::string(fault.what()));
        failing = true;
        if (fault.IsDamage()) PutAside();
        return false;
    }
}

void PreferenceFile::WriteEntries(const PreferenceTable& table, const PreferenceKeys& keys) {
    struct Transaction {
        sqlite3* database;
        ~Transaction() {
            if (!sqlite3_get_autocommit(database))
                sqlite3_exec(database, "ROLLBACK", nullptr, nullptr, nullptr);
        }
    };
    Run("BEGIN IMMEDIATE");
    const Transaction transaction{database.get()};
    for (const std::string& key : keys) {
        const auto entry = table.find(key);
        sqlite3_stmt* statement = (entry == table.end() ? remove : put).get();
        const auto bind = [&](int place, const std::string& text) {
            Check(sqlite3_bind_text(statement, place, text.data(), static_cast<int>(text.size()),
                                    SQLITE_STATIC));
        };
        sqlite3_reset(statement);
        bind(1, key);
        if (entry != table.end()) {
            const Preference& value = entry->second;
            if (const auto* whole = std::get_if<std::int32_t>(&value)) {
                Check(sqlite3_bind_int(statement, 2, *whole));
            } else if (const auto* number = std::get_if<float>(&value)) {
                Check(sqlite3_bind_double(statement, 2, *number));
            } else {
                bind(2, std::get<std::string>(value));
            }
        }
        Step(entry == table.end() ? remove : put);
    }
    sqlite3_reset(put.get());
    sqlite3_reset(remove.get());
    Run("COMMIT");
}

}  // namespace Engine
