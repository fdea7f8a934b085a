#pragma once

#include <string>

#include "engine/data/ReadData.h"
#include "game/state/Stored.h"

namespace Game {

// Records and lists are stored as JSON. The .cpp beside one says so, and no header needs to know:
//
//     template struct StoredText<RaidTarget>;
template <class T>
std::string StoredText<T>::Write(const T& value) {
    // Records have enumerators as numbers, lists by name, so that a new one may come between the old.
    using enum Engine::DataWriter::Enums;
    return Engine::WriteJson(Engine::DataWriter(Engine::HasFields<T> ? AsNumbers : AsNames).Write(value));
}

template <class T>
T StoredText<T>::Read(const std::string& text) {
    return Engine::ReadAs<T>(Engine::ParseJson(text));
}

}  // namespace Game
