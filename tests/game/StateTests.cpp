/*
 * Pins down how single values, lists and records are kept in the preference store under a key. A
 * Stored object writes its default when the key is new, otherwise takes what is there, and later
 * changes go to the store before subscribers are told. Several objects may share a key: they see
 * each other's values, but a change made through one isn't announced to the subscribers of
 * another. The tests therefore look from both sides, through Stored and at the raw text or number
 * in the store.
 */
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "game/state/Stored.h"
#include "game/state/StoredRecord.h"

namespace Game {
namespace {

using Engine::DateTime;
using Engine::PreferenceStore;
using Engine::TimeSpan;
using std::string;

// The order matters: a record stores the position as a number, so inserting an enumerator would
// change the meaning of saved data.
enum class BuildState { BUILDABLE, DAMAGED, COMPLETE };

struct SectionItem {
    // Lists the members that are saved, and their order is that of the keys in the JSON text.
    static auto Fields() {
        return Engine::Members<&SectionItem::buildState, &SectionItem::buildLevel, &SectionItem::owner>();
    }
    BuildState buildState = BuildState::DAMAGED;
    int buildLevel = 1;
    string owner;
};

class StoredValueTest : public testing::Test {
protected:
    StoredValueTest() {
        Engine::Journal::Instance().Reset();
        Engine::Journal::Instance().SetEcho(false);
    }

