#include "platform/metagame/hooks/HookPool.h"

namespace Vuderaz::Platform {

std::string HookPool::CallHooks(const Given& given, std::string_view payload) const {
    std::vector<std::string> results;
    for (const auto& hook : hooks) {
        if (Encoded result = hook(given, payload)) results.push_back(*std::move(result));
    }
    return serializer.Marshal(results);
}

}  // namespace Vuderaz::Platform
