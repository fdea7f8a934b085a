/*
 * Adds service commands for trying out wheels, the queue that shows them, albums and blasts. Each
 * command pairs a usage text with a function that gets the workshop and the typed words, calls one
 * of the SDK's modules or the service, and gives back an outcome. Those that need several answers
 * in a row are coroutines. Showing and closing a blast share the workshop's shownBlast: the first
 * fills it, the second takes it out again. Commands that draw a prize also have the pending orders
 * solved.
 */
#include <nlohmann/json.hpp>
#include <utility>

#include "game/offers/LiveCommands.h"
#include "game/offers/LiveWorkshop.h"
#include "game/offers/LiveopsOffers.h"
#include "game/store/StoreControlBase.h"
#include "liveops/sdk/wheels/Mock.h"
#include "platform/analytics/IAnalytics.h"

namespace Game {
namespace {

using namespace LiveWords;

// --- Wheels

Outcome ListWheels(LiveWorkshop& shop) {
    LiveWorkshop* const kept = &shop;
    // The answer says only whether it went well. The wheels themselves are read from the module
    // afterwards.
    const Result<> got = co_await shop.sdk->Wheels()->GetWheels();
    if (!got) co_return got.error();
    Json list = Json::array();
    for (const Wheel::GroupedWheelMetadata& group : kept->sdk->Wheels()->Wheels()) {
        Json wheels = Json::object();
        // Keyed by wheel, so a group comes out like {"id": "g", "manual": false, "wheels": {"w":
        // {"tickets": []}}}.
        for (const Wheel::WheelMetadata& wheel : group.wheels)
            wheels[wheel.id] = {{"tickets", wheel.tickets}};
        list.push_back({{"id", group.id}, {"manual", group.manual}, {"wheels", wheels}});
    }
    co_return list;
}

void AddWheels(ServiceCommands& commands, VuderazPlatform& platform) {
    commands.Add(
        "wheels",
        {Does("list", platform, [](LiveWorkshop& shop, const Words&) { return ListWheels(shop); }),
         // Ends when it is there; the player may take their time.
         Does("show ID", platform,
              [](LiveWorkshop& shop, const Words& words) {
                  const auto showing = shop.sdk->Wheels()->ShowPassiveWheel(words.Text(0));
                  // The controller's task for a wheel ends only when its popup is gone, so with a
                  // popup on the screen the command answers at once. Without one it waits for the
                  // task, which then tells what went wrong.
                  return shop.wheels->Popup() != nullptr ? Done() : Told(showing);
              }),
         Does("segment ID", platform,
              [](LiveWorkshop& shop, const Words& words) {
                  const auto showing = shop.sdk->Wheels()->ShowTriggeredWheelFromSegment(words.Text(0));
                  // Answers by the same test as "show": a popup on the screen is enough, otherwise
                  // the task's result is told.
                  return shop.wheels->Popup() != nullptr ? Done() : Told(showing);
              }),
         // One that nobody offers, for whoever draws wheels.
         Does("mock", platform,
              [](LiveWorkshop&, const Words&) { return Told(Result(Wheel::Mock::GenRandomGroupedWheel())); }),
         Does("spin", platform,
              [](LiveWorkshop& shop, const Words&) {
                  // The words aren't used: it spins the wheel whose id the controller stored when
                  // it last showed one.
                  return Told(shop.sdk->Wheels()->Spin(shop.wheels->VisibleWheel()));
              }),
         Does("buy", platform,
              [](LiveWorkshop& shop, const Words&) {
                  return Told(shop.sdk->Wheels()->PurchasePremiumTicket(shop.wheels->VisibleWheel()));
              }),
         Does("close", platform, [](LiveWorkshop& shop, const Words&) {
             // Taken before closing, because the controller forgets its popup once that is gone.
             // Asking again afterwards could report that no wheel was shown although one has just
             // been closed.
             WheelPopup* const wheel = shop.wheels->Popup();
             if (wheel) wheel->Close();
             return DoneIf(wheel != nullptr, "No wheel is shown");
         })});
}

// --- The queue

// Whoever listens to events by a command.
constexpr const char* listener = "service command";

// As the services tell which wheel is to be shown. It needs a ticket, which they send with an event.
LiveopsAction ShowingOf(const LiveWorkshop& shop, const std::string& id) {
    // Refuses by throwing, with a hint at the command that helps: for an unknown id, for a wheel
    // that players open themselves, and for a free wheel without a ticket.
    const auto& known = shop.sdk->Wheels()->Wheels();
    const auto found = std::ranges::find(known, id, &Wheel::GroupedWheelMetadata::id);
    if (found == known.end())
        throw std::invalid_argument("No wheel is known as " + id + ": see `service wheels list`");
    if (found->manual) throw std::invalid_argument("Players open it: `service wheels show " + id + "`");
    // A copy that has to live until the payload is built, since the pointer to the free wheel
    // below leads into it.
    Wheel::GroupedWheelMetadata group = *found;
    const Wheel::WheelMetadata* const free = group.Free();
    if (free != nullptr && free->tickets.empty())
        throw std::runtime_error("It has no ticket. An event brings one: `service queue send " +
                                 group.trigger.value().triggerEvents.at(0) + "`");
    // A group without a free wheel is queued with an empty ticket. With a free one, the first of
    // its tickets is sent along: of "a" and "b" that is "a".
    const Json payload{{"ticket_id", free != nullptr ? free->tickets.front() : ""}};
    return {payload.dump(), ActionType::Wheel, NewTraceId(), id};
}

Outcome ShowSoon(LiveWorkshop& shop, const Words& wheels) {
    std::vector<LiveopsAction> actions;
    // All actions are made before the first one is queued. If the second of two ids is unknown,
    // ShowingOf throws here and the first isn't queued either.
    for (std::size_t i = 0; i < wheels.Count(); ++i) actions.push_back(ShowingOf(shop, wheels.Text(i)));
    shop.sdk->Queue()->Enqueue(std::move(actions));
    return Done();
}

// What an event has set off takes a moment to come.
Outcome ShowNext(LiveWorkshop& shop) {
    QueueModule* const queue = shop.sdk->Queue();
    constexpr double longestSeconds = 2;
    // Ends as soon as something waits, and after two seconds at the latest. The answer is false if
    // the queue has stayed empty, which becomes the error below.
    const Task<bool> coming =
        Engine::WaitForOthers([queue] { return !queue->Waiting().empty(); }, longestSeconds);
    const bool isThere = co_await coming;
    if (!isThere) co_return Engine::MakeError("Nothing waits in the queue");
    // The outcome says that something was waiting and the queue was set going, not that a wheel
    // has been shown.
    queue->ProcessQueue();
    co_return Json{{"ok", true}};
}

Outcome ListQueue(LiveWorkshop& shop) {
    // What came before anybody listened is told a frame later.
    LiveWorkshop* const kept = &shop;
    co_await Engine::NextFrame();
    Json list = Json::array();
    for (const LiveopsAction& action : kept->sdk->Queue()->Waiting()) {
        list.push_back({{"type", std::string(Engine::NameOf(action.type))}, {"content", action.contentId}});
    }
    co_return list;
}

void AddQueue(ServiceCommands& commands, VuderazPlatform& platform) {
    // For operations that have no answer of their own: whatever run does, the command reports that
    // it is done. The function is captured by value because it is called long after this one has
    // returned, while the platform is held by reference and must outlive the commands. Commands
    // with something to tell use Does directly.
    const auto does = [&platform](const std::string& usage, auto run) {
        return Does(usage, platform, [run](LiveWorkshop& shop, const Words& words) {
            run(shop, words);
            return Done();
        });
    };
    using Shop = LiveWorkshop;
    commands.Add("queue", {does("send EVENT",
                                [&platform](Shop&, const Words& words) {
                                    // Goes through the game's analytics and not straight to the
                                    // triggering module, so it travels the same way as an event
                                    // that the game sends.
                                    platform.Get<Analytics::IAnalytics>().SendEvent(words.Text(0));
                                }),
                           does("listen EVENT",
                                [](Shop& shop, const Words& words) {
                                    shop.sdk->Triggering()->RegistryEvent(words.Text(0), listener);
                                }),
                           Does("ignore EVENT", platform,
                                [](Shop& shop, const Words& words) {
                                    // Removes only what "listen" has registered, since both use
                                    // the same listener name. Other listeners to the event stay,
                                    // and an event that no command listens to is an error.
                                    return DoneIf(
                                        shop.sdk->Triggering()->RemoveEvent(words.Text(0), listener),
                                        "No command listens to " + words.Text(0));
                                }),
                           does("pause", [](Shop& shop, const Words&) { shop.sdk->Triggering()->Pause(); }),
                           does("resume", [](Shop& shop, const Words&) { shop.sdk->Triggering()->Resume(); }),
                           Does("add WHEEL...", platform, ShowSoon),
                           Does("next", platform, [](Shop& shop, const Words&) { return ShowNext(shop); }),
                           Does("list", platform, [](Shop& shop, const Words&) { return ListQueue(shop); })});
}

// --- Albums and blasts

// Those for beginners are kept apart, and come first.
Task<Result<std::vector<Collectibles::Album>>> AllAlbums(LiveWorkshop& shop) {
    LiveWorkshop* const kept = &shop;
    auto albums = co_await shop.sdk->Collectibles()->GetPlayerAlbums();
    // Beginners' albums go in front in their own order: w1 before a1 and a2 gives w1, a1, a2. If
    // the request failed, its error is passed on and nothing is added.
    if (albums) {
        const auto& first = kept->sdk->Collectibles()->WarmUpAlbums();
        albums->insert(albums->begin(), first.begin(), first.end());
    }
    co_return albums;
}

// Prizes are among the player's orders, and come as they do.
Outcome Won(Task<Result<Json>> drawing) {
    const Result<Json> drawn = co_await drawing;
    // Done after a failed draw too, as an error alone doesn't prove that no prize was booked. The
    // draw's own result is passed on unchanged.
    StoreControlBase::SolvePendingOrders();
    co_return drawn;
}

// The SDK is told of blasts as a screen with balloons would do it.
using Happening = Blast::BlastModule::Happening;

// Takes the happening by value, so the caller's copy keeps its "requested" outcome and carries no
// error. ShowBlast relies on that when it stores its copy for CloseBlast afterwards.
void ReportEnd(const LiveWorkshop& shop, Happening happening, const Engine::Exception& error) {
    happening.outcome = error ? "failure" : "success";
    if (error) {
        // The status goes out as text, so 409 becomes "409", with the description beside it.
        happening.errorType = std::to_string(StatusOf(error));
        happening.errorMessage = Engine::Describe(error);
    }
    shop.sdk->Blasts()->Report(happening);
}

Outcome ShowBlast(LiveWorkshop& shop, int blast) {
    LiveWorkshop* const kept = &shop;
    // Fetched before anything is reported, because the board's id comes with the details. If they
    // fail, the request is still reported, without a board, and then its failure.
    const Result<Blast::PlayerDetailsMetadata> details = co_await shop.sdk->Blasts()->GetPlayerDetails(blast);
    Happening show{.what = "show", .outcome = "requested", .blastId = blast};
    if (details) show.boardId = static_cast<int>(details->boardId);
    kept->sdk->Blasts()->Report(show);
    ReportEnd(*kept, show, details.error());
    if (!details) co_return details.error();
    // Kept only after success, so a blast whose details failed can't be closed. Showing another
    // one replaces it, and CloseBlast then reports the later one.
    kept->shownBlast = show;
    co_return Engine::DataWriter(Engine::DataWriter::Enums::AsNames).Write(*details);
}

Outcome CloseBlast(LiveWorkshop& shop) {
    // Reads and clears in one step, so a second "close" finds nothing and gets the error instead
    // of reporting the dismissal twice.
    std::optional<Happening> shown = std::exchange(shop.shownBlast, std::nullopt);
    if (!shown) return Told(Result<>(Engine::MakeError("No blast is shown")));
    shown->outcome = "dismiss";
    shop.sdk->Blasts()->Report(*shown);
    return Done();
}

Outcome Pop(LiveWorkshop& shop, int blast, int place) {
    LiveWorkshop* const kept = &shop;
    const Result<Blast::PlayerDetailsMetadata> details = co_await shop.sdk->Blasts()->GetPlayerDetails(blast);
    // Unlike in ShowBlast, a failure here ends the command before anything is reported or sent.
    if (!details) co_return details.error();
    const Happening flip{.what = "flip_symbol",
                         .outcome = "requested",
                         .blastId = blast,
                         .boardId = static_cast<int>(details->boardId),
                         .symbolIndex = place};
    kept->sdk->Blasts()->Report(flip);
    const Result<Json> popped =
        co_await Won(kept->Ask({.route = "POST /api/v1/games/*/player/*/blast/*/flip",
                                .ids = {liveGameId, kept->playerId, std::to_string(blast)},
                                .body = Json{{"index", place}}.dump()}));
    ReportEnd(*kept, flip, popped.error());
    co_return popped;
}

void AddAlbums(ServiceCommands& commands, VuderazPlatform& platform) {
    commands.Add("albums", {Does("list", platform,
                                 [](LiveWorkshop& shop, const Words&) { return Told(AllAlbums(shop)); }),
                            Does("finished", platform,
                                 [](LiveWorkshop& shop, const Words&) {
                                     return Told(shop.sdk->Collectibles()->GetPlayerFinishedAlbums());
                                 }),
                            Does("show ID", platform,
                                 [](LiveWorkshop& shop, const Words& words) {
                                     return Told(shop.sdk->Collectibles()->GetAlbumDetails(words.Int(0)));
                                 }),
                            Does("pack ID", platform,
                                 [](LiveWorkshop& shop, const Words& words) {
                                     return Told(shop.sdk->Collectibles()->GetPackDetails(words.Int(0)));
                                 }),
                            Does("open ID", platform, [](LiveWorkshop& shop, const Words& words) {
                                // The id goes into the route as it was typed, whereas "show" and
                                // "pack" need a number. It runs through Won because opening a pack
                                // brings prizes.
                                return Won(shop.Ask({"POST /api/v1/games/*/players/*/packs/*/open",
                                                     {liveGameId, shop.playerId, words.Text(0)}}));
                            })});
    commands.Add(
        "blasts",
        {Does("list", platform,
              [](LiveWorkshop& shop, const Words&) { return Told(shop.sdk->Blasts()->GetBlasts()); }),
         Does("show ID", platform,
              [](LiveWorkshop& shop, const Words& words) { return ShowBlast(shop, words.Int(0)); }),
         Does("close", platform, [](LiveWorkshop& shop, const Words&) { return CloseBlast(shop); }),
         Does("pop ID PLACE", platform,
              [](LiveWorkshop& shop, const Words& words) { return Pop(shop, words.Int(0), words.Int(1)); })});
}

}  // namespace

// Adds the groups one after the other. The commands keep using the platform after this returns, so
// it has to live as long as they do.
void AddPrizeCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    AddWheels(commands, platform);
    AddQueue(commands, platform);
    AddAlbums(commands, platform);
}

}  // namespace Game
