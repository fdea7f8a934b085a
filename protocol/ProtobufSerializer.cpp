/*
 * Encodes and decodes messages in the format that the serializer was built with, by passing them
 * on to the functions of Protocol.
 */
#include "protocol/ProtobufSerializer.h"

#include <stdexcept>

#include "protocol/Messages.h"

namespace Brannock {

std::string ProtobufSerializer::Encode(const google::protobuf::Message& message) const {
    switch (format) {
        case SerializationFormat::Json: return Protocol::ToJson(message, Protocol::Defaults::Written);
        case SerializationFormat::Protobuf: return Protocol::Encode(message);
    }
    // Reached only if `format` holds none of the values listed above; a format added to the enum
    // ends up here until both switches handle it.
    throw std::invalid_argument("Undefined SerializationFormat");
}

// Unreadable bytes come back as an error in the result, while an undefined format throws.
Engine::Result<> ProtobufSerializer::Decode(std::string_view bytes,
                                            google::protobuf::Message& message) const {
    switch (format) {
        case SerializationFormat::Json: return Protocol::FromJson(bytes, message);
        case SerializationFormat::Protobuf: return Protocol::Decode(bytes, message);
    }
    throw std::invalid_argument("Undefined SerializationFormat");
}

}  // namespace Brannock
