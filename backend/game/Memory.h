#pragma once

#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <typeindex>

#include "backend/Players.h"
#include "backend/RecordTable.h"

namespace Backend {

template <class Record>
concept HasKey = requires {
    Record::key;
};

// What each feature remembers of each player. It lists its records in its table, and names where they lie:
//
//     struct Streak {
//         static constexpr auto table = "streaks";
//         static auto Fields() { return Engine::Members<&Streak::wins>(); }
//         int wins = 0;
//     };
//
// Where others look for them, too, by a group, say, a record has the members `tenant` and `player` itself and
// names the key by which it lies there: `static constexpr auto key = "tenant, group, player"`. Either way it
// is gone with the account. One that is looked for by something else, too, names that in `alsoBy`.
class Memory {
public:
    explicit Memory(Database& database) : database(database) {}

    // For a feature's list.
    template <class Record>
    static void Of(Memory& memory) {
        if constexpr (HasKey<Record>) {
            memory.tables[typeid(Record)] =
                std::make_shared<RecordTable<Record>>(memory.database, Record::table, Record::key);
        } else {
            memory.tables[typeid(Record)] = std::make_shared<RecordTable<Owned<Record>>>(
                memory.database, Record::table, "tenant, player");
        }
        if constexpr (requires { Record::alsoBy; }) {
            const std::string table = Record::table;
            memory.database.Run("CREATE INDEX IF NOT EXISTS " + table + "_also ON " + table + " (" +
                                Record::alsoBy + ')');
        }
    }

    // A fresh one if there is nothing to remember.
    template <class Record>
    Record Find(const Player& who) {
        const auto found =
            Table<Owned<Record>, Record>().Find("WHERE tenant = ? AND player = ?", {who.tenant, who.id});
        return found.empty() ? Record() : static_cast<const Record&>(found.front());
    }
    template <class Record>
    void Save(const Player& who, const Record& record) {
        Table<Owned<Record>, Record>().Save({record, who.tenant, who.id});
    }

    // Of records that have a key.
    template <class Record>
    RecordTable<Record>& All() requires HasKey<Record> {
        return Table<Record, Record>();
    }

private:
    template <class Record>
    struct Owned : Record {
        static auto Fields() { return Engine::Members<&Owned::tenant, &Owned::player>() + Record::Fields(); }
        std::string tenant, player;
    };

    template <class Row, class Record>
    RecordTable<Row>& Table() {
        const auto table = tables.find(typeid(Record));
        if (table == tables.end())
            throw std::logic_error(std::string(Record::table) + " stands in no feature's list `remembers`");
        return *static_cast<RecordTable<Row>*>(table->second.get());
    }

    Database& database;
    std::map<std::type_index, std::shared_ptr<void>> tables;
};

// What a request has looked at of its player's records. Whatever it changes there is saved with the player.
class OwnRecords {
public:
    template <class Record>
    Record& Get(Memory& memory, const Player& who) {
        auto& loaded = records[typeid(Record)];
        if (!loaded) loaded = std::make_unique<Loaded<Record>>(memory, who);
        return static_cast<Loaded<Record>&>(*loaded).now;
    }

    void Save() {
        for (const auto& [type, record] : records) record->Save();
    }

private:
    struct AnyLoaded {
        virtual ~AnyLoaded() = default;
        virtual void Save() const = 0;
    };
    template <class Record>
    struct Loaded final : AnyLoaded {
        Loaded(Memory& memory, const Player& who)
            : memory(memory),
              who(who),
              before(memory.Find<Record>(who)),
              now(before) {}

        void Save() const override {
            bool isSame = true;
            Record::Fields().ForEach(
                [&](auto, auto member) { isSame = isSame && IsEqual(now.*member, before.*member); });
            if (!isSame) memory.Save(who, now);
        }
        static bool IsEqual(const auto& a, const auto& b) { return a == b; }
        template <std::derived_from<google::protobuf::Message> Message>
        static bool IsEqual(const Message& a, const Message& b) {
            return Protocol::Equal(a, b);
        }

        Memory& memory;
        const Player who;
        const Record before;
        Record now;
    };

    std::map<std::type_index, std::unique_ptr<AnyLoaded>> records;
};

}  // namespace Backend
