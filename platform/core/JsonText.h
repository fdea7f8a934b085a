#pragma once

#include <google/protobuf/message.h>

#include <nlohmann/json.hpp>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/core/Result.h"
#include "engine/data/ReadData.h"
#include "protocol/Messages.h"

namespace Vuderaz::Platform {

template <class T>
concept IsMessage = std::is_base_of_v<google::protobuf::Message, T>;

// Records that list their members, lists and texts, as our files and the platform's services have them.
template <class T>
std::string ToJson(const T& record) {
    if constexpr (IsMessage<T>) {
        return Protocol::ToJson(record);
    } else {
        return Engine::WriteJson(Engine::DataWriter().Write(record));
    }
}

template <class T>
Engine::Result<T> FromJson(std::string_view text, Engine::NullMembers nulls = Engine::NullMembers::LeftOut) {
    try {
        if constexpr (IsMessage<T>) {
            T message;
            const Engine::Result<> read = Protocol::FromJson(text, message);
            if (!read) return read.error();
            return message;
        } else {
            return Engine::ReadAs<T>(Engine::ParseJson(text, nulls));
        }
    } catch (const Engine::DataError&) {
        return Engine::CaughtException();
    }
}

}  // namespace Vuderaz::Platform
