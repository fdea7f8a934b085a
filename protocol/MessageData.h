#pragma once

#include "engine/data/Json.h"

namespace google::protobuf {
class Message;
}

// Messages may stand in records of our own data: see Engine::DataReader. They are written as in any JSON,
// with the names of the schema.
namespace protos {

void ReadFrom(const Engine::Json& json, google::protobuf::Message& message);
// Says nothing of what a message holds: a record that must be whole has no say in what is optional there.
Engine::Json WriteTo(const google::protobuf::Message& message);

}  // namespace protos
