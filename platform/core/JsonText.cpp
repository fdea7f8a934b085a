#include "platform/core/JsonText.h"

#include <iterator>

namespace Vuderaz::Platform {

void RemoveNulls(Engine::Json& json) {
    if (json.is_object()) {
        for (auto member = json.begin(); member != json.end();) {
            member = member->is_null() ? json.erase(member) : std::next(member);
        }
    }
    if (json.is_structured()) {
        for (Engine::Json& element : json) RemoveNulls(element);
    }
}

}  // namespace Vuderaz::Platform
