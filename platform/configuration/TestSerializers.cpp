/*
 * Stores lists of A/B tests as JSON in the device's preferences, under one key for the normal
 * serializer and another for the debug one. DefaultSerializer passes saves and clears on to a
 * second serializer if one is set, and notes the hash of what it passed on. Both load through
 * LoadFrom, which gives an empty list when nothing usable is stored.
 */
#include "platform/configuration/TestSerializers.h"

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/storage/PreferenceStore.h"
#include "platform/core/JsonText.h"
#include "platform/core/TextHash.h"

namespace Vuderaz::Platform {
namespace {

constexpr const char* knownKey = "ABTest.KnowTests";
constexpr const char* hashKey = "Dired.ABTests.DefaultSerializer.LastSavedHash";
constexpr const char* debugKey = "Dired.ABTests.Debug.Serializer";

Engine::PreferenceStore& Preferences() { return Engine::PreferenceStore::Current(); }

Tests LoadFrom(const char* key) {
    const std::string stored = Preferences().Get(key, "");
    if (stored.empty()) return {};
    Engine::Result<Tests> known = FromJson<Tests>(stored);
    if (known) return std::move(known).value();
    // Damaged, it would only be in the way again.
    Preferences().Delete(key);
    return {};
}

}  // namespace

// Works on its own copy, so sorting leaves the caller's order alone: lists given as B, A and as A,
// B are both hashed as A, B. Tests of the same name keep their order among themselves.
std::int32_t CalculateTestsHash(Tests tests) {
    std::ranges::stable_sort(tests, {}, &ABTestTest::name);
    std::string text;
    for (const ABTestTest& test : tests) text += ToString(test);
    return HashOf(text);
}

void DefaultSerializer::Save(const Tests& tests) {
    Preferences().Set(knownKey, ToJson(tests));
    // Without a second place the hash stays as it was, since it stands for the last list handed
    // over there.
    if (!remoteTestSerializer) return;
    remoteTestSerializer->Save(tests);
    Preferences().Set(hashKey, CalculateTestsHash(tests));
}

Tests DefaultSerializer::Load() { return LoadFrom(knownKey); }

void DefaultSerializer::Clear() {
    Preferences().Delete(knownKey);
    if (remoteTestSerializer) remoteTestSerializer->Clear();
}

std::int32_t DefaultSerializer::LastSavedHash() const { return Preferences().Get(hashKey, 0); }

void DebugSerializer::Save(const Tests& tests) {
    std::string text = "AbTest: saving remotely tests: ";
    for (const ABTestTest& test : tests) text += " | " + ToString(test);
    Engine::Log(text);
    Preferences().Set(debugKey, ToJson(tests));
}

Tests DebugSerializer::Load() {
    Tests tests = LoadFrom(debugKey);
    Engine::Log("AbTest: loading remote tests with hash: " + std::to_string(CalculateTestsHash(tests)));
    return tests;
}

void DebugSerializer::Clear() {
    Engine::Log("AbTest: clearing remote tests");
    Preferences().Delete(debugKey);
}

}  // namespace Vuderaz::Platform
