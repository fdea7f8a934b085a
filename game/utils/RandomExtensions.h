#pragma once

#include <vector>

#include "engine/core/EnumNames.h"
#include "engine/core/Random.h"

namespace Rivoze::Global::Scripts::Utils {

// Picks with the generator that decides play. Promised to other programs.
struct RandomExtensions {
    // The list must not be empty.
    template <class List>
    static auto& RandomEntry(List& list) {
        return list[static_cast<std::size_t>(
            Engine::Randoms::Current().play.Int(static_cast<int>(std::size(list))))];
    }
};

// Promised to other programs.
struct EnumExtensions {
    // Without its first enumerator, if that stands for nothing.
    template <class E>
    static E RandomEnum(bool ignoreZero) {
        std::vector<E> values;
        for (const std::string_view name : Engine::Detail::enumNames<E>) {
            if (const auto value = Engine::ValueNamed<E>(name)) values.push_back(*value);
        }
        if (ignoreZero) values.erase(values.begin());
        return RandomExtensions::RandomEntry(values);
    }
};

}  // namespace Rivoze::Global::Scripts::Utils
