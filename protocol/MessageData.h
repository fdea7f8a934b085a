#pragma once

#include "engine/data/Json.h"

namespace google::protobuf {
class Message;
}

// Messages may stand in records of our own data, in files and in what is stored: see Engine::DataReader.
// Their fields are spelled as in the schema.
namespace protos {

void ReadFrom(const Engine::Json& json, google::protobuf::Message& message);
Engine::Json WriteTo(const google::protobuf::Message& message);

}  // namespace protos
