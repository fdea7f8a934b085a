#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "engine/core/Result.h"

namespace google::protobuf {
class Message;
}

// What all messages of the schema can do besides what is generated for each.
namespace Protocol {

using google::protobuf::Message;

// Binary, as the game server reads and writes. The same message always gives the same bytes.
std::string Encode(const Message& message);
Engine::Result<> Decode(std::string_view bytes, Message& message);

// JSON leaves fields out that hold their default; a peer that reads JSON gets all that can't be absent.
enum class Defaults { LeftOut, Written };
std::string ToJson(const Message& message, Defaults defaults = Defaults::LeftOut);
// A member that the message doesn't have is an error.
Engine::Result<> FromJson(std::string_view json, Message& message);

// As one peer of a connection has chosen for both.
enum class Format { Binary, Json };
std::string Encode(const Message& message, Format format);
Engine::Result<> Decode(std::string_view bytes, Message& message, Format format);
// A message that lies there in binary, by the name of its type: "protos.Currency".
std::string Rewritten(const std::string& bytes, const std::string& type, Format format);

// By what the fields read: an optional number that is absent equals 0, while a message that is absent differs
// from an empty one, and 0 from a negative zero. Fields that the schema doesn't know count too.
bool Equal(const Message& a, const Message& b);
std::size_t Hash(const Message& message);

}  // namespace Protocol
