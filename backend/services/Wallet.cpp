/*
 * Reads and changes the currency amounts of a player, where forNewPlayers is both the list of
 * known currencies and the balance of whoever has no row yet. Deduct, Add and Convert pass their
 * changes to Book, which gives back a refusal or nothing. After nothing they answer with the new
 * Balance, so a successful change and a plain query look alike.
 */
#include "backend/Service.h"
#include "protocol/CurrencyConversionChart.h"

namespace Backend {
namespace {

using Engine::Json;
using Amounts = Engine::OrderedMap<std::string, std::int64_t>;

// A currency missing here is refused by Book and left out of every balance. Changing an amount
// also changes what players without a row for it have.
const Amounts forNewPlayers{{"ticket", 100}, {"coin", 10'000}};
const std::vector<Protocol::CurrencyConversionRate> rates{{"ticket", "coin", 100}};

struct AmountsRequest {
    Amounts currencies;
    std::string reason;

    static auto Fields() { return Engine::Members<&AmountsRequest::currencies, &AmountsRequest::reason>(); }
};

struct ConvertRequest {
    std::string sourceCurrencyType, destinationCurrencyType;
    std::int64_t destinationCurrencyAmount = 0;
    std::string reason;

    static auto Fields() {
        return Engine::Members<&ConvertRequest::sourceCurrencyType, &ConvertRequest::destinationCurrencyType,
                               &ConvertRequest::destinationCurrencyAmount, &ConvertRequest::reason>();
    }
};

// The currency must be one of forNewPlayers, since the result of Find is used unchecked; Book
// tests that first. A player without a row for coins has 10'000 of them, and nothing is written by
// asking.
std::int64_t AmountOf(const Call& call, const std::string& currency) {
    const std::vector<Row> rows =
        call.database.Run("SELECT amount FROM wallet WHERE tenant = ? AND account = ? AND currency = ?",
                          {call.player.tenant, call.player.id, currency});
    return rows.empty() ? *forNewPlayers.Find(currency) : rows[0].Number(0);
}

// Takes a function for the amounts, so that a player's balance and the setup share one form.
Json Currencies(const auto& amountOf) {
    Json currencies = Json::object();
    for (const auto& [type, amount] : forNewPlayers)
        currencies[type] = {{"type", type}, {"amount", amountOf(type)}, {"metadata", Json::object()}};
    return currencies;
}

Answer Balance(const Call& call) {
    const Json currencies = Currencies([&](const std::string& type) { return AmountOf(call, type); });
    return Json{{"walletBalance", {{"currencies", currencies}}}};
}

Answer Conversions(const Call&) { return Json{{"conversionRates", Engine::DataWriter().Write(rates)}}; }

// How the wallet is set up is a text in there.
Answer Initialize(const Call& call) {
    // These are the starting amounts, not what this player has.
    const Json config{
        {"currencyTypes", Currencies([](const std::string& type) { return *forNewPlayers.Find(type); })},
        {"conversionRates", Engine::DataWriter().Write(rates)}};
    // Balance gives a finished answer, so its body is parsed again to add a field to it.
    Json answer = Engine::ParseJson(Balance(call).body);
    answer["walletConfigJson"] = config.dump();
    return answer;
}

// Why this can't be booked, or nothing. Any refusal takes back what was booked before.
std::optional<Answer> Book(const Call& call, const Amounts& changes, int sign) {
    // Each change is read, checked and written before the next, so a later one can be refused when
    // earlier ones are already in the table.
    for (const auto& [type, amount] : changes) {
        if (!forNewPlayers.Contains(type)) return Answer::Error(400, "There is no currency " + type);
        std::int64_t sum = 0;
        // A negative amount is refused first, as a sign of -1 would turn a deduction into a gift;
        // after that the multiplication can't overflow, and the builtin catches a sum that would.
        if (amount < 0 || __builtin_add_overflow(AmountOf(call, type), sign * amount, &sum))
            return Answer::Error(400, "This is no amount");
        // From 10'000 coins, taking 300 leaves 9'700, while taking 10'001 gives -1 and is refused.
        if (sum < 0) return Answer::Error(409, "There isn't enough in the wallet");
        // Writes the new sum, not the difference. The first change of a currency creates its row,
        // later ones replace it by the primary key.
        call.database.Run("INSERT OR REPLACE INTO wallet VALUES (?, ?, ?, ?)",
                          {call.player.tenant, call.player.id, type, sum});
    }
    return std::nullopt;
}

Answer Deduct(const Call& call, const AmountsRequest& wanted) {
    // Balance is read after Book has run, so it shows the new amounts; it is worked out even when
    // a refusal is returned instead.
    return Book(call, wanted.currencies, -1).value_or(Balance(call));
}

Answer Add(const Call& call, const AmountsRequest& wanted) {
    if (!call.settings.isForDevelopers) return Answer::Error(403, "Money is earned, not taken");
    return Book(call, wanted.currencies, 1).value_or(Balance(call));
}

Answer Convert(const Call& call, const ConvertRequest& wanted) {
    const std::string &from = wanted.sourceCurrencyType, &to = wanted.destinationCurrencyType;
    const std::int64_t amount = wanted.destinationCurrencyAmount;
    // The request says how much to receive; the chart gives the price of that in the source
    // currency.
    const auto price = Protocol::CurrencyConversionChart(rates).GetPriceForAmount(from, to, amount);
    if (!price) return Answer::Error(400, "These don't convert");
    // The price is taken first, so whoever can't pay is turned away before anything is added.
    if (const auto refusal = Book(call, {{from, *price}}, -1)) return *refusal;
    return Book(call, {{to, amount}}, 1).value_or(Balance(call));
}

}  // namespace

// Keeps a balance of currencies for each player. They aren't the game's own tickets and coins: developers try
// the platform's wallet with them.
Service Wallet() {
    return {.names = {"wallet"},
            .tables = {"wallet (tenant TEXT, account TEXT, currency TEXT, amount INTEGER, "
                       "PRIMARY KEY (tenant, account, currency)) WITHOUT ROWID"},
            .operations = {{"GET /v1/wallet", Balance},
                           {"GET /v1/wallet/init", Initialize},
                           {"GET /v1/wallet/conversions", Conversions},
                           {"POST /v1/wallet/deduct", Deduct},
                           {"POST /v1/wallet/convert", Convert},
                           {"POST /v1/wallet/add", Add}}};
}

}  // namespace Backend
