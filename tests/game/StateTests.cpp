#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "game/state/PersistentField.h"
#include "game/state/StoredRecord.h"
#include "game/state/Trackable.h"
#include "game/state/TrackableList.h"

namespace Game {
namespace {

using Engine::DateTime;
using Engine::PreferenceStore;
using Engine::TimeSpan;
using std::string;

enum class BuildState { BUILDABLE, DAMAGED, COMPLETE };

struct SectionItem {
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
    PreferenceStore store;
};

TEST_F(StoredValueTest, WhatIsStoredWinsOverTheDefaultAndIsThereAtOnce) {
    EXPECT_EQ(TrackableInt("tickets", 7000).Balance(), 7000);
    EXPECT_EQ(store.Get("tickets", 0), 7000);
    EXPECT_EQ(TrackableInt("tickets", 1).Balance(), 7000);

    store.Set("done", 2);
    EXPECT_FALSE(TrackableBool("done", true).Balance());
    EXPECT_EQ(store.Get("done", -1), 0);
    EXPECT_TRUE(TrackableBool("new", true).Balance());

    const DateTime soon = clock.LocalNow();
    EXPECT_EQ(TrackableDateTime("soon", soon).RetrieveDateTime(), soon);
    store.Set("broken", "tomorrow");
    EXPECT_EQ(TrackableDateTime("broken", soon).RetrieveDateTime(), soon);
    EXPECT_EQ(store.Get("broken", ""), store.Get("soon", "-"));
    clock.SetZoneOffset(std::chrono::hours(2));
    EXPECT_EQ(TrackableDateTime("soon", {}).RetrieveDateTime(), soon + std::chrono::hours(2));
}

TEST_F(StoredValueTest, ChangesAreStoredThenTold) {
    TrackableInt coins("coins", 20);
    TrackableInt same("coins", 0);
    std::vector<std::pair<int, int>> told;
    coins.Subscribe([&](int value) { told.emplace_back(value, store.Get("coins", -1)); });
    coins.Set(20);
    same.SetWithoutBroadcast(12);
    coins.Add(5);
    coins.Add(3, true);
    EXPECT_EQ(same.Balance(), 20);
    coins.Deduct(30);
    const std::vector<std::pair<int, int>> expected{{20, 20}, {17, 17}, {0, 0}};
    EXPECT_EQ(told, expected);

    coins.Set(std::numeric_limits<int>::max());
    coins.Add(1);
    EXPECT_EQ(coins.Balance(), std::numeric_limits<int>::min()) << "as the server reckons";
    TrackableFloat volume("volume", 0.5f);
    volume.Deduct(0.75f);
    EXPECT_EQ(volume.Balance(), 0.0f);
}

TEST_F(StoredValueTest, AToolThatEditsAValueReachesWhoeverShowsIt) {
    TrackableInt tickets("tickets", 1), coins("coins", 1);
    TrackableList<int> list("list");
    string told;
    tickets.Subscribe([&](int value) { told += "tickets " + std::to_string(value); });
    coins.Subscribe([&](int) { told += "coins"; });
    store.Set("tickets", 9);
    store.edited("tickets");
    EXPECT_EQ(told, "tickets 9");
    store.Set("list", "[4]");
    store.edited("list");
    EXPECT_EQ(list.elements, std::vector<int>{4});
}

TEST_F(StoredValueTest, ADeletedTextStaysReadableUntilTheNextRun) {
    TrackableString name("name", "LuckyPlayer");
    name.StoreString("Ada");
    name.DeleteKey();
    EXPECT_EQ(name.RetrieveString(), "Ada");
    EXPECT_EQ(TrackableString("name", "LuckyPlayer").RetrieveString(), "LuckyPlayer");
}

TEST_F(StoredValueTest, ListsNameTheirEnumeratorsAndRecordsNumberThem) {
    TrackableList<SectionItem> list("buildStates");
    EXPECT_EQ(store.Get("buildStates", ""), "[]");
    list.Add({BuildState::COMPLETE, 5, "Zo\xC3"});
    EXPECT_EQ(store.Get("buildStates", ""),
              "[{\"buildState\":\"COMPLETE\",\"buildLevel\":5,\"owner\":\"Zo\xEF\xBF\xBD\"}]");
    EXPECT_EQ(TrackableList<SectionItem>("buildStates").elements.at(0).buildLevel, 5);

    TrackableObject<SectionItem> item("item");
    EXPECT_EQ(store.Get("item", ""), R"({"buildState":1,"buildLevel":1,"owner":""})");
    store.Set("item", R"({"buildState":"COMPLETE","other":0})");
    EXPECT_EQ(TrackableObject<SectionItem>("item").trackedObject.buildState, BuildState::COMPLETE);

    TrackableList<SectionItem> ofAnother("buildStates", false);
    EXPECT_TRUE(ofAnother.elements.empty());
    ofAnother.Add({});
    EXPECT_EQ(TrackableList<SectionItem>("buildStates").elements.size(), 1u);
}

TEST_F(StoredValueTest, BrokenTextsBeginAnewAndAreWrittenOver) {
    for (const char* broken : {"null", "", "[{\"buildLevel\":\"five\"}]", "{\"buildLevel\":", "[[[["}) {
        store.Set("list", broken);
        EXPECT_TRUE(TrackableList<SectionItem>("list").elements.empty()) << broken;
        EXPECT_EQ(store.Get("list", ""), "[]");
        store.Set("object", broken);
        EXPECT_EQ(TrackableObject<SectionItem>("object").trackedObject.buildLevel, 1) << broken;
        EXPECT_EQ(store.Get("object", "")[0], '{');
    }
}

TEST_F(StoredValueTest, FieldsTouchTheStoreOnlyWhenUsed) {
    PlayerPrefsBoolField running("RunningRaid", false);
    PlayerPrefsLongField reward("persistentMaxReward", 7);
    int changes = 0;
    running.OnValueChanged.Subscribe([&] { ++changes; });
    EXPECT_FALSE(running);
    EXPECT_EQ(reward, 7);
    EXPECT_FALSE(store.Has("RunningRaid"));
    running.SetValue(true);
    running.SetValue(true);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(store.Get("RunningRaid", 0), 1);
    reward.SetValue(-9'000'000'000);
    EXPECT_EQ(store.Get("persistentMaxReward", ""), "-9000000000");
    EXPECT_EQ(PlayerPrefsLongField("persistentMaxReward", 0), -9'000'000'000);
    store.Set("persistentMaxReward", "");
    EXPECT_EQ(reward, 7);
}

}  // namespace
}  // namespace Game
