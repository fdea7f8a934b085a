#pragma once

#include <string>
#include <vector>

#include "engine/data/ReadData.h"
#include "game/state/Stored.h"

namespace Game {

std::string ToText(const Engine::Json& json);

// Records are stored as JSON, with enumerators as numbers. Headers that many include declare theirs
// themselves, and use these two where they define it.
template <class T>
std::string RecordToText(const T& record, Engine::DataWriter writer = Engine::DataWriter()) {
    return ToText(writer.Write(record));
}
template <class T>
T RecordFromText(const std::string& text) {
    return Engine::ReadAs<T>(Engine::ParseJson(text));
}

template <class T>
struct StoredText {
    static std::string Write(const T& record) { return RecordToText(record); }
    static T Read(const std::string& text) { return RecordFromText<T>(text); }
};

// Lists have them by name, so that a new one may come between the old.
template <class T>
struct StoredText<std::vector<T>> {
    static std::string Write(const std::vector<T>& list) {
        return RecordToText(list, Engine::DataWriter(Engine::DataWriter::Enums::AsNames));
    }
    static std::vector<T> Read(const std::string& text) { return RecordFromText<std::vector<T>>(text); }
};

}  // namespace Game
