/*
 * Tests the SDK as a whole, put together by its builder on top of made-up networking, analytics
 * and wheel screen. A test sets the body of the next answer, calls a module and then looks at the
 * returned task, the events that were told or the requests that were made. Answers come within the
 * call, so fetches are finished at once and no frames have to run; only a shown wheel stays open
 * until the test completes screen->closed. Events sent through analytics also reach the triggering
 * system, which may ask the services in turn.
 */
#include <gtest/gtest.h>

#include "engine/frame/Runtime.h"
#include "liveops/sdk/wheels/Mock.h"
#include "tests/liveops/sdk/MadeUpServices.h"

namespace VUV::Liveops {
namespace {

using Engine::Result;
using Engine::Task;
using std::string;
using Vuderaz::Platform::ToJson;

// Shows a wheel until a test closes it.
struct Screen final : Wheel::ILiveopsWheelController {
    Task<Result<>> ShowWheel(Wheel::WheelMetadata wheel) override {
        shown = std::move(wheel);
        // A new completion for each showing, since one that is set can't stand for the next wheel.
        // The test closes the wheel by setting it.
        closed = {};
        return closed.Task();
    }
    // An empty spun stands for a service that has nothing new to tell of the wheel.
    Task<Result<Wheel::GroupedWheelMetadata>> Spin(Wheel::SpinRequest) override { co_return spun; }
    Task<Result<>> BuyPremiumTicket(string, string, string) override { co_return Result<>(); }

    Wheel::WheelMetadata shown;
    Wheel::GroupedWheelMetadata spun;
    Engine::Completion<Result<>> closed;
};

class ModuleTest : public testing::Test {
protected:
    ModuleTest() {
        // Sets the two groups apart: this one is opened by the player, the other waits for an
        // event.
        manual.manual = true;
        sdk->Initialize();
    }
    // Writes both groups into the answer as they are now, so a test has to change them before it
    // calls this. The body stays in place for later requests.
    bool FetchWheels() {
        services.body = R"({"grouped_wheels": [)" + ToJson(manual) + "," + ToJson(triggered) + "]}";
        const Task<Result<>> fetching = sdk->Wheels()->GetWheels();
        // Cleared only after fetching, so that the request for the wheels isn't counted among
        // those a test looks for.
        services.asked.clear();
        return fetching.IsDone() && fetching.Get().IsSuccessful();
    }

