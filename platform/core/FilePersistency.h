#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Result.h"
#include "platform/core/JsonText.h"

namespace Vuderaz::Platform {

// Keeps one record in a file of its own, as JSON. Whatever happens to the game or the disk meanwhile, the
// file holds the old record or the new one.
class FilePersistency {
public:
    explicit FilePersistency(std::filesystem::path path) : path(std::move(path)) {}

    // None when there is no file. One that can't be made out is put aside, with a line in the log, so that it
    // never stops the game twice; it then counts as none.
    template <class T>
    std::optional<T> Read(Engine::NullMembers nulls = Engine::NullMembers::LeftOut) const {
        const std::optional<std::string> text = ReadText();
        if (!text) return std::nullopt;
        Engine::Result<T> record = FromJson<T>(*text, nulls);
        if (record) return std::move(record).value();
        PutAside(record.error());
        return std::nullopt;
    }

    template <class T>
    Engine::Result<> Write(const T& record) const {
        return WriteText(ToJson(record));
    }

    void Delete() const;

    const std::filesystem::path& Path() const { return path; }

private:
    std::optional<std::string> ReadText() const;
    Engine::Result<> WriteText(std::string_view text) const;
    void PutAside(const Engine::Exception& reason) const;

    std::filesystem::path path;
};

}  // namespace Vuderaz::Platform
