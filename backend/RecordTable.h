#pragma once

#include <google/protobuf/message.h>

#include <algorithm>
#include <concepts>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "backend/Database.h"
#include "engine/core/DateTime.h"
#include "engine/data/Members.h"
#include "protocol/Messages.h"

namespace Backend {

// Keeps records as the rows of a table: a column for each member that the record lists, under its name. Where
// a record has learned something new since the table was made, older rows hold what a fresh record does, and
// so do those that an older version saves when players go back to it. A member may be a message.
template <class Record>
class RecordTable {
public:
    // The key is made of members: "tenant, id".
    RecordTable(Database& database, const std::string& name, const std::string& key)
        : database(database),
          select("SELECT " + Columns() + " FROM " + name + ' '),
          save("INSERT OR REPLACE INTO " + name + " (" + Columns() + ") VALUES (" + Places() + ')'),
          remove("DELETE FROM " + name + ' ') {
        database.Run("CREATE TABLE IF NOT EXISTS " + name + " (" + Columns() + ", PRIMARY KEY (" + key +
                     ")) WITHOUT ROWID");
        const std::vector<Row> known = database.Run("SELECT name FROM pragma_table_info(?)", {name});
        const Record fresh;
        Record::Fields().ForEach([&](std::string_view column, auto member) {
            const bool isKnown = std::ranges::any_of(known, [&](const Row& row) { return row[0] == column; });
            if (isKnown) return;
            database.Run("ALTER TABLE " + name + " ADD COLUMN " + std::string(column));
            Values value;
            value.Add(fresh.*member);
            database.Run("UPDATE " + name + " SET " + std::string(column) + " = ?", value.list);
        });
    }

    //     players.Find("WHERE tenant = ? AND id = ?", {tenant, id})
    std::vector<Record> Find(const std::string& which, std::initializer_list<Value> values) {
        std::vector<Record> records;
        for (const Row& row : database.Run(select + which, values)) {
            Record& record = records.emplace_back();
            std::size_t column = 0;
            Record::Fields().ForEach([&](auto, auto member) { Read(row, column++, record.*member); });
        }
        return records;
    }

    // In place of the one with the same key.
    void Save(const Record& record) {
        Values values;
        Record::Fields().ForEach([&](auto, auto member) { values.Add(record.*member); });
        database.Run(save, values.list);
    }

    void Remove(const std::string& which, std::initializer_list<Value> values) {
        database.Run(remove + which, values);
    }

private:
    static std::string Columns() {
        return List([](std::string_view name) { return std::string(name); });
    }
    static std::string Places() {
        return List([](auto) { return std::string("?"); });
    }
    static std::string List(auto write) {
        std::string list;
        Record::Fields().ForEach(
            [&](std::string_view name, auto) { list += (list.empty() ? "" : ", ") + write(name); });
        return list;
    }

    struct Values {
        void Add(const auto& member) { list.emplace_back(member); }
        void Add(const Engine::DateTime& time) { list.emplace_back(time.UnixMilliseconds()); }
        void Add(const std::derived_from<google::protobuf::Message> auto& message) {
            list.emplace_back(bytes.emplace_back(Protocol::Encode(message)));
        }

        std::vector<Value> list;
        std::deque<std::string> bytes;  // of messages; the list looks at them
    };

    static void Read(const Row& row, std::size_t column, std::string& member) { member = row[column]; }
    static void Read(const Row& row, std::size_t column, std::integral auto& member) {
        if (row[column].empty()) return;
        member = static_cast<std::remove_reference_t<decltype(member)>>(row.Number(column));
    }
    static void Read(const Row& row, std::size_t column, Engine::DateTime& member) {
        if (row[column].empty()) return;
        member = Engine::DateTime::FromUnix(std::chrono::milliseconds(row.Number(column)));
    }
    static void Read(const Row& row, std::size_t column, google::protobuf::Message& member) {
        if (!Protocol::Decode(row[column], member)) member.Clear();
    }

    Database& database;
    std::string select, save, remove;
};

}  // namespace Backend
