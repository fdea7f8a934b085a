#include "platform/metagame/hooks/HookSerializer.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/EnumNames.h"
#include "engine/core/Format.h"
#include "protocol/v1/intermediate.pb.h"

namespace Vuderaz::Platform {
namespace {

using Kind = HookSerializer::Kind;
using Values = std::vector<std::string>;

std::optional<Values> Read(Kind kind, std::string_view payload) {
    if (kind == Kind::JSON) {
        const Engine::Result<Values> values = FromJson<Values>(payload);
        const auto isJson = [](const std::string& text) { return Engine::Json::accept(text); };
        return values && std::ranges::all_of(*values, isJson) ? std::optional(*values) : std::nullopt;
    }
    protos::v1::Intermediate message;
    if (!Protocol::Decode(payload, message)) return std::nullopt;
    Values values;
    for (const google::protobuf::Any& value : message.values()) values.push_back(value.SerializeAsString());
    return values;
}

// Others write "{ }" for an empty message.
bool HasMembers(const std::string& value) { return value.find_first_not_of("{ }") != value.npos; }

}  // namespace

std::string HookSerializer::Pack(const google::protobuf::Message& message) {
    google::protobuf::Any any;
    any.PackFrom(message);
    return any.SerializeAsString();
}

bool HookSerializer::Unpack(const std::string& encoded, google::protobuf::Message& message) {
    google::protobuf::Any any;
    return any.ParseFromString(encoded) && any.UnpackTo(&message);
}

std::string HookSerializer::Marshal(const Values& encoded) const {
    if (kind == Kind::JSON) return ToJson(encoded);
    protos::v1::Intermediate message;
    for (const std::string& value : encoded) message.add_values()->ParseFromString(value);
    return Protocol::Encode(message);
}

Values HookSerializer::ValuesOf(std::string_view payload) const {
    // Who has nothing to add sends nothing, whichever kind they write.
    if (payload.empty()) return {};
    if (std::optional<Values> values = Read(kind, payload)) {
        std::ranges::stable_partition(*values, HasMembers);
        return *std::move(values);
    }
    const Kind other = kind == Kind::JSON ? Kind::Protobuf : Kind::JSON;
    if (Read(other, payload)) throw WrongMessageSerializerException(kind, other);
    throw std::runtime_error(
        "Failed to unmarshal additional args with know serializer types (json and protobuf) when calling "
        "hooks. Content is possibly corrupted.");
}

WrongMessageSerializerException::WrongMessageSerializerException(Kind expected, Kind found)
    : std::runtime_error(Engine::Format(
          "Received a message encoded as {0} but expected  {1}. Please, check if your client and server are "
          "using the same serializer type.",
          Engine::NameOf(found), Engine::NameOf(expected))) {}

}  // namespace Vuderaz::Platform
