/*
 * Turns any protobuf message into event parameters by reflection, without knowing its type
 * beforehand. ParametersOf walks the fields by number, skips those that say nothing and keeps the
 * others as text. Lists, maps and nested messages become JSON-like text, for which ValueText,
 * MessageText and FieldText call one another down to the innermost value. Each step hands back a
 * Text, whose flag lets the same value stand bare as a parameter and quoted inside of a list or an
 * object.
 */
#include "platform/analytics/MessageEvent.h"

#include <google/protobuf/util/json_util.h>

#include <algorithm>
#include <charconv>
#include <vector>

#include "engine/core/Crypto.h"

namespace Vuderaz::Platform::Analytics {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;

// Texts, and what reads like one, are quoted inside of others.
struct Text {
    std::string text;
    // The text itself has no quotes yet: `red` is a parameter as it stands, and becomes `"red"`
    // only through Inside.
    bool isQuoted = false;
};

std::string Quoted(const std::string& text) { return '"' + text + '"'; }
std::string Inside(const Text& value) { return value.isQuoted ? Quoted(value.text) : value.text; }

template <class Number>
std::string NumberText(Number number) {
    // Plenty of room: plain notation is used only below 1e15, and anything else is short, so the
    // error code needs no look.
    char text[400];
    const auto end = [&] {
        if constexpr (std::is_floating_point_v<Number>) {
            // The shortest that reads back the same, never as 1e+05 unless it is longer than that.
            const double size = std::abs(static_cast<double>(number));
            // 100000 stays `100000`, while 2e20 becomes `2e+20`. Zero needs its own test, being
            // below the lower bound. NaN and infinity fail all the comparisons and take the
            // general form.
            const bool isPlain = size == 0 || (size >= 1e-5 && size < 1e15);
            // Gets the number in its own type, not the double above: a float of 0.1 gives `0.1`,
            // without the digits that widening would add.
            return std::to_chars(text, text + sizeof(text), number,
                                 isPlain ? std::chars_format::fixed : std::chars_format::general);
        } else {
            return std::to_chars(text, text + sizeof(text), number);
        }
    }();
    return {text, end.ptr};
}

// Descriptors list fields as they are declared. Sorting by number keeps the text the same when
// declarations only change places.
std::vector<const FieldDescriptor*> FieldsByNumber(const Message& message) {
    std::vector<const FieldDescriptor*> fields;
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i)
        fields.push_back(message.GetDescriptor()->field(i));
    std::ranges::sort(fields, {}, &FieldDescriptor::number);
    return fields;
}

// Declared early because messages can hold messages: ValueText needs it, and it needs ValueText
// through FieldText.
Text MessageText(const Message& message);

// One value, wherever it stands: in a field, or at a place in a list.
Text ValueText(const Message& message, const FieldDescriptor& field, int place = -1) {
    const Reflection& reader = *message.GetReflection();
    // Reflection has separate getters for single and repeated fields, and the wrong kind is a
    // fatal error. A negative place picks the single one.
    const auto read = [&](auto single, auto repeated) {
        return place < 0 ? (reader.*single)(message, &field) : (reader.*repeated)(message, &field, place);
    };
    switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return {NumberText(read(&Reflection::GetInt32, &Reflection::GetRepeatedInt32))};
        case FieldDescriptor::CPPTYPE_INT64:
            return {NumberText(read(&Reflection::GetInt64, &Reflection::GetRepeatedInt64))};
        case FieldDescriptor::CPPTYPE_UINT32:
            return {NumberText(read(&Reflection::GetUInt32, &Reflection::GetRepeatedUInt32))};
        case FieldDescriptor::CPPTYPE_UINT64:
            return {NumberText(read(&Reflection::GetUInt64, &Reflection::GetRepeatedUInt64))};
        case FieldDescriptor::CPPTYPE_DOUBLE:
            return {NumberText(read(&Reflection::GetDouble, &Reflection::GetRepeatedDouble))};
        case FieldDescriptor::CPPTYPE_FLOAT:
            return {NumberText(read(&Reflection::GetFloat, &Reflection::GetRepeatedFloat))};
        case FieldDescriptor::CPPTYPE_BOOL:
            return {read(&Reflection::GetBool, &Reflection::GetRepeatedBool) ? "true" : "false"};
        case FieldDescriptor::CPPTYPE_ENUM:
            return {read(&Reflection::GetEnum, &Reflection::GetRepeatedEnum)->name(), true};
        case FieldDescriptor::CPPTYPE_STRING: {
            const std::string text = read(&Reflection::GetString, &Reflection::GetRepeatedString);
            // Bytes may be no readable text at all, so they go as Base64.
            return {field.type() == FieldDescriptor::TYPE_BYTES ? Engine::ToBase64(text) : text, true};
        }
        case FieldDescriptor::CPPTYPE_MESSAGE:
            return MessageText(place < 0 ? reader.GetMessage(message, &field)
                                         : reader.GetRepeatedMessage(message, &field, place));
    }
    return {};
}

