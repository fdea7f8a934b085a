#pragma once

#include <any>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/metagame/hooks/HookSerializer.h"

namespace Vuderaz::Platform {

// Functions that a service calls at a fixed point of an exchange with the game server, so that the game can
// add to a request, or take from an answer:
//
//     pool.AddHook([](const Player& player, std::optional<protos::Currency> gift) { ... });
//
// Each parameter gets what the service has at hand of its type, else the first value of this type in the
// payload. One that may be missing is optional.
class HookPool {
public:
    using Given = std::vector<std::any>;

    explicit HookPool(HookSerializer::Kind kind) : serializer(kind) {}
    HookPool(const HookPool&) = delete;
    HookPool& operator=(const HookPool&) = delete;

    template <class Function>
    void AddHook(Function hook) {
        Add(std::function(std::move(hook)));
    }

    // Brings what the hooks have returned, as a payload. An error in one of them ends the call.
    std::string CallHooks(const Given& given, std::string_view payload) const;
    std::string CallHooks(const Given& given = {}) const { return CallHooks(given, serializer.Marshal({})); }

private:
    using Encoded = std::optional<std::string>;

    template <class T>
    struct Parameter {
        static T Find(const Given& given, std::string_view payload, const HookSerializer& serializer) {
            std::optional<T> value = Parameter<std::optional<T>>::Find(given, payload, serializer);
            if (!value) throw std::invalid_argument("A hook wants what neither service nor payload has");
            return *std::move(value);
        }
    };
    template <class T>
    struct Parameter<std::optional<T>> {
        static std::optional<T> Find(const Given& given, std::string_view payload,
                                     const HookSerializer& serializer) {
            for (const std::any& value : given) {
                if (const T* own = std::any_cast<T>(&value)) return *own;
            }
            return serializer.Unmarshal<T>(payload);
        }
    };

    template <class Returned, class... Parameters>
    void Add(std::function<Returned(Parameters...)> hook) {
        hooks.push_back([&, hook = std::move(hook)](const Given& given, std::string_view payload) {
            const auto call = [&] {
                return hook(Parameter<std::remove_cvref_t<Parameters>>::Find(given, payload, serializer)...);
            };
            if constexpr (std::is_void_v<Returned>) {
                call();
                return Encoded();
            } else {
                return Encode(call());
            }
        });
    }
    template <class T>
    Encoded Encode(const T& value) const {
        return serializer.Encode(value);
    }
    template <class T>
    Encoded Encode(const std::optional<T>& value) const {
        return value ? Encode(*value) : std::nullopt;
    }

    HookSerializer serializer;
    std::vector<std::function<Encoded(const Given& given, std::string_view payload)>> hooks;
};

}  // namespace Vuderaz::Platform
