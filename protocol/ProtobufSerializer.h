#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Result.h"

namespace google::protobuf {
class Message;
}

namespace Brannock {

// How a connection to the game server carries its messages, which both sides agree on when it opens.
enum class SerializationFormat { Json, Protobuf };

// Turns the messages of one connection into bytes and back.
class ProtobufSerializer {
public:
    explicit ProtobufSerializer(SerializationFormat format) : format(format) {}

    std::string Encode(const google::protobuf::Message& message) const;
    Engine::Result<> Decode(std::string_view bytes, google::protobuf::Message& message) const;

    template <class Message>
    Engine::Result<Message> Decode(std::string_view bytes) const {
        Message message;
        if (const auto decoded = Decode(bytes, message); !decoded) return decoded.error();
        return message;
    }

private:
    SerializationFormat format;
};

}  // namespace Brannock
