#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/async/Task.h"
#include "engine/core/Result.h"
#include "engine/storage/Files.h"
#include "platform/core/JsonText.h"

namespace Vuderaz::Platform {

// Keeps one record in a file of its own, as JSON. Whatever happens to the game or the disk meanwhile, the
// file holds the old record or the new one. What a full disk doesn't take is an error, and is written all the
// same once there is room, if nothing newer has come and its owner is still there.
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
        return WriteText([text = ToJson(record)] { return text; });
    }
    // Costs no wait for the disk: for what is written again and again while the player looks on, and may be
    // lost when the power fails.
    template <class T>
    Engine::Result<> WriteInPassing(const T& record) const {
        return WriteText([text = ToJson(record)] { return text; }, Engine::WriteInPassing);
    }
    // For what has yet to be made of a record, and may fail as well.
    using MakeText = std::function<Engine::Result<std::string>()>;
    using WriteFile = decltype(Engine::WriteWholeFile);
    Engine::Result<> WriteText(MakeText makeText, WriteFile write = Engine::WriteWholeFile) const;
    // Whether the file still lacks what was written last.
    bool IsBehind() const { return *unwritten != nullptr; }

    void Delete() const;

    const std::filesystem::path& Path() const { return path; }

private:
    std::optional<std::string> ReadText() const;
    void PutAside(const Engine::Exception& reason) const;
    static Engine::Task<> WriteLater(std::filesystem::path path, std::weak_ptr<MakeText> unwritten);

    std::filesystem::path path;
    std::shared_ptr<MakeText> unwritten = std::make_shared<MakeText>();
};

}  // namespace Vuderaz::Platform
