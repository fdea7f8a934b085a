/*
 * Converts between messages and the engine's JSON values by way of JSON text, and reports a
 * failure in either direction as an Engine::DataError.
 */
#include "protocol/MessageData.h"

#include <google/protobuf/util/json_util.h>

#include <nlohmann/json.hpp>

#include "protocol/Messages.h"

namespace protos {

void ReadFrom(const Engine::Json& json, google::protobuf::Message& message) {
    if (const auto read = Protocol::FromJson(json.dump(), message); !read)
        throw Engine::DataError(Engine::Describe(read.error()));
}

Engine::Json WriteTo(const google::protobuf::Message& message) {
    google::protobuf::util::JsonPrintOptions options;
    // Without this the names would come out in lowerCamelCase instead of the schema's spelling.
    options.preserve_proto_field_names = true;
    std::string json;
    const auto status = google::protobuf::util::MessageToJsonString(message, &json, options);
    if (!status.ok()) throw Engine::DataError(status.ToString());
    return Engine::ParseJson(json);
}

}  // namespace protos
