/*
 * Blasts take turns on a timetable worked out from the clock alone. A request asks Now which one
 * runs and then Load how far the player is; Load may already write, as it turns new payments into
 * picks. Flip pops a balloon: it checks, charges, finds the prize through Behind and saves, while
 * List and Show describe what is there. What hides behind the balloons isn't stored but drawn
 * again from the same lot, so the row keeps only which ones were popped.
 */
#include <algorithm>
#include <nlohmann/json.hpp>

#include "backend/live/LiveWorld.h"
#include "engine/core/Clock.h"
#include "engine/core/DateText.h"

namespace Backend {
namespace {

using Engine::DateTime;
using Engine::Json;
using namespace Live;

// The timetable is counted from here. Another date would change the cycle numbers, and with them
// the rows and lots that go by them.
const DateTime first = DateTime::FromDate(2024, 1, 1);

// One blast follows the other, and then the first one again. None runs where no table lists any.
struct Running {
    // Null before the first day and where no blast has days. It points into the content, which
    // owns the plan.
    const BlastPlan* blast = nullptr;
    // Counts blasts from 1, not rounds: of two blasts, the first has cycles 1, 3, 5.
    int cycle = 0;
    DateTime begin, end;
};

// Walks from blast to blast until one ends after now. With blasts of 7 and 3 days on 9 January
// 2024, the first pass gives cycle 1 from the 1st to the 8th, the second gives cycle 2 from the
// 8th to the 11th, and there it stops. The moment of an end belongs to the next blast.
Running Now(const Call& call) {
    const std::vector<BlastPlan>& blasts = Content::Of(call).blasts;
    // Without this, blasts of 0 days alone would keep the loop going forever, and an empty table
    // would make the modulo divide by zero. A blast of 0 days among others is passed over but
    // still takes a cycle number.
    const bool runsAny = std::ranges::any_of(blasts, [](const BlastPlan& blast) { return blast.days > 0; });
    const DateTime now = Engine::Clock::Current().UtcNow();
    Running running{nullptr, 0, first, first};
    while (runsAny && running.end <= now) {
        running.blast = &blasts[running.cycle++ % blasts.size()];
        running.begin = running.end;
        running.end = running.begin + std::chrono::days(running.blast->days);
    }
    return running;
}

// How far a player is in the blast that runs. Boards count from 0; balloons that were popped are letters of a
// text.
struct Progress {
    // Tickets pay for entering a board, picks for popping one balloon each.
    int board = 0, tickets = 0, picks = 0;
    // Boards that were entered before lots had a key stay as they were drawn.
    enum Entered { No, WithoutKey, Yes } entered = No;
    std::vector<int> popped;
};

// Replaces the whole row of this blast and cycle, with the values in the order of the table's
// columns. The entered state is stored as its number, 0 to 2, so its names may not change places.
void Save(const Call& call, const Running& running, const Progress& progress) {
    call.database.Run(
        "INSERT OR REPLACE INTO blasts VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)",
        {call.player.tenant, call.player.id, running.blast->id, running.cycle, progress.board,
         progress.tickets, progress.picks, static_cast<int>(progress.entered), Json(progress.popped).dump()});
}

// Payments for the board's product bring more picks, each once.
int PicksFromPayments(const Call& call, const Running& running, const Progress& progress) {
    // Marks the payments as used and returns what they bring: two payments at 5 picks each give
    // 10. The caller has to save that sum, as the same payments aren't found again.
    const BlastPlan::More& more = running.blast->boards[progress.board].more;
    const std::vector<Row> payments = call.database.Run(
        "SELECT id FROM orders WHERE tenant = ? AND account = ? AND product = ? AND isForMoney AND paidAt >= "
        "? AND id "
        "NOT IN (SELECT payment FROM blast_payments WHERE tenant = ? AND player = ?)",
        {call.player.tenant, call.player.id, more.sku, running.begin.UnixSeconds(), call.player.tenant,
         call.player.id});
    for (const Row& payment : payments) {
        call.database.Run("INSERT INTO blast_payments VALUES (?, ?, ?)",
                          {call.player.tenant, call.player.id, payment[0]});
    }
    return static_cast<int>(payments.size()) * more.picks;
}

// Needs a running blast. Without a row the player starts on board 0 with the blast's tickets and
// no picks, and nothing is stored until a payment or a pop.
Progress Load(const Call& call, const Running& running) {
    const std::vector<Row> rows = call.database.Run(
        "SELECT board, tickets, picks, entered, popped FROM blasts WHERE tenant = ? AND player = ? AND blast "
        "= ? AND "
        "cycle = ?",
        {call.player.tenant, call.player.id, running.blast->id, running.cycle});
    Progress progress;
    progress.tickets = running.blast->tickets;
    if (!rows.empty()) {
        // There may have been more boards and balloons when the player came there.
        const std::vector<BlastPlan::Board>& boards = running.blast->boards;
        // A stored board 4 becomes 2 where three boards are left. This comes before the popped
        // balloons are filtered, as they are measured against that board.
        progress.board = std::min(static_cast<int>(rows[0].Number(0)), static_cast<int>(boards.size()) - 1);
        progress.tickets = static_cast<int>(rows[0].Number(1));
        progress.picks = static_cast<int>(rows[0].Number(2));
        progress.entered = static_cast<Progress::Entered>(rows[0].Number(3));
        progress.popped = Engine::ReadAs<std::vector<int>>(Engine::ParseJson(rows[0][4]));
        std::erase_if(progress.popped,
                      [&](int balloon) { return balloon >= boards[progress.board].balloons; });
    }
    // Saved at once: the payments are already marked as used, and a flip that is refused later
    // saves nothing.
    if (const int more = PicksFromPayments(call, running, progress); more > 0) {
        progress.picks += more;
        Save(call, running, progress);
    }
    return progress;
}

// What hides behind a balloon: nothing, a prize, or the jackpot.
struct Hidden {
    int type = 0;
    const Prize* prize = nullptr;
};

// The same for a player whenever it is asked.
Hidden Behind(const Call& call, const Running& running, const Progress& progress, int balloon) {
    // Shuffles the numbers of the places and reads the one this balloon got: 0 is the jackpot, the
    // next are the prizes in their order, the rest are empty. With 9 balloons and 3 prizes, 1 to 3
    // are prizes and 4 to 8 nothing.
    const BlastPlan::Board& plan = running.blast->boards[progress.board];
    std::vector<int> places(plan.balloons);
    for (std::size_t i = 0; i < places.size(); ++i) places[i] = static_cast<int>(i);
    Lot lot(call, "blast " + std::to_string(running.cycle) + ' ' + std::to_string(progress.board),
            progress.entered == Progress::WithoutKey ? "" : call.settings.lotsKey);
    // The number of draws and their order decide the board, so a change here would move prizes on
    // boards that players have already begun.
    for (std::size_t left = places.size(); left > 1; --left) {
        std::swap(places[left - 1], places[lot.Draw(static_cast<int>(left))]);
    }
    constexpr int prize = 1, jackpot = 2;
    if (places[balloon] == 0) return {jackpot, &plan.jackpot};
    const auto place = static_cast<std::size_t>(places[balloon] - 1);
    return place < plan.prizes.size() ? Hidden{prize, &plan.prizes[place]} : Hidden{};
}

Json Flipped(const Call& call, const Running& running, const Progress& progress) {
    Json symbols = Json::array();
    for (std::size_t i = 0; i < progress.popped.size(); ++i) {
        const Hidden hidden = Behind(call, running, progress, progress.popped[i]);
        Json symbol{{"index", i}, {"slot_index", progress.popped[i]}, {"type", hidden.type}};
        if (hidden.prize) symbol["reward"] = Reward(call, *hidden.prize);
        symbols.push_back(std::move(symbol));
    }
    return symbols;
}

// Blast 3 has boards 31, 32 and so on. Blasts stay apart up to ten boards: the tenth of blast 3 is
// 40, the first of blast 4 is 41.
int BoardId(const Running& running, int board) { return running.blast->id * 10 + board + 1; }

Json Details(const Call& call, const Running& running, const Progress& progress) {
    return {{"player_details",
             {{"blast_id", running.blast->id},
              {"board_id", BoardId(running, progress.board)},
              {"board_number", progress.board + 1},
              {"cycle", running.cycle},
              {"picks", progress.picks},
              {"tickets", progress.tickets},
              {"entered", progress.entered != Progress::No},
              {"symbols_flipped", Flipped(call, running, progress)}}}};
}

Json Scheduling(const Running& running) {
    return {{"start_date", Engine::ToIsoText(running.begin)},
            {"end_date", Engine::ToIsoText(running.end)},
            {"duration", running.blast->days},
            {"human_readable", ""}};
}

Answer List(const Call& call) {
    const Running running = Now(call);
    if (!running.blast) return Json{{"blasts", Json::array()}};
    const Progress progress = Load(call, running);
    Json boards = Json::array();
    const std::vector<BlastPlan::Board>& plans = running.blast->boards;
    // Popped balloons are kept for the current board only, so boards that were left behind show
    // none either.
    for (int i = 0; i < static_cast<int>(plans.size()); ++i) {
        const BlastPlan::Board& plan = plans[i];
        constexpr int forMoney = 2, regular = 0;
        boards.push_back(
            {{"id", BoardId(running, i)},
             {"number", i + 1},
             {"entry_cost_amount", plan.entry},
             {"initial_picks_amount", plan.picks},
             {"number_of_symbols", plan.balloons},
             {"jackpot", Reward(call, plan.jackpot)},
             {"symbols_flipped", i == progress.board ? Flipped(call, running, progress) : Json::array()},
             {"offers",
              {{{"order", 0},
                {"price_type", forMoney},
                {"price_sku", plan.more.sku},
                {"price_amount", 99},
                {"pick_amount", plan.more.picks},
                {"pick_type", regular}}}}});
    }
    const Json blast{
        {"id", running.blast->id},
        {"name", running.blast->name},
        {"picks", progress.picks},
        {"tickets", progress.tickets},
        {"cycle", running.cycle},
        {"segment_id", 0},
        {"current_board",
         {{"id", BoardId(running, progress.board)}, {"entered", progress.entered != Progress::No}}},
        {"scheduling", Scheduling(running)},
        {"boards", boards}};
    return Json{{"blasts", Json::array({blast})}};
}

// Compares as text, so 7 fits blast 7 but 07 doesn't. True also means that the blast isn't null,
// which Load relies on.
bool IsRunning(const Running& running, const std::string& id) {
    return running.blast && std::to_string(running.blast->id) == id;
}

Answer Show(const Call& call) {
    const Running running = Now(call);
    if (!IsRunning(running, call.path[7])) return Answer::Error(404, "No such blast runs");
    return Details(call, running, Load(call, running));
}

struct FlipWish {
    int index = -1;
    static auto Fields() { return Engine::Members<&FlipWish::index>(); }
};

// Works on a copy until Save at the end, so a wish that is refused on the way costs neither
// tickets nor picks.
Answer Flip(const Call& call, const FlipWish& wish) {
    const Running running = Now(call);
    if (!IsRunning(running, call.path[7])) return Answer::Error(404, "No such blast runs");
    Progress progress = Load(call, running);
    const std::vector<BlastPlan::Board>& plans = running.blast->boards;
    const BlastPlan::Board& plan = plans[progress.board];
    if (wish.index < 0 || wish.index >= plan.balloons) return Answer::Error(404, "No such balloon");
    if (std::ranges::find(progress.popped, wish.index) != progress.popped.end()) {
        return Answer::Error(409, "It is popped already");
    }
    // The first pop enters the board. With 10 tickets, a board that costs 4 and gives 5 picks
    // leaves 6 tickets, and 4 picks after this pop if there were none before.
    if (progress.entered == Progress::No) {
        if (progress.tickets < plan.entry) return Answer::Error(409, "The tickets are too few");
        progress.tickets -= plan.entry;
        progress.picks += plan.picks;
        progress.entered = Progress::Yes;
    }
    if (progress.picks == 0) return Answer::Error(409, "No picks are left");
    --progress.picks;
    progress.popped.push_back(wish.index);
    const Hidden hidden = Behind(call, running, progress, wish.index);
    if (hidden.prize) {
        // Cycle, board and balloon make the name, as in blast-12-0-5, so no two balloons of a
        // player share one.
        Owe(call,
            "blast-" + std::to_string(running.cycle) + "-" + std::to_string(progress.board) + "-" +
                std::to_string(wish.index),
            *hidden.prize);
    }
    // Made before the move to the next board, or the game wouldn't see the jackpot it just popped.
    const Json answer = Details(call, running, progress);
    constexpr int jackpot = 2;
    // The fields left out below fall back to not entered and nothing popped, so the next board
    // costs its entry anew.
    const bool isLast = progress.board + 1 == static_cast<int>(plans.size());
    // After the last board the player stays with it. Picks are theirs, on whichever board.
    if (hidden.type == jackpot && !isLast)
        progress = {.board = progress.board + 1, .tickets = progress.tickets, .picks = progress.picks};
    Save(call, running, progress);
    return answer;
}

}  // namespace

// Balloons to pop, week after week.
Service LiveBlasts() {
    return {.names = {"live"},
            .tables =
                {"blasts (tenant TEXT, player TEXT, blast INTEGER, cycle INTEGER, board INTEGER, tickets "
                 "INTEGER, picks INTEGER, entered INTEGER, popped TEXT, PRIMARY KEY (tenant, player, blast, "
                 "cycle)) WITHOUT ROWID",
                 "blast_payments (tenant TEXT, player TEXT, payment TEXT, PRIMARY KEY (tenant, player, "
                 "payment)) WITHOUT ROWID"},
            .operations = {{"GET /api/v1/games/*/players/*/blasts", Tokened<List>},
                           {"GET /api/v1/games/*/player/*/blast/*", Tokened<Show>},
                           {"POST /api/v1/games/*/player/*/blast/*/flip", Flip}}};
}

}  // namespace Backend
