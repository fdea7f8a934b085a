/*
 * Checks the JSON reader from raw text to typed values. ParseJson must refuse deep nesting, bad
 * syntax, huge numbers and repeated names with a message that helps to find the fault, and ReadAs
 * then turns the parsed data into lists and maps. Tolerant lists drop odd entries and note them in
 * the Journal, which is shared by the whole process.
 */
#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/data/TolerantList.h"

namespace Engine {
namespace {

using std::string;

// Gives the message of the DataError, or an empty text if parsing went well. Exceptions of other
// types pass through and fail the test.
string Fault(const string& text) {
    try {
        ParseJson(text);
        return "";
    } catch (const DataError& error) {
        return error.what();
    }
}

string Nested(int depth) { return string(depth, '[') + string(depth, ']'); }

TEST(JsonTest, WhatIsNestedTooDeepIsNeverBuilt) {
    // A depth of 100 is the last one allowed.
    EXPECT_EQ(Fault(Nested(100)), "");
    const string tooDeep = "this is nested too deep";
    EXPECT_EQ(Fault(Nested(101)), tooDeep);
    // Neither comments nor texts hide it, and a bracket in them opens nothing.
    EXPECT_EQ(Fault("/*\"*/" + Nested(100'000)), tooDeep);
    EXPECT_EQ(Fault("// \"\n" + Nested(100'000)), tooDeep);
    // The text holds one escaped backslash, so the quote after it closes the text. A scan that
    // took that quote as escaped would miss all the brackets behind it.
    EXPECT_EQ(Fault(R"(["\\",)" + Nested(100'000) + ']'), tooDeep);
    // The real depth here is one; the other brackets stand in a comment and in a text.
    EXPECT_EQ(Fault("/*" + string(200, '[') + "*/ [\"" + string(200, '{') + "\"]"), "");
}

TEST(JsonTest, FaultsTellWhereTheyLie) {
    EXPECT_EQ(Fault("{\n\"a\": 1,\n\"b\" 2}"), "line 3: this is no JSON");
    EXPECT_EQ(Fault(""), "line 1: this is no JSON");
    EXPECT_EQ(Fault("[1] 2"), "line 1: this is no JSON");
    EXPECT_EQ(Fault("1e999"), "a number in here is too large");
    EXPECT_EQ(Fault(R"({"a": 1, "b": {}, "a": 2})"), "a: this name stands here twice");
}

TEST(JsonTest, MembersThatAreNullMayCountAsLeftOut) {
    const string text = R"({"a": null, "b": [null, {"c": null}], "d": 1})";
    EXPECT_EQ(ParseJson(text).dump(), R"({"a":null,"b":[null,{"c":null}],"d":1})");
    // Null members go at any depth, but the null in the list stays, so the entries after it keep
    // their places.
    EXPECT_EQ(ParseJson(text, NullMembers::LeftOut).dump(), R"({"b":[null,{}],"d":1})");
}

TEST(JsonTest, AnOddEntryOfATolerantListCostsNoneOfTheOthers) {
    // The journal is emptied first, so that the count below covers this test's entries alone.
    Journal::Instance().Reset();
    Journal::Instance().SetEcho(false);
    const auto lists = ReadAs<OrderedMap<string, TolerantList<int>>>(
        ParseJson(R"({"odd": [1, null, "2", 1e99, 3], "empty": [], "sound": [4]})"));
    EXPECT_EQ(DataWriter().Write(lists).dump(), R"({"odd":[1,3],"empty":[],"sound":[4]})");
    // One note for each of null, "2" and 1e99, the last being too large for an int.
    EXPECT_EQ(Journal::Instance().TakeNew().size(), 3u);
    // Tolerance is for the entries; a value that is no list at all still throws.
    EXPECT_THROW(ReadAs<TolerantList<int>>(ParseJson("7")), DataError);
}

// Comparing each with all before would take minutes.
TEST(JsonTest, ARecordMayHaveVeryManyMembers) {
    constexpr int count = 400'000;
    string text = "{\"0\":0";
    for (int i = 1; i < count; ++i) text += ",\"" + std::to_string(i) + "\":0";
    text += '}';
    // Names are checked for duplicates, so comparing pairs would need about 80 billion comparisons
    // for these 400,000.
    const auto map = ReadAs<OrderedMap<string, int>>(ParseJson(text, NullMembers::LeftOut));
    EXPECT_EQ(map.Size(), count);
}

}  // namespace
}  // namespace Engine
