#pragma once

#include <algorithm>
#include <array>
#include <atomic>
#include <charconv>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/core/Handle.h"
#include "engine/data/Members.h"
#include "engine/scene/Component.h"

namespace Engine {

// Kinds of fields that name something else in the content. Without data they have nothing, where other values
// begin as the code has them.
template <class T>
inline constexpr bool pointsElsewhere = false;
template <class T>
inline constexpr bool pointsElsewhere<Handle<T>> = true;

// While a tree of objects is copied: which copy stands for which original.
class Copies {
public:
    void Add(const Handled& original, Handled& copy) { pairs.push_back({&original, &copy}); }

    // A handle into the original tree is turned to the copy; one that leads elsewhere stays.
    template <class T>
    void Redirect(Handle<T>& handle) const {
        const Handled* target = handle.Get();
        if (!target) return;
        const auto pair = std::ranges::find(pairs, target, &Pair::original);
        if (pair != pairs.end()) handle = dynamic_cast<T*>(pair->copy);
    }
    template <class T>
    void Redirect(std::vector<T>& list) const {
        if constexpr (!std::is_arithmetic_v<T>) {
            for (T& element : list) Redirect(element);
        }
    }
    template <class T>
    void Redirect(T& value) const {
        if constexpr (requires { value.RedirectTo(*this); }) {
            value.RedirectTo(*this);
        } else if constexpr (HasFields<T>) {
            T::Fields().ForEach([&](auto, auto member) { Redirect(value.*member); });
        }
    }

private:
    struct Pair {
        const Handled* original;
        Handled* copy;
    };
    std::vector<Pair> pairs;
};

// What data hands to an operation that it calls: a text, or a number or truth value written as one.
struct Argument {
    std::string text;

    // None when the text means nothing of this kind.
    template <class T>
    std::optional<T> As() const {
        if constexpr (std::is_same_v<T, bool>) {
            if (text == "true" || text == "1") return true;
            if (text == "false" || text == "0") return false;
            return std::nullopt;
        } else if constexpr (std::is_enum_v<T>) {
            return ValueNamed<T>(text);
        } else if constexpr (std::is_arithmetic_v<T>) {
            T number{};
            const char* end = text.data() + text.size();
            const auto read = std::from_chars(text.data(), end, number);
            return read.ec == std::errc() && read.ptr == end ? std::optional(number) : std::nullopt;
        } else {
            return T(text);
        }
    }
};

// What the world needs to know of a component's class.
struct ComponentKind {
    // Counted from 0, in no particular order.
    std::uint16_t number;
    // Which of the hooks the class overrides; the others are never called.
    bool firstFrame, everyFrame, everyFixedStep, lateInFrame;

