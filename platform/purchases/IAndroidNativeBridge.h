#pragma once

#include <string>
#include <variant>
#include <vector>

#include "engine/core/Event.h"
#include "platform/core/TextMap.h"

namespace Vuderaz::Platform::Purchases {

// The phone's own payment. It is called by the names of its methods, and calls back in the same way: with the
// name of a message and one text, always in a later frame.
class IAndroidNativeBridge {
public:
    using Argument = std::variant<bool, std::string, std::vector<std::string>, TextMap>;
    using Arguments = std::vector<Argument>;

    virtual ~IAndroidNativeBridge() = default;

    // What it says at once; mostly nothing.
    virtual std::string CallStatic(const std::string& method, const Arguments& arguments) = 0;

    // "onPurchaseSuccess", "tickets_2;5e0c7d1a;0"
    Engine::Event<const std::string&, const std::string&> message;
};

}  // namespace Vuderaz::Platform::Purchases
