#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/JsonText.h"

namespace Vuderaz::Platform {

// Writes values into one payload and finds them there again, by their type alone.
class HookSerializer {
public:
    // Messages of the schema, or whatever has a form in JSON. Both sides have to agree on one.
    enum class Kind { JSON, Protobuf };

    explicit HookSerializer(Kind kind) : kind(kind) {}

    // One value, ready to go into a payload with others.
    template <class T>
    std::string Encode(const T& value) const {
        // In JSON a value is known by its members.
        if constexpr (IsMessage<T>) {
            return kind == Kind::JSON ? Protocol::ToJson(value, Protocol::Defaults::Written) : Pack(value);
        }
        if (kind == Kind::JSON) return ToJson(value);
        throw std::invalid_argument("Only messages of the schema can go into this payload");
    }
    std::string Marshal(const std::vector<std::string>& encoded) const;

    // The first value that can be read as this type; in JSON it has no member that the type lacks, and one
    // without members, which may be of any type, comes last. Throws WrongMessageSerializerException when the
    // other kind wrote the payload, and std::runtime_error when nobody can read it.
    template <class T>
    std::optional<T> Unmarshal(std::string_view payload) const {
        for (const std::string& encoded : ValuesOf(payload)) {
            if (std::optional<T> value = TryParse<T>(encoded)) return value;
        }
        return std::nullopt;
    }

private:
    template <class T>
    std::optional<T> TryParse(const std::string& encoded) const {
        T value{};
        if constexpr (IsMessage<T>) {
            if (kind == Kind::Protobuf ? Unpack(encoded, value) : bool(Protocol::FromJson(encoded, value)))
                return value;
        } else if (kind == Kind::JSON) {
            const Engine::Json json = Engine::ParseJson(encoded);
            try {
                Engine::DataReader(Engine::DataReader::UnknownMembers::Refused).Read(json, value);
                return value;
            } catch (const Engine::DataError&) {
                // It's a value of another type.
            }
        }
        return std::nullopt;
    }

    static std::string Pack(const google::protobuf::Message& message);
    static bool Unpack(const std::string& encoded, google::protobuf::Message& message);
    std::vector<std::string> ValuesOf(std::string_view payload) const;

    Kind kind;
};

// The other side writes its payloads in another way.
class WrongMessageSerializerException : public std::runtime_error {
public:
    WrongMessageSerializerException(HookSerializer::Kind expected, HookSerializer::Kind found);
};

}  // namespace Vuderaz::Platform
