#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/Curve.h"
#include "engine/core/DateText.h"
#include "engine/core/EnumNames.h"
#include "engine/core/Handle.h"
#include "engine/core/Math.h"
#include "engine/core/Name.h"
#include "engine/core/OrderedMap.h"
#include "engine/data/Json.h"
#include "engine/data/Members.h"

namespace Engine {

class SceneObject;

// Data may point at other objects of its template, which may not have been read yet.
class References {
public:
    virtual ~References() = default;
    // Calls back once all objects are there. A path that leads nowhere is a fault in the data.
    virtual void WhenAllStand(const std::string& path, std::function<void(SceneObject&)> use) = 0;
};

// Fills values from data. Records list their members (see Members.h); those that the data leaves out keep
// what they hold. Numbers must fit, enumerators may stand as names or numbers. Throws DataError.
//
// Other kinds of value join in with a function `void ReadFrom(const Json&, Kind&)` beside them.
class DataReader {
public:
    enum class UnknownMembers { Ignored, Refused };

    explicit DataReader(UnknownMembers unknown = UnknownMembers::Ignored, References* references = nullptr,
                        MemberNames names = MemberNames::AsListed)
        : unknown(unknown),
          references(references),
          names(names) {}
    // Data that names each member, and nothing else unless it may. Only what is `Optional` may be left out.
    static DataReader ForWhole(UnknownMembers unknown = UnknownMembers::Refused) {
        DataReader reader(unknown);
        reader.needsAll = true;
        return reader;
    }

    void Read(const Json& json, bool& value) const;
    void Read(const Json& json, float& value) const;
    void Read(const Json& json, double& value) const;
    void Read(const Json& json, std::string& value) const;
    void Read(const Json& json, Name& value) const;
    void Read(const Json& json, Json& value) const;
    // "2026-01-05T09:00:00Z"
    void Read(const Json& json, DateTime& value) const;
    // [x, y], or [x, y, z]; a single number stands for all axes.
    void Read(const Json& json, Vec2& value) const;
    void Read(const Json& json, Vec3& value) const;
    // [x, y, width, height]
    void Read(const Json& json, Rect& value) const;
    // "#RRGGBB" or "#RRGGBBAA"
    void Read(const Json& json, Color& value) const;
    // A number; or keys [time, value] joined by straight lines. [time, value, "OutBack"] is reached with that
    // easing, and [time, value, slope in, slope out] on a curve.
    void Read(const Json& json, Curve& value) const;
    // [[time, colour], ...]
    void Read(const Json& json, Gradient& value) const;
    // As a curve; or {"between": [one, other]} of either kind; or {"curve": ..., "times": factor}.
    void Read(const Json& json, MinMaxCurve& value) const;
    // A colour, a gradient, or {"between": [one, other]}; {"anyOf": gradient} picks one of its colours.
    void Read(const Json& json, MinMaxColor& value) const;

    template <class T>
    void Read(const Json& json, std::optional<T>& value) const {
        if (IsNull(json)) return value.reset();
        Read(json, value.emplace());
    }

    template <class T>
    void Read(const Json& json, std::vector<T>& list) const {
        // Sized first: what points elsewhere is filled in later, in its place.
        list.assign(SizeOfList(json), T{});
        ForEachElement(json, [&](std::size_t i, const Json& element) {
            if constexpr (std::is_same_v<T, bool>) {
                bool value = false;
                Read(element, value);
                list[i] = value;
            } else {
                Read(element, list[i]);
            }
        });
    }

    // The path to an object, or to the object that has the component wanted.
    template <class T>
    void Read(const Json& json, Handle<T>& handle) const {
        Expect(references != nullptr, "nothing can be pointed at here");
        references->WhenAllStand(ReadText(json), [&handle](auto& target) {
            if constexpr (std::is_same_v<T, SceneObject>) {
                handle = target;
            } else {
                handle = target.template Get<T>();
                Expect(static_cast<bool>(handle), "the object pointed at lacks the component");
            }
        });
    }

    template <class T>
    void Read(const Json& json, OrderedMap<std::string, T>& map) const {
        map.Clear();
        ForEachMember(json,
                      [&](const std::string& key, const Json& element) { Read(element, map.Add(key)); });
    }

    template <class T>
    void Read(const Json& json, T& value) const {
        if constexpr (std::is_enum_v<T>) {
            ReadEnum(json, value);
        } else if constexpr (std::is_integral_v<T>) {
            const std::int64_t number = ReadInteger(json);
            Expect(std::in_range<T>(number), "this number does not fit");
            value = static_cast<T>(number);
        } else if constexpr (requires { ReadFrom(json, value, references); }) {
            ReadFrom(json, value, references);
        } else if constexpr (requires { ReadFrom(json, value); }) {
            ReadFrom(json, value);
        } else {
            static_assert(HasFields<T>, "Give this kind of value `Fields()` or a function `ReadFrom`");
            ReadFields(json, value);
        }
    }

    // One member at a time, so that it can be told apart which one was at fault.
    template <class T>
    void ReadFields(const Json& json, T& record) const {
        ForEachMember(json, [&](const std::string& key, const Json& element) {
            bool known = false;
            T::Fields().ForEach([&](std::string_view name, auto member) {
                if (known || (names == MemberNames::AsListed ? name != key : ToSnakeCase(name) != key))
                    return;
                known = true;
                Read(element, record.*member);
            });
            Expect(known || unknown == UnknownMembers::Ignored, "nothing of this name exists");
        });
        if (needsAll)
            T::Fields().ForEachNeeded([&](std::string_view name, auto) { ExpectMember(json, name); });
    }

    // For what takes no data.
    static void ReadNothing(const Json& json);

    template <class Action>
    static void Within(const std::string& place, Action action) {
        try {
            action();
        } catch (const DataError& error) {
            throw error.Within(place);
        }
    }
    static void Expect(bool condition, const char* problem) {
        if (!condition) throw DataError(problem);
    }

private:
    // What looks into the JSON stands apart, so that its own large header isn't needed here.
    using UseElement = std::function<void(std::size_t place, const Json& element)>;
    using UseMember = std::function<void(const std::string& key, const Json& value)>;
    static bool IsNull(const Json& json);
    static std::size_t SizeOfList(const Json& json);
    static void ForEachElement(const Json& json, const UseElement& use);
    static void ForEachMember(const Json& json, const UseMember& use);
    static void ExpectMember(const Json& json, std::string_view name);
    static std::string ReadText(const Json& json);
    static bool IsText(const Json& json);
    static std::int64_t ReadInteger(const Json& json);

    template <class E>
    static void ReadEnum(const Json& json, E& value) {
        if (IsText(json)) {
            const std::string name = ReadText(json);
            const auto named = ValueNamed<E>(name);
            if (!named) throw DataError("no such choice: \"" + name + '"');
            value = *named;
        } else {
            value = static_cast<E>(ReadInteger(json));
        }
    }

    UnknownMembers unknown;
    References* references;
    MemberNames names;
    bool needsAll = false;
};

template <class T>
T ReadAs(const Json& json, DataReader reader = DataReader()) {
    T value{};
    reader.Read(json, value);
    return value;
}

}  // namespace Engine
