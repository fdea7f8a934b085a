/*
 * Writes messages of any schema type to binary or JSON, reads them back, and compares and hashes
 * them. Encoding, comparing and hashing share one deterministic serializer, which gets a copy of
 * the message with certain zeros cleared: negative ones for encoding, optional ones for comparing
 * and hashing. JSON is made from the encoded binary through a type resolver. The functions that
 * take a format choose between the two forms.
 */
#include "protocol/Messages.h"

#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>
#include <google/protobuf/message.h>
#include <google/protobuf/util/json_util.h>
#include <google/protobuf/util/type_resolver_util.h>

#include <functional>
#include <memory>
#include <vector>

namespace Protocol {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Reflection;

// Compares with ==, so a negative zero counts as 0 too. Strings and messages reach the default: an
// optional empty string stays set.
bool ReadsZero(const Message& message, const Reflection& reflection, const FieldDescriptor& field) {
    switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32: return reflection.GetInt32(message, &field) == 0;
        case FieldDescriptor::CPPTYPE_INT64: return reflection.GetInt64(message, &field) == 0;
        case FieldDescriptor::CPPTYPE_UINT32: return reflection.GetUInt32(message, &field) == 0;
        case FieldDescriptor::CPPTYPE_UINT64: return reflection.GetUInt64(message, &field) == 0;
        case FieldDescriptor::CPPTYPE_FLOAT: return reflection.GetFloat(message, &field) == 0;
        case FieldDescriptor::CPPTYPE_DOUBLE: return reflection.GetDouble(message, &field) == 0;
        case FieldDescriptor::CPPTYPE_BOOL: return !reflection.GetBool(message, &field);
        case FieldDescriptor::CPPTYPE_ENUM: return reflection.GetEnumValue(message, &field) == 0;
        default: return false;
    }
}

// Numbers that count as set although they read 0: optional ones, and among the others the negative zeros.
enum class SetZeros { Optional, Negative };

// Works in place and goes down into nested messages, but never clears a nested message itself: one
// that ends up empty still differs from an absent one.
void Clear(Message& message, SetZeros zeros) {
    const Reflection& reflection = *message.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    // Lists only fields that count as set, so a plain 0 without the optional keyword isn't among
    // them.
    reflection.ListFields(message, &fields);
    for (const FieldDescriptor* field : fields) {
        // A map writes its zeros like all else in it.
        if (field->is_map()) continue;
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE) {
            if (!field->is_repeated()) Clear(*reflection.MutableMessage(&message, field), zeros);
            for (int i = 0; field->is_repeated() && i < reflection.FieldSize(message, field); ++i) {
                Clear(*reflection.MutableRepeatedMessage(&message, field, i), zeros);
            }
        } else if (!field->is_repeated() && !field->real_containing_oneof() &&
                   field->has_optional_keyword() == (zeros == SetZeros::Optional) &&
                   ReadsZero(message, reflection, *field)) {
            // An optional int32 set to 0 goes under Optional, a plain float of -0.0 under
            // Negative. Members of a oneof are spared, since clearing one would also lose which
            // case was chosen.
            reflection.ClearField(&message, field);
        }
    }
}

std::unique_ptr<Message> Without(SetZeros zeros, const Message& message) {
    std::unique_ptr<Message> copy(message.New());
    copy->CopyFrom(message);
    Clear(*copy, zeros);
    return copy;
}

// Maps are written by key, since their own order differs from run to run.
std::string Bytes(const Message& message) {
    std::string bytes;
    google::protobuf::io::StringOutputStream stream(&bytes);
    google::protobuf::io::CodedOutputStream output(&stream);
    output.SetSerializationDeterministic(true);
    message.SerializeToCodedStream(&output);
    // The stream grows the string ahead of what is written; this gives back the unused tail before
    // the string is returned.
    output.Trim();
    return bytes;
}

Engine::Exception Unreadable(const Message& message, std::string_view why) {
    return Engine::MakeError("unreadable " + message.GetTypeName() + std::string(why));
}

}  // namespace

std::string Encode(const Message& message) { return Bytes(*Without(SetZeros::Negative, message)); }

Engine::Result<> Decode(std::string_view bytes, Message& message) {
    // Replaces what the message held; after a failure it may be left partly filled.
    if (message.ParseFromArray(bytes.data(), static_cast<int>(bytes.size()))) return {};
    return Unreadable(message, "");
}

std::string ToJson(const Message& message, Defaults defaults) {
    constexpr auto host = "type.googleapis.com";
    // Built by the first call and kept for later ones. The type URL passed below must begin with
    // the same host, or the resolver won't find the type.
    static const std::unique_ptr<google::protobuf::util::TypeResolver> types(
        google::protobuf::util::NewTypeResolverForDescriptorPool(
            host, google::protobuf::DescriptorPool::generated_pool()));

    google::protobuf::util::JsonPrintOptions options;
    options.always_print_primitive_fields = defaults == Defaults::Written;
    std::string json;
    const auto status = google::protobuf::util::BinaryToJsonString(
        types.get(), std::string(host) + '/' + message.GetTypeName(), Encode(message), &json, options);
    // JSON knows no times beyond the year 9999. A log still wants to see what came.
    return status.ok() ? json : message.ShortDebugString();
}

Engine::Result<> FromJson(std::string_view json, Message& message) {
    const auto status = google::protobuf::util::JsonStringToMessage({json.data(), json.size()}, &message);
    if (status.ok()) return {};
    return Unreadable(message, ": " + status.ToString());
}

std::string Encode(const Message& message, Format format) {
    return format == Format::Json ? ToJson(message, Defaults::Written) : Encode(message);
}

Engine::Result<> Decode(std::string_view bytes, Message& message, Format format) {
    return format == Format::Json ? FromJson(bytes, message) : Decode(bytes, message);
}

std::string Rewritten(const std::string& bytes, const std::string& type, Format format) {
    const auto* known = google::protobuf::DescriptorPool::generated_pool()->FindMessageTypeByName(type);
    // Bytes come back unchanged if binary is wanted or the type isn't compiled in, and below if
    // they can't be decoded.
    if (format == Format::Binary || !known) return bytes;
    const std::unique_ptr<Message> message(
        google::protobuf::MessageFactory::generated_factory()->GetPrototype(known)->New());
    return Decode(bytes, *message) ? Encode(*message, format) : bytes;
}

bool Equal(const Message& a, const Message& b) {
    // The types are compared first, since messages of different types can have the same bytes: two
    // empty ones do.
    return a.GetDescriptor() == b.GetDescriptor() &&
           Bytes(*Without(SetZeros::Optional, a)) == Bytes(*Without(SetZeros::Optional, b));
}

std::size_t Hash(const Message& message) {
    // Has to clear the same zeros as Equal: an optional 0 equals an absent one, so both need the
    // same hash.
    return std::hash<std::string>()(Bytes(*Without(SetZeros::Optional, message)));
}

}  // namespace Protocol
