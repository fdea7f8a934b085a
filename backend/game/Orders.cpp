/*
 * Carries out short text orders that make a running server fail on purpose, move its clock or push
 * something to players, and answers in JSON. Obey splits the text, finds the entry of `orders`
 * whose usage begins with the first word, and calls its function with the second. A function
 * rejects a bad word by throwing, before it has changed anything, and Obey turns that into an
 * error answer.
 */
#include "backend/game/Orders.h"

#include <algorithm>
#include <cstdlib>
#include <nlohmann/json.hpp>
#include <sstream>

#include "engine/data/Json.h"
#include "protocol/routes/DailyTasksHooks.h"

namespace Backend {
namespace {

using Kind = Faults::Kind;

// The plain function pointer carries no state of its own, so orders that differ only in a fault or
// a reason are instances of one template.
struct Order {
    // Its first word is the name that Obey looks for, so rewording the usage can rename the order.
    const char* usage;
    const char* effect;
    // The word behind the order's name may be missing.
    void (*carryOut)(GameServer& server, const std::string& word);
};

template <Kind kind>
void AtNext(GameServer& server, const std::string& route) {
    // Those of services begin with a slash, and whoever misspells one waits for nothing.
    if (!server.Knows(route) && !route.starts_with('/'))
        throw std::invalid_argument("Which route? Such as match3.finish, or /v1/orders/pending");
    // There is one fault for a route: a second order for the same one replaces the first.
    server.faults.next[route] = kind;
}

// All that is asked meets with this, until it is told to be "off".
template <const Engine::Exception& reason>
void RefuseAll(GameServer& server, const std::string& word) {
    // Maintenance and upgrade share this field, so the later order replaces the earlier, and "off"
    // for either ends both.
    server.faults.refusesAll = word == "off" ? nullptr : reason;
}

double Number(const std::string& word, double most) {
    char* end = nullptr;
    const double number = std::strtod(word.c_str(), &end);
    // strtod stops at the first character that doesn't fit, so "5x" leaves `end` at the x. An
    // empty word would pass for 0 and needs its own test. The negated comparison also rejects NaN,
    // which the word "nan" yields.
    if (word.empty() || *end != 0 || !(number >= 0))
        throw std::invalid_argument("How many? '" + word + "' is no number from 0 on");
    // Brings even "inf" down to the limit, so that callers can cast the result to int.
    return std::min(number, most);
}

void Slow(GameServer& server, const std::string& seconds) {
    constexpr double longest = 3'600;
    // Fractions count down to the millisecond: 0.25 gives 250. The longest delay comes to
    // 3,600,000, which fits an int.
    server.faults.delay = std::chrono::milliseconds(static_cast<int>(Number(seconds, longest) * 1'000));
}

void Wait(GameServer& server, const std::string& minutes) {
    constexpr int longest = 365 * 24 * 60;
    // The cast drops fractions, so 1.5 lets one minute pass. The sleep precedes LetTimePass, which
    // thus runs at the later time.
    Engine::Clock::Current().Sleep(std::chrono::minutes(static_cast<int>(Number(minutes, longest))));
    server.LetTimePass();
}

// Until its next run begins.
void LetEventBegin(GameServer& server, const std::string& event) {
    const Engine::DateTime now = Engine::Clock::Current().UtcNow();
    const Rules::EventRun next = server.World().rules.events.calendar.Next(event, now);
    // Checked before the sleep, so that a misspelt name doesn't move the time.
    if (next.number < 0) throw std::invalid_argument("Which event? Such as drop-zone");
    Engine::Clock::Current().Sleep(next.beginsAt - now);
    server.LetTimePass();
}

void HangUp(GameServer& server, const std::string&) { server.HangUpOnAll(); }

void Meet(GameServer& server, const std::string& word) {
    using enum Neighbours::Company;
    // Has to be checked, as the choice below would take any unknown word for "anybody". The
    // setting holds for all players of this world, not for one.
    if (word != "players" && word != "bots" && word != "anybody")
        throw std::invalid_argument("Meet whom? players, bots or anybody");
    server.World().neighbours.company = word == "players" ? Players : word == "bots" ? Bots : Anybody;
}

// As with maintenance and upgrade, any word but "off" switches it on, and so does none.
void SpeakJson(GameServer& server, const std::string& word) { server.speaksJson = word != "off"; }

void TakeForVersion(GameServer& server, const std::string& version) {
    server.versionOfAll = version == "off" ? std::nullopt : std::optional(version);
}

void Kick(GameServer& server, const std::string&) { server.KickAll(); }

void Push(GameServer& server, const std::string& kind) {
    if (kind == "attack") return server.SendBots(&Visits::AttackByBot);
    if (kind == "raid") return server.SendBots(&Visits::RaidByBot);
    if (kind != "dailyTasks") throw std::invalid_argument("Push what? attack, raid or dailyTasks");
    // The route's name comes from its declaration in the protocol, so a change there carries over
    // to here.
    server.PushToAll(
        std::string(Rivoze::Server::Routes::DailyTasksHooks::DailyTasksProcessingDone.GetMetagameRoute()));
}

// An entry here is all that a new order needs: Obey finds it, and the help lists it. `stop` leaves
// through _Exit, which runs no destructors and returns to nobody, so that order gets no answer.
constexpr Order orders[] = {
    {"slow SECONDS", "every answer takes so long; 0 ends it", Slow},
    {"drop ROUTE", "the next such request is carried out, but never answered", AtNext<Kind::Drop>},
    {"cut ROUTE", "the next such request is carried out, and the connection breaks", AtNext<Kind::CutAfter>},
    {"lose ROUTE", "the connection breaks before the next such request is heard", AtNext<Kind::CutBefore>},
    {"refuse ROUTE", "the next such request can't be right", AtNext<Kind::Refuse>},
    {"fail ROUTE", "the next such request meets with an accident", AtNext<Kind::Fail>},
    {"forbid ROUTE", "the next such request comes from nobody who is signed in", AtNext<Kind::Forbid>},
    {"maintenance [off]", "whatever is asked has to wait", RefuseAll<inMaintenance>},
    {"upgrade [off]", "whoever asks needs a newer game", RefuseAll<upgradeRequired>},
    {"hangup", "the connection breaks now", HangUp},
    {"wait MINUTES", "so much time passes at once", Wait},
    {"event NAME", "time passes until this event begins again, such as drop-zone", LetEventBegin},
    {"meet players|bots|anybody", "whom players find when they look for a rival", Meet},
    {"json [off]", "games that connect from now on are spoken to in JSON", SpeakJson},
    {"version VERSION|off", "games that connect from now on are taken for this one, such as 0.9.0",
     TakeForVersion},
    {"kick", "the player is there on another device", Kick},
    {"push attack|raid|dailyTasks", "a bot comes by, or tasks have changed", Push},
    {"stop", "the servers are gone from one moment to the next",
     [](GameServer&, const std::string&) { std::_Exit(1); }},
};

}  // namespace

std::string Obey(GameServer& server, const std::string& text) {
    std::istringstream words(text);
    std::string name, word;
    // Reads two words and ignores the rest: "slow 2 now" does the same as "slow 2". A missing word
    // stays empty.
    words >> name >> word;
    for (const Order& order : orders) {
        const std::string_view usage = order.usage;
        // A usage without arguments has no space. Then find returns npos, and substr takes the
        // whole, so "hangup" matches too.
        if (usage.substr(0, usage.find(' ')) != name) continue;
        try {
            order.carryOut(server, word);
            return R"({"ok":true})";
        } catch (const std::exception& error) {
            return Engine::WriteJson({{"error", error.what()}});
        }
    }
    // Empty text and "help" go on to the list of orders; any other name that matched nothing is an
    // error.
    if (!name.empty() && name != "help") return Engine::WriteJson({{"error", "There is no order " + name}});
    Engine::Json known;
    for (const Order& order : orders) known[order.usage] = order.effect;
    return Engine::WriteJson({{"orders", known}});
}

}  // namespace Backend
