#include "engine/data/ReadData.h"

#include <array>
#include <charconv>
#include <cmath>

namespace Engine {
namespace {

template <std::size_t least, std::size_t most>
std::array<float, most> Numbers(const DataReader& reader, const Json& json, const char* problem) {
    DataReader::Expect(json.is_array() && json.size() >= least && json.size() <= most, problem);
    std::array<float, most> numbers{};
    for (std::size_t i = 0; i < json.size(); ++i) reader.Read(json[i], numbers[i]);
    return numbers;
}

bool IsPair(const Json& json) {
    return json.is_object() && json.contains("between") && json["between"].size() == 2;
}

}  // namespace

std::string ToSnakeCase(std::string_view name) {
    std::string snake;
    for (const char letter : name) {
        const bool isLarge = letter >= 'A' && letter <= 'Z';
        if (isLarge && !snake.empty()) snake += '_';
        snake += static_cast<char>(isLarge ? letter - 'A' + 'a' : letter);
    }
    return snake;
}

void DataReader::ReadNothing(const Json& json) { Expect(json.empty(), "this takes no fields"); }

bool DataReader::IsNull(const Json& json) { return json.is_null(); }
bool DataReader::IsText(const Json& json) { return json.is_string(); }

std::size_t DataReader::SizeOfList(const Json& json) {
    Expect(json.is_array(), "a list belongs here");
    return json.size();
}

void DataReader::ForEachElement(const Json& json, const UseElement& use) {
    for (std::size_t i = 0; i < json.size(); ++i)
        Within('[' + std::to_string(i) + ']', [&] { use(i, json[i]); });
}

void DataReader::ForEachMember(const Json& json, const UseMember& use) {
    Expect(json.is_object(), "an object belongs here");
    for (const auto& [key, value] : json.items())
        Within(key, [&, &key = key, &value = value] { use(key, value); });
}

void DataReader::ExpectMember(const Json& json, std::string_view name) {
    if (!json.contains(name)) throw DataError("is left out", std::string(name));
}

std::string DataReader::ReadText(const Json& json) {
    Expect(json.is_string(), "a text belongs here");
    return json.get<std::string>();
}

void DataReader::Read(const Json& json, Json& value) const { value = json; }

std::int64_t DataReader::ReadInteger(const Json& json) {
    if (json.is_number_unsigned()) {
        Expect(json.get<std::uint64_t>() <= std::numeric_limits<std::int64_t>::max(),
               "this number does not fit");
    }
    Expect(json.is_number_integer(), "a whole number belongs here");
    return json.get<std::int64_t>();
}

void DataReader::Read(const Json& json, bool& value) const {
    Expect(json.is_boolean(), "true or false belongs here");
    value = json.get<bool>();
}

void DataReader::Read(const Json& json, float& value) const {
    Expect(json.is_number(), "a number belongs here");
    const auto number = json.get<double>();
    Expect(std::abs(number) <= std::numeric_limits<float>::max(), "this number does not fit");
    value = static_cast<float>(number);
}

void DataReader::Read(const Json& json, double& value) const {
    Expect(json.is_number(), "a number belongs here");
    value = json.get<double>();
}

void DataReader::Read(const Json& json, std::string& value) const {
    Expect(json.is_string(), "a text belongs here");
    value = json.get<std::string>();
}

void DataReader::Read(const Json& json, Name& value) const {
    Expect(json.is_string(), "a name belongs here");
    value = json.get_ref<const std::string&>();
}

void DataReader::Read(const Json& json, DateTime& value) const {
    const auto date = json.is_string() ? ParseDate(json.get_ref<const std::string&>()) : std::nullopt;
    Expect(date.has_value(), "a date belongs here: \"2026-01-05T09:00:00Z\"");
    value = *date;
}

void DataReader::Read(const Json& json, Vec2& value) const {
    if (json.is_number()) {
        Read(json, value.x);
        value.y = value.x;
        return;
    }
    const auto [x, y] = Numbers<2, 2>(*this, json, "two numbers belong here: [x, y]");
    value = {x, y};
}

void DataReader::Read(const Json& json, Vec3& value) const {
    if (json.is_number()) {
        Read(json, value.x);
        value.y = value.z = value.x;
        return;
    }
    const auto [x, y, z] = Numbers<2, 3>(*this, json, "two or three numbers belong here: [x, y, z]");
    value = {x, y, json.size() == 3 ? z : value.z};
}

void DataReader::Read(const Json& json, Rect& value) const {
    const auto [x, y, width, height] =
        Numbers<4, 4>(*this, json, "four numbers belong here: [x, y, width, height]");
    value = {x, y, width, height};
}

void DataReader::Read(const Json& json, Color& value) const {
    constexpr const char* problem = "a colour belongs here: \"#RRGGBB\" or \"#RRGGBBAA\"";
    Expect(json.is_string(), problem);
    const std::string& text = json.get_ref<const std::string&>();
    Expect((text.size() == 7 || text.size() == 9) && text[0] == '#', problem);
    std::array<float, 4> parts{1, 1, 1, 1};
    for (std::size_t i = 0; 2 * i + 1 < text.size(); ++i) {
        int part = 0;
        const char* from = text.data() + 1 + 2 * i;
        Expect(std::from_chars(from, from + 2, part, 16).ptr == from + 2, problem);
        parts[i] = static_cast<float>(part) / 255;
    }
    value = {parts[0], parts[1], parts[2], parts[3]};
}

void DataReader::Read(const Json& json, Curve& value) const {
    if (json.is_number()) {
        value = Curve::Constant(json.get<float>());
        return;
    }
    Expect(json.is_array(), "a number or a list of keys belongs here");
    std::vector<Curve::Key> keys;
    bool sloped = false;
    for (const Json& key : json) {
        constexpr const char* problem = "a key is [time, value], with an easing or two slopes more";
        if (key.size() == 3 && key[2].is_string()) {
            const auto [time, number] = Numbers<2, 2>(*this, Json{key[0], key[1]}, problem);
            keys.push_back({time, number, 0, 0, ReadAs<Easing>(key[2])});
            continue;
        }
        const auto [time, number, in, out] = Numbers<2, 4>(*this, key, problem);
        keys.push_back({time, number, in, out});
        sloped |= key.size() > 2;
    }
    value = sloped ? Curve(std::move(keys)) : Curve::Straight(std::move(keys));
}

void DataReader::Read(const Json& json, Gradient& value) const {
    Expect(json.is_array(), "a list of [time, colour] belongs here");
    std::vector<Gradient::Key> keys;
    for (const Json& key : json) {
        Expect(key.is_array() && key.size() == 2, "a key is [time, colour]");
        Gradient::Key& added = keys.emplace_back();
        Read(key[0], added.time);
        Read(key[1], added.color);
    }
    value = Gradient(std::move(keys));
}

void DataReader::Read(const Json& json, MinMaxCurve& value) const {
    value = {};
    if (json.is_number()) {
        value = json.get<float>();
    } else if (IsPair(json)) {
        const Json &low = json["between"][0], &high = json["between"][1];
        if (low.is_number() && high.is_number()) {
            value.mode = MinMaxCurve::Mode::TwoConstants;
            Read(low, value.minConstant);
            Read(high, value.maxConstant);
        } else {
            value.mode = MinMaxCurve::Mode::TwoCurves;
            Read(low, value.minCurve);
            Read(high, value.maxCurve);
        }
    } else {
        value.mode = MinMaxCurve::Mode::Curve;
        Read(json.is_object() && json.contains("curve") ? json["curve"] : json, value.maxCurve);
    }
    if (json.is_object() && json.contains("times")) Read(json["times"], value.multiplier);
}

void DataReader::Read(const Json& json, MinMaxColor& value) const {
    value = {};
    if (json.is_string()) {
        Read(json, value.maxColor);
    } else if (IsPair(json)) {
        const Json &one = json["between"][0], &other = json["between"][1];
        if (one.is_string()) {
            value.mode = MinMaxColor::Mode::TwoColors;
            Read(one, value.minColor);
            Read(other, value.maxColor);
        } else {
            value.mode = MinMaxColor::Mode::TwoGradients;
            Read(one, value.minGradient);
            Read(other, value.maxGradient);
        }
    } else {
        const bool anyOf = json.is_object() && json.contains("anyOf");
        value.mode = anyOf ? MinMaxColor::Mode::RandomColor : MinMaxColor::Mode::Gradient;
        Read(anyOf ? json["anyOf"] : json, value.maxGradient);
    }
}

}  // namespace Engine