    Engine::Runtime runtime{{.clock = Engine::Clock::Source::Hand}};
    Services services;
    Analytics analytics;
    std::shared_ptr<Screen> screen = std::make_shared<Screen>();
    Wheel::GroupedWheelMetadata manual = Wheel::Mock::GenRandomGroupedWheel(),
                                triggered = Wheel::Mock::GenRandomGroupedWheel();
    const string address = "https://live.example";
    // Declared last, because it is built from the members above, and so it is taken down before
    // them.
    std::unique_ptr<LiveOpsSDK> sdk = LiveopsSDKBuilder({services, analytics, {}, "me"})
                                          .WithQueueModule({{"test", [](ActionType) { return true; }}})
                                          .WithTriggeringSystem({address, analytics.events, [](auto...) {}})
                                          .WithWheel({screen, address})
                                          .WithBlast({address})
                                          .WithCollectibles({address})
                                          .Build();
};

TEST_F(ModuleTest, ServicesHearOfWhatWheelsWaitForUnlessThatIsPaused) {
    string opened;
    sdk->Wheels()->OnPassiveWheelsUpdated.Subscribe([&](const auto& wheels) {
        for (const Wheel::GroupedWheelMetadata& group : wheels) opened += group.id;
    });
    ASSERT_TRUE(FetchWheels());
    EXPECT_EQ(opened, manual.id) << "the other one comes by itself";

    // Sends one event and returns the requests it led to. "events " means that someone waits for
    // it and the services were asked.
    const auto asked = [&] {
        services.asked.clear();
        analytics.SendEvent("event", {}, false);
        return services.asked;
    };
    EXPECT_EQ(asked(), "events ");
    sdk->Triggering()->Pause();
    EXPECT_EQ(asked(), "");
    sdk->Triggering()->Resume();
    EXPECT_EQ(asked(), "events ");
    // The triggered group had registered the event under this source. Once it is removed nobody
    // waits any more, and sending the event asks nothing.
    EXPECT_TRUE(sdk->Triggering()->RemoveEvent("event", "wheel-api"));
    EXPECT_EQ(asked(), "");
}

TEST_F(ModuleTest, WhatMayBeToldCanChangeForAllModulesAtOnce) {
    // Registering an event is itself reported to analytics; the source comes back only if the
    // allow list lets that report through.
    const auto source = [&] {
        sdk->Triggering()->RegistryEvent("event", "test");
        return analytics.Told("adding_event_info", "event_source");
    };
    EXPECT_EQ(source(), "nothing");
    sdk->Analytics().SetAllowList(std::vector<string>{"liveops_sdk:adding_event_info"});
    EXPECT_EQ(source(), "test");
    // The list now names only the other event, so this report is held back. After SetAllowList({})
    // the same one gets through.
    sdk->Blasts()->Report({.what = "show", .outcome = "requested", .blastId = 3});
    EXPECT_EQ(analytics.Told("blast:show_requested", "blast_id"), "nothing");
    sdk->Analytics().SetAllowList({});
    sdk->Blasts()->Report({.what = "show", .outcome = "requested", .blastId = 3});
    EXPECT_EQ(analytics.Told("blast:show_requested", "blast_id"), "3");
}

TEST_F(ModuleTest, AWheelThatTheServicesWantShownBringsItsTicketAndKeepsItsTrace) {
    ASSERT_TRUE(FetchWheels());
    // The ticket comes in the action's payload and the trace beside it; both have to reach the
    // wheel that is shown.
    const LiveopsAction action{R"({"ticket_id": "gift"})", ActionType::Wheel, "trace", triggered.id};
    sdk->Queue()->Enqueue(std::vector<LiveopsAction>{action, action});
    EXPECT_EQ(sdk->Queue()->Waiting().size(), 1u) << "the same one isn't wanted twice";
    sdk->Queue()->ProcessQueue();
    EXPECT_EQ(screen->shown.tickets, std::vector<string>{"gift"});
    EXPECT_EQ(analytics.Told("wheel:show_requested", "liveops_trace_id"), "trace");

    // The spin brings back the group as it was fetched, and still the ticket has to be gone
    // afterwards, or the second spin would succeed.
    screen->spun = triggered;
    EXPECT_TRUE(sdk->Wheels()->Spin(screen->shown.id).Get());
    EXPECT_FALSE(sdk->Wheels()->Spin(screen->shown.id).Get()) << "a ticket is good for one spin";
    EXPECT_EQ(analytics.Told("wheel:spin_error", "tickets_list"), "[]");
    // Closing the wheel is what ends the action, and only then is the queue free again.
    screen->closed.TrySet(Result<>());
    EXPECT_FALSE(sdk->Queue()->IsActionExecuting());
}

TEST_F(ModuleTest, WhatThePlayerOpensWaitsForNoEventAndTheOtherWayRound) {
    ASSERT_TRUE(FetchWheels());
    // An empty string means that the wheel is still on screen; a showing that has ended gives its
    // error.
    const auto why = [&](const Task<Result<>>& showing) {
        return showing.IsDone() ? Engine::Describe(showing.Get().error()) : "";
    };
    EXPECT_EQ(why(sdk->Wheels()->ShowPassiveWheel(triggered.id)), "grouped_wheel_not_found");
    EXPECT_EQ(why(sdk->Wheels()->ShowTriggeredWheel(manual.id, "gift", "test", "trace")),
              "grouped_wheel_not_found");
    EXPECT_EQ(why(sdk->Wheels()->ShowPassiveWheel(manual.id)), "");
    // Drops the completion without setting it, as when a scene is unloaded with the wheel open.
    // The first showing never hears of its end and must not block the next.
    screen->closed = {};
    EXPECT_EQ(why(sdk->Wheels()->ShowPassiveWheel(manual.id)), "") << "the other went with its scene";
    screen->closed.TrySet(Result<>());
    services.body = R"({"grouped_wheels": []})";
    ASSERT_TRUE(sdk->Wheels()->GetWheels().Get());
    EXPECT_EQ(why(sdk->Wheels()->ShowPassiveWheel(manual.id)), "grouped_wheel_not_found");
}

TEST_F(ModuleTest, ASpinThatBringsNoNewsOfItsWheelTakesTheTicketAlone) {
    // With a single wheel in the group each showing starts with the same one, so its tickets can
    // be counted.
    manual.wheels.resize(1);
    manual.wheels.front().tickets = {"first", "second"};
    ASSERT_TRUE(FetchWheels());
    screen->spun = {};
    // left is the number of tickets after the round's spin: 2 are shown in the first round and 1
    // in the second.
    for (const std::size_t left : {1u, 0u}) {
        const Task<Result<>> showing = sdk->Wheels()->ShowPassiveWheel(manual.id);
        EXPECT_EQ(screen->shown.tickets.size(), left + 1);
        EXPECT_TRUE(sdk->Wheels()->Spin(screen->shown.id).Get());
        screen->closed.TrySet(Result<>());
        EXPECT_TRUE(showing.IsDone());
    }
    EXPECT_EQ(sdk->Wheels()->Wheels().size(), 2u);
}

TEST_F(ModuleTest, AServiceMayTellKindsByNumbersWheelsByNamesOfTheirOwnAndNothingInSomePlaces) {
    // A null group, kinds given as numbers and ids that are plain words must all be read without
    // failing the answer.
    services.body = R"({"grouped_wheels": [{"id": "fair", "manual": true, "premium_wheel": {"id": "dear"},
        "wheels": [{"id": "free", "type": 0, "wedges": [{"type": 1}], "price": {"type": 2}}]}, null]})";
    ASSERT_TRUE(sdk->Wheels()->GetWheels().Get());
    const Task<Result<>> showing = sdk->Wheels()->ShowPassiveWheel("fair");
    EXPECT_EQ(screen->shown.id, "free");
    // Closing the free wheel moves on to the premium one within this call, so shown has changed by
    // the next line.
    screen->closed.TrySet(Result<>());
    EXPECT_EQ(screen->shown.id, "dear");
    EXPECT_FALSE(screen->shown.IsFree());

    // The null and the album whose id is no number are left out; the other two stay.
    services.body = R"({"albums": [{"id": 7}, null, {"id": "?"}, {"id": 8}]})";
    const auto albums = sdk->Collectibles()->GetPlayerAlbums().Get();
    ASSERT_TRUE(albums);
    EXPECT_EQ(albums->size(), 2u);

    services.body = R"({"pack": {"id": 3, "album_status": 4}})";
    const auto pack = sdk->Collectibles()->GetPackDetails(3).Get();
    ASSERT_TRUE(pack);
    EXPECT_EQ(pack->pack.albumStatus, Collectibles::AlbumStatus::STATUS_TYPE_RUNNING);
}