    Engine::Clock clock{Engine::Clock::Source::Hand};
    // Never handed to a Stored, which finds the store by itself, so the store has to exist before
    // the first of them is made.
    PreferenceStore store;
};

TEST_F(StoredValueTest, WhatIsStoredWinsOverTheDefaultAndIsThereAtOnce) {
    EXPECT_EQ(Stored<int>("tickets", 7000).Get(), 7000);
    // Constructing the line above was enough to write 7000, and that's why the default of 1 loses
    // on the next line.
    EXPECT_EQ(store.Get("tickets", 0), 7000);
    EXPECT_EQ(Stored<int>("tickets", 1).Get(), 7000);

    store.Set("done", 0);
    EXPECT_FALSE(Stored<bool>("done", true).Get());
    EXPECT_TRUE(Stored<bool>("new", true).Get());

    // A bool is kept as 0 or 1. Another number reads as false and is replaced by 0 at once, even
    // though the default here is true.
    store.Set("odd", 2);
    Stored<bool> odd("odd", true);
    EXPECT_FALSE(odd.Get()) << "only 1 means yes";
    EXPECT_EQ(store.Get("odd", 2), 0);
    odd.Set(true);
    EXPECT_TRUE(Stored<bool>("odd").Get());

    Stored<std::int64_t>("most", 7).Set(-9'000'000'000);
    EXPECT_EQ(store.Get("most", ""), "-9000000000");
    EXPECT_EQ(Stored<std::int64_t>("most").Get(), -9'000'000'000);

    const DateTime soon = clock.LocalNow();
    const Stored<DateTime> date("soon", soon);
    EXPECT_EQ(date.Get(), soon);
    store.Set("broken", "tomorrow");
    EXPECT_EQ(Stored<DateTime>("broken", soon).Get(), soon);
    // The unreadable date was replaced by the default. The two fallbacks differ, so the comparison
    // can't succeed merely because both keys are absent.
    EXPECT_EQ(store.Get("broken", ""), store.Get("soon", "-"));
    clock.SetZoneOffset(std::chrono::hours(2));
    EXPECT_EQ(date.Get(), soon + std::chrono::hours(2)) << "the player has travelled";
}

TEST_F(StoredValueTest, AKeyThatHoldsSomethingElseKeepsIt) {
    Stored<std::string> name("key", "Ann");
    Engine::Journal::Instance().TakeNew();
    // The key holds text, so this object makes one entry in the journal and from then on keeps its
    // number to itself. Both values live side by side, and the text in the store survives.
    Stored<int> number("key", 7);
    EXPECT_EQ(Engine::Journal::Instance().TakeNew().size(), 1u);
    number.Set(8);
    EXPECT_EQ(name.Get(), "Ann");
    EXPECT_EQ(number.Get(), 8);

    Stored<bool>("key").Set(true);
    EXPECT_EQ(name.Get(), "Ann");
}

TEST_F(StoredValueTest, ChangesAreStoredThenTold) {
    Stored<int> coins("coins", 20);
    Stored<int> same("coins");
    std::vector<std::pair<int, int>> told;
    // Notes the value told together with the one in the store at that moment. Equal pairs prove
    // that writing comes first.
    coins.Subscribe([&](int value) { told.emplace_back(value, store.Get("coins", -1)); });
    coins.Set(20);
    same.Set(12);
    coins.Add(5);
    EXPECT_EQ(same.Get(), 17);
    coins.Deduct(30);
    // Setting 20 again is told too. The 12 set through the other object isn't, but Add builds on
    // it: 12 + 5 = 17. Deducting 30 from 17 stops at 0.
    const std::vector<std::pair<int, int>> expected{{20, 20}, {17, 17}, {0, 0}};
    EXPECT_EQ(told, expected);

    coins.Set(std::numeric_limits<int>::max());
    coins.Add(1);
    EXPECT_EQ(coins.Get(), std::numeric_limits<int>::max()) << "nobody becomes poor by being too rich";
}

TEST_F(StoredValueTest, SomeHearNothingAndSomeOnlyOfOtherValues) {
    Stored<int> coins("coins", 20);
    int told = 0, changes = 0;
    coins.Subscribe([&](int) { ++told; });
    // Unlike a plain subscriber, this one is called only when the value differs from the one
    // before.
    coins.OnValueChanged.Subscribe([&] { ++changes; });
    coins.Set(20);
    EXPECT_EQ(std::pair(told, changes), std::pair(1, 0));
    coins.Set(21);
    EXPECT_EQ(std::pair(told, changes), std::pair(2, 1));
    coins.SetWithoutBroadcast(30);
    // The flag keeps Add silent as well, yet 30 + 5 = 35 reaches the store.
    coins.Add(5, true);
    EXPECT_EQ(std::pair(told, changes), std::pair(2, 1));
    EXPECT_EQ(store.Get("coins", 0), 35);

    // Equality means the same key and the same default; the current value of 35 plays no part.
    EXPECT_TRUE(coins == Stored<int>("coins", 20));
    EXPECT_FALSE(coins == Stored<int>("coins", 3)) << "another start";
    EXPECT_FALSE(coins == Stored<int>("tickets", 20));
    coins.DeleteKey();
    // Falls back to the default without writing it, so the key stays absent.
    EXPECT_EQ(coins.Get(), 20);
    EXPECT_FALSE(store.Has("coins"));

    Stored<float> volume("volume", 0.5f);
    volume.Add(0.25f);
    EXPECT_EQ(store.Get("volume", 0.0f), 0.75f);
    volume.Deduct(2);
    EXPECT_EQ(volume.Get(), 0);
}

TEST_F(StoredValueTest, AToolThatEditsAValueReachesWhoeverShowsIt) {
    Stored<int> tickets("tickets", 1), coins("coins", 1);
    const Stored<std::vector<int>> list("list");
    string told;
    tickets.Subscribe([&](int value) { told += "tickets " + std::to_string(value); });
    coins.Subscribe([&](int) { told += "coins"; });
    store.Set("tickets", 9);
    // Set on the store tells nobody. The signal with the key does, and it reaches only the
    // subscribers of that key.
    store.edited("tickets");
    EXPECT_EQ(told, "tickets 9");
    store.Set("list", "[4]");
    // No signal was sent for the list, so Get has to notice by itself that the stored text has
    // changed.
    EXPECT_EQ(list.Get(), std::vector<int>{4});
}

TEST_F(StoredValueTest, ListsNameTheirEnumeratorsAndRecordsNumberThem) {
    Stored<std::vector<SectionItem>> list("buildStates");
    EXPECT_EQ(store.Get("buildStates", ""), "[]");
    // The lone byte C3 begins a two-byte UTF-8 character that never ends. It's saved as the
    // replacement character, EF BF BD, which keeps the text valid.
    list.Change([](auto& items) { items.push_back({BuildState::COMPLETE, 5, "Zo\xC3"}); });
    EXPECT_EQ(store.Get("buildStates", ""),
              "[{\"buildState\":\"COMPLETE\",\"buildLevel\":5,\"owner\":\"Zo\xEF\xBF\xBD\"}]");
    EXPECT_EQ(Stored<std::vector<SectionItem>>("buildStates").Get().at(0).buildLevel, 5);

    const Stored<SectionItem> item("item");
    // DAMAGED is written as 1 in a single record, while a list writes the name. Reading a record
    // accepts the name too and passes over unknown keys.
    EXPECT_EQ(store.Get("item", ""), R"({"buildState":1,"buildLevel":1,"owner":""})");
    store.Set("item", R"({"buildState":"COMPLETE","other":0})");
    EXPECT_EQ(Stored<SectionItem>("item").Get().buildState, BuildState::COMPLETE);
}

TEST_F(StoredValueTest, BrokenTextsBeginAnewAndAreWrittenOver) {
    // Covers null, no text, a wrong type, a text cut short and arrays left open. Each gives an
    // empty list or a record with its defaults, and the store is overwritten with valid JSON.
    for (const char* broken : {"null", "", "[{\"buildLevel\":\"five\"}]", "{\"buildLevel\":", "[[[["}) {
        store.Set("list", broken);
        EXPECT_TRUE(Stored<std::vector<SectionItem>>("list").Get().empty()) << broken;
        EXPECT_EQ(store.Get("list", ""), "[]");
        store.Set("object", broken);
        EXPECT_EQ(Stored<SectionItem>("object").Get().buildLevel, 1) << broken;
        EXPECT_EQ(store.Get("object", "")[0], '{');
    }
}

}  // namespace
}  // namespace Game