    std::unique_ptr<Component> (*make)();
    void (*copyFields)(const Component& from, Component& to);
    void (*redirect)(Component& copy, const Copies& copies);
    // Calls an operation that the class lists for data; false when it lists none of that name that takes the
    // argument.
    bool (*call)(Component& component, std::string_view operation, const Argument& argument);
    bool (*canCall)(std::string_view operation, const Argument& argument);
    // The fields that point nowhere though data has to say where.
    std::vector<std::string> (*missingFields)(const Component& component);
};

namespace Detail {

// A hook that can't be named from here was overridden, and made private, by the class or one of its bases.
#define LOOPRIDE_OVERRIDES(hook)                                               \
    []<class C>(C*) {                                                          \
        if constexpr (requires { &C::hook; }) {                                \
            return !std::is_same_v<decltype(&C::hook), void (Component::*)()>; \
        } else {                                                               \
            return true;                                                       \
        }                                                                      \
    }(static_cast<T*>(nullptr))

template <class T>
std::unique_ptr<Component> Make() {
    if constexpr (std::is_default_constructible_v<T>) {
        return std::make_unique<T>();
    } else {
        return nullptr;
    }
}

template <class T>
void CopyFields(const Component& from, Component& to) {
    if constexpr (HasFields<T>) {
        T::Fields().ForEach(
            [&](auto, auto member) { static_cast<T&>(to).*member = static_cast<const T&>(from).*member; });
    }
}

template <class T>
void RedirectFields(Component& copy, const Copies& copies) {
    if constexpr (HasFields<T>) {
        T::Fields().ForEach([&](auto, auto member) { copies.Redirect(static_cast<T&>(copy).*member); });
    }
}

template <class Owner, class Outcome, class... Arguments>
bool Takes(Outcome (Owner::*)(Arguments...), const Argument& argument) {
    static_assert(sizeof...(Arguments) <= 1, "Data can hand over one argument at most");
    if constexpr (sizeof...(Arguments) == 0) {
        return argument.text.empty();
    } else {
        return (argument.As<std::remove_cvref_t<Arguments>>().has_value() && ...);
    }
}

template <class T, class Owner, class Outcome, class... Arguments>
void Invoke(T& component, Outcome (Owner::*operation)(Arguments...), const Argument& argument) {
    (component.*operation)(*argument.As<std::remove_cvref_t<Arguments>>()...);
}

template <class T>
bool CanCall(std::string_view wanted, const Argument& argument) {
    bool found = false;
    if constexpr (HasOperations<T>) {
        T::Operations().ForEach([&](std::string_view name, auto operation) {
            found |= name == wanted && Takes(operation, argument);
        });
    }
    return found;
}

template <class T>
bool CallOperation(Component& component, std::string_view wanted, const Argument& argument) {
    bool found = false;
    if constexpr (HasOperations<T>) {
        T::Operations().ForEach([&](std::string_view name, auto operation) {
            if (found || name != wanted || !Takes(operation, argument)) return;
            found = true;
            Invoke(static_cast<T&>(component), operation, argument);
        });
    }
    return found;
}

template <class T>
std::vector<std::string> MissingFields(const Component& component) {
    std::vector<std::string> missing;
    if constexpr (HasFields<T>) {
        T::Fields().ForEachNeeded([&](std::string_view name, auto member) {
            const auto& value = static_cast<const T&>(component).*member;
            if constexpr (pointsElsewhere<std::remove_cvref_t<decltype(value)>>) {
                if (!value) missing.emplace_back(name);
            }
        });
    }
    return missing;
}

inline std::uint16_t kindCount = 0;

template <class T>
inline const ComponentKind kind{kindCount++,
                                LOOPRIDE_OVERRIDES(FirstFrame),
                                LOOPRIDE_OVERRIDES(EveryFrame),
                                LOOPRIDE_OVERRIDES(EveryFixedStep),
                                LOOPRIDE_OVERRIDES(LateInFrame),
                                Make<T>,
                                CopyFields<T>,
                                RedirectFields<T>,
                                CallOperation<T>,
                                CanCall<T>,
                                MissingFields<T>};

#undef LOOPRIDE_OVERRIDES

}  // namespace Detail

template <class T>
const ComponentKind& KindOf() {
    return Detail::kind<T>;
}

// A component on an object as a T, or nothing where it is none. The language's own cast searches through
// names of classes; but where a T lies is the same in all components of a kind, so it is asked once for each.
template <class T>
T* CastTo(Component& component) {
    constexpr std::int16_t unknown = 0, nowhere = 1, first = 2;
    static std::array<std::atomic<std::int16_t>, 1024> places;
    auto* const begin = reinterpret_cast<std::byte*>(&component);
    const std::size_t number = component.Kind().number;
    if (number >= places.size()) return dynamic_cast<T*>(&component);
    const std::int16_t place = places[number].load(std::memory_order_relaxed);
    if (place == nowhere) return nullptr;
    if (place != unknown) return reinterpret_cast<T*>(begin + (place - first));
    T* const found = dynamic_cast<T*>(&component);
    const std::ptrdiff_t offset = found ? reinterpret_cast<std::byte*>(found) - begin + first : nowhere;
    if (std::in_range<std::int16_t>(offset)) places[number] = static_cast<std::int16_t>(offset);
    return found;
}

}  // namespace Engine
