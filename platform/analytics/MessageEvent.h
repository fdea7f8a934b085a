#pragma once

#include <google/protobuf/message.h>

#include "platform/core/TextMap.h"

namespace Vuderaz::Platform::Analytics {

// A message as an event's parameters: one for each field that says something, in the order of their numbers.
// Numbers and texts stand as they are, all that has parts as {"currency_type":"gems","amount":120}.
TextMap ParametersOf(const google::protobuf::Message& message);

}  // namespace Vuderaz::Platform::Analytics
