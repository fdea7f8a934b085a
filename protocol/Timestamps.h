#pragma once

#include "engine/core/DateTime.h"

namespace google::protobuf {
class Timestamp;
}

namespace Protocol {

// The schema tells all times in UTC.
Engine::DateTime ToDateTime(const google::protobuf::Timestamp& time);
google::protobuf::Timestamp ToTimestamp(Engine::DateTime utc);

}  // namespace Protocol
