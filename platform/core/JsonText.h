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

// What is absent stands as null in the JSON that others write. Without it a record keeps what it holds.
void RemoveNulls(Engine::Json& json);

// Records that list their members, lists and texts, as our files and the platform's services have them.
template <class T>
std::string ToJson(const T& record) {
    if constexpr (IsMessage<T>) {
        return Protocol::ToJson(record);
    } else {
        return Engine::DataWriter().Write(record).dump(-1, ' ', false,
                                                       Engine::Json::error_handler_t::replace);
    }
}

// A text on its way to becoming a record. Taking it apart is the longer half, and needs no game around it.
template <class T>
class ParsedJson {
public:
    ParsedJson() = default;
    explicit ParsedJson(std::string_view text) {
        try {
            if constexpr (IsMessage<T>) {
                read = Protocol::FromJson(text, parsed);
            } else {
                parsed = Engine::ParseJson(text);
                RemoveNulls(parsed);
            }
        } catch (const Engine::DataError&) {
            read = Engine::CaughtException();
        }
    }

    // On the main thread, as dates may need its clock.
    Engine::Result<T> Read() && {
        if (!read) return read.error();
        if constexpr (IsMessage<T>) {
            return std::move(parsed);
        } else {
            try {
                return Engine::ReadAs<T>(parsed);
            } catch (const Engine::DataError&) {
                return Engine::CaughtException();
            }
        }
    }

private:
    std::conditional_t<IsMessage<T>, T, Engine::Json> parsed;
    Engine::Result<> read;
};

template <class T>
Engine::Result<T> FromJson(std::string_view text) {
    return ParsedJson<T>(text).Read();
}

}  // namespace Vuderaz::Platform
