#include "protocol/MessageData.h"

#include <nlohmann/json.hpp>

#include "protocol/Messages.h"

namespace protos {

void ReadFrom(const Engine::Json& json, google::protobuf::Message& message) {
    if (const auto read = Protocol::FromJson(json.dump(), message); !read)
        throw Engine::DataError(Engine::Describe(read.error()));
}

Engine::Json WriteTo(const google::protobuf::Message& /*message*/) { return Engine::Json::object(); }

}  // namespace protos