TEST_F(ModuleTest, AlbumsThatCameAnotherWayAreKeptAsIfTheyHadBeenFetched) {
    Collectibles::CollectiblesModule& albums = *sdk->Collectibles();
    // An empty album is refused by an exception, since that is a mistake of the caller. A service
    // that has no details gives a failed result instead.
    EXPECT_THROW(albums.SetAlbumDetails("trace", {}), std::logic_error);
    EXPECT_FALSE(albums.GetAlbumDetails(7).Get());

    Collectibles::Album first, second;
    first.id = 7;
    // Albums that are warming up are listed apart, so only 8 is reported as current.
    first.warmUp = true;
    second.id = 8;
    albums.SetPlayerAlbums("trace", {first, second});
    EXPECT_EQ(analytics.Told("collectibles:set_player_albums_success", "current_ids"), "[8]");
    EXPECT_EQ(albums.WarmUpAlbums().size(), 1u);

    // Setting a list of albums forgets the details, so they are set after the first call, and the
    // second has to clear them again.
    albums.SetPlayerFinishedAlbums("trace", {first});
    albums.SetAlbumDetails("trace", first);
    EXPECT_TRUE(albums.AlbumDetails().contains(7));
    albums.SetPlayerFinishedAlbums("trace", {first});
    EXPECT_TRUE(albums.AlbumDetails().empty()) << "they may have changed";
}

TEST_F(ModuleTest, WhoeverFetchesBlastsAllHearOfThem) {
    int heard = 0;
    sdk->Blasts()->OnBlastsUpdated.Subscribe([&](const auto& blasts) { heard = blasts.front().id; });
    // The null is skipped, so front() is the blast with id 3.
    services.body = R"({"blasts": [null, {"id": 3}]})";
    EXPECT_TRUE(sdk->Blasts()->GetBlasts().Get());
    EXPECT_EQ(heard, 3);
    // The services still answer with status 200, but a body that can't be read is reported as a
    // failure with 500.
    services.body = "no JSON";
    EXPECT_FALSE(sdk->Blasts()->GetBlasts().Get());
    EXPECT_EQ(analytics.Told("blast:get_blasts_failure", "status_code"), "500");
}

}  // namespace
}  // namespace VUV::Liveops
