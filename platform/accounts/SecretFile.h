#pragma once

#include <optional>
#include <utility>

#include "platform/accounts/SecretKeeper.h"
#include "platform/core/FilePersistency.h"

namespace Vuderaz::Platform {

// Keeps a record in a file, with the one member sealed that nobody else may learn.
template <class Record, std::string Record::*secret>
class SecretFile {
public:
    SecretFile(FilePersistency file, SecretKeeper keeper)
        : file(std::move(file)),
          keeper(std::move(keeper)) {}

    std::optional<Record> Read() const {
        std::optional<Record> record = file.Read<Record>();
        if (!record) return std::nullopt;
        const std::string stored = std::exchange((*record).*secret, keeper.Open((*record).*secret));
        // Earlier versions of the game left it lying open. If it can't be sealed now, the next start tries
        // again.
        if (!stored.empty() && !SecretKeeper::IsSealed(stored)) Store(*record).Ignore();
        return record;
    }

    // A record that is there already costs no wait for the disk.
    Engine::Result<> Write(Record record) const {
        return !file.IsBehind() && Read() == record ? Engine::Result<>() : Store(std::move(record));
    }

    void Delete() const { file.Delete(); }

    const SecretKeeper& Keeper() const { return keeper; }

private:
    Engine::Result<> Store(Record record) const {
        return file.WriteText([keeper = keeper, record = std::move(record)]() -> Engine::Result<std::string> {
            const Engine::Result<std::string> sealed = keeper.Seal(record.*secret);
            if (!sealed) return sealed.error();
            Record closed = record;
            closed.*secret = *sealed;
            return ToJson(closed);
        });
    }

    FilePersistency file;
    SecretKeeper keeper;
};

}  // namespace Vuderaz::Platform
