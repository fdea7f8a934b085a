#pragma once

#include <string>

namespace google::protobuf {
class EnumDescriptor;
template <class E>
const EnumDescriptor* GetEnumDescriptor();
}  // namespace google::protobuf

namespace Protocol {

std::string ShortName(const google::protobuf::EnumDescriptor& type, int value);

// A value of the schema as logs and analytics write it: "Intermediate1" is LEAGUE_DIVISION_INTERMEDIATE_1 of
// LeagueDivision. A number without a name is written as it is.
template <class E>
std::string ShortName(E value) {
    return ShortName(*google::protobuf::GetEnumDescriptor<E>(), value);
}

}  // namespace Protocol