Text FieldText(const Message& message, const FieldDescriptor& field) {
    if (!field.is_repeated()) return ValueText(message, field);
    std::vector<std::string> elements;
    for (int i = 0; i < message.GetReflection()->FieldSize(message, &field); ++i) {
        if (field.is_map()) {
            // Reflection shows a map as a list of entry messages, each with a key and a value.
            // Keys are quoted even when they are numbers, as JSON wants it: 7 with `a` gives
            // `"7":"a"`.
            const Message& entry = message.GetReflection()->GetRepeatedMessage(message, &field, i);
            elements.push_back(Quoted(ValueText(entry, *field.message_type()->map_key()).text) + ':' +
                               Inside(ValueText(entry, *field.message_type()->map_value())));
        } else {
            elements.push_back(Inside(ValueText(message, field, i)));
        }
    }
    // Maps keep no order of their own.
    if (field.is_map()) std::ranges::sort(elements);
    std::string text;
    for (const std::string& element : elements) text += (text.empty() ? "" : ",") + element;
    // Not marked as quoted, so a list within an object stays `[1,2]` and doesn't turn into a
    // string.
    return {field.is_map() ? '{' + text + '}' : '[' + text + ']'};
}

// A field that was never set says nothing, nor does one that is 0, false or empty.
bool SaysSomething(const Message& message, const FieldDescriptor& field) {
    const Reflection& reader = *message.GetReflection();
    // Only the length counts here: a list of two zeros still says something.
    if (field.is_repeated()) return reader.FieldSize(message, &field) > 0;
    // A nested message that was set but has nothing in it counts, and comes out as `{}`.
    if (field.cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE) return reader.HasField(message, &field);
    const std::string text = ValueText(message, field).text;
    // Judged by number, since the value 0 has a name like the others.
    if (field.cpp_type() == FieldDescriptor::CPPTYPE_ENUM) return reader.GetEnumValue(message, &field) != 0;
    if (field.cpp_type() == FieldDescriptor::CPPTYPE_STRING) return !text.empty();
    // One comparison serves all numbers and bools; a negative zero prints as `-0`. Strings have
    // returned above, so the text `0` is kept.
    return text != "0" && text != "-0" && text != "false";
}

Text MessageText(const Message& message) {
    const std::string& type = message.GetTypeName();
    // These two have a JSON form of their own, which the library writes; field by field a time
    // would fall apart into seconds and nanos.
    if (type == "google.protobuf.Struct" || type == "google.protobuf.Timestamp") {
        std::string json;
        if (!google::protobuf::util::MessageToJsonString(message, &json).ok()) return {};
        const bool isTime = type == "google.protobuf.Timestamp";
        // The library quotes a time. The quotes come off here and the flag is set, so that Inside
        // can put them back where they are needed.
        if (isTime) std::erase(json, '"');
        return {json, isTime};
    }
    std::string text;
    for (const FieldDescriptor* field : FieldsByNumber(message)) {
        if (!SaysSomething(message, *field)) continue;
        text += (text.empty() ? "" : ",") + Quoted(field->name()) + ':' + Inside(FieldText(message, *field));
    }
    return {'{' + text + '}'};
}

}  // namespace

// Takes the bare text at the top level: level 3 and name `ann` give `3` and `ann`, while the same
// message nested in another gives `{"level":3,"name":"ann"}`.
TextMap ParametersOf(const Message& message) {
    TextMap parameters;
    for (const FieldDescriptor* field : FieldsByNumber(message)) {
        if (SaysSomething(message, *field)) parameters.Set(field->name(), FieldText(message, *field).text);
    }
    return parameters;
}

}  // namespace Vuderaz::Platform::Analytics
