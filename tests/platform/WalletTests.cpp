#include "platform/analytics/Analytics.h"
#include "platform/wallet/WalletAdapters.h"
#include "tests/platform/PlatformTest.h"
#include "tests/platform/ServicesTest.h"

namespace Vuderaz::Platform::Wallet {
namespace {

using Protocol::CurrencyConversionChart;

TEST(CurrencyConversionTest, NobodyEverPaysTooLittle) {
    const CurrencyConversionChart chart(
        {{"ticket", "coin", 100}, {"coin", "ticket", 0.02f}, {"coin", "coin", 2}, {"gem", "coin", 0}});
    const struct {
        const char *from, *to;
        std::int64_t amount;
        std::optional<std::int64_t> price;
    } cases[] = {{"ticket", "coin", 250, 3},
                 {"ticket", "coin", 1, 1},
                 {"ticket", "coin", 0, 0},
                 // The way back is a rounded rate, and a coin dearer than one would think.
                 {"coin", "ticket", 3, 301},
                 {"coin", "coin", 3, {}},
                 // What is worth nothing buys nothing, and can't be bought for nothing.
                 {"gem", "coin", 5, {}},
                 {"coin", "gem", 5, {}},
                 {"coin", "ticket", std::int64_t{1} << 62, {}}};
    for (const auto& [from, to, amount, price] : cases)
        EXPECT_EQ(chart.GetPriceForAmount(from, to, amount), price) << from << " for " << amount << ' ' << to;
}

TEST(WalletCacheTest, AllIsBookedOrNothing) {
    WalletCache cache;
    cache.SetBalance({{{"ticket", {"ticket", 5, {}}}, {"coin", {"coin", 100, {}}}}});
    int changes = 0;
    cache.changed.Subscribe([&](const WalletCache&) { ++changes; });
    const struct {
        bool isSpent;
        Amounts amounts;
        std::optional<WalletErrorType> error;
        std::int64_t tickets, coins;
    } cases[] = {
        {true, {{"coin", 40}, {"ticket", 6}}, WalletErrorType::InsufficientFunds, 5, 100},
        {true, {{"coin", 40}, {"gem", 1}}, WalletErrorType::UnknownCurrencyType, 5, 100},
        {true, {{"coin", 40}, {"ticket", -1}}, WalletErrorType::InvalidCurrencyAmount, 5, 100},
        {false, {{"coin", 40}, {"ticket", -1}}, WalletErrorType::InvalidCurrencyAmount, 5, 100},
        {false, {{"coin", 40}, {"gem", 1}}, WalletErrorType::UnknownCurrencyType, 5, 100},
        {false, {{"ticket", INT64_MAX}}, WalletErrorType::InvalidCurrencyAmount, 5, 100},
        {true, {{"coin", 100}, {"ticket", 5}}, {}, 0, 0},
        {false, {{"coin", 7}}, {}, 0, 7},
    };
    for (const auto& [isSpent, amounts, expected, tickets, coins] : cases) {
        const int before = changes;
        const Result<> booked = isSpent ? cache.Spend("trying", amounts) : cache.Earn("trying", amounts);
        const auto* error = Engine::ErrorAs<WalletError>(booked.error());
        EXPECT_EQ(error ? std::optional(error->error) : std::nullopt, expected);
        EXPECT_EQ(cache.Currency("ticket"), tickets);
        EXPECT_EQ(cache.Currency("coin"), coins);
        EXPECT_EQ(changes - before, booked ? 1 : 0);
    }
}

TEST_F(ServicesTest, TheWalletAndItsServerReckonAlike) {
    Player ann(folder.path, "ann");
    Check(ann, {{"wallet balance", "NotInitialized: .*has not been initialized yet"}});
    ASSERT_EQ(ann.SignIn(), "");
    ann.RunUntil([&] { return ann.platform->Get<Wallet>().IsInitialized(); });
    Check(ann, {{"wallet costs coin 250", R"("ticket":3\})"},
                {"wallet costs ticket 1", R"("coin":101\})"},
                {"wallet costs gem 1", "UnknownCurrencyType"},
                {"wallet deduct ticket 30", R"("ticket".*"amount":70,.*"coin".*"amount":10000,)"},
                {"wallet deduct ticket 71", "InsufficientFunds"},
                {"wallet deduct ticket -1", "InvalidCurrencyAmount"},
                {"wallet convert ticket coin 250", R"("amount":67,.*"amount":10250,)"},
                {"wallet convert coin ticket 1", R"("amount":68,.*"amount":10149,)"},
                {"wallet convert coin coin 1", "UnknownConversionRate"},
                {"wallet add coin 1", "adding funds: .*403"},
                // What was refused there is forgotten here as well.
                {"wallet balance", R"("amount":68,.*"amount":10149,)"}});
    std::string told;
    ann.platform->Get<Analytics::Analytics>().eventSent.Subscribe(
        [&](const std::string& event, const TextMap& parameters) { told += event + ToJson(parameters); });
    Check(ann, {{"wallet report", "ok"}});
    EXPECT_TRUE(std::regex_search(told, std::regex(R"(wallet.CurrenciesBalance.*ticket.*68.*coin.*10149)")))
        << told;
    // Only the service's word counts, whatever is remembered here.
    ann.platform->Get<Wallet>().Cache().SetBalance({{{"ticket", {"ticket", 900, {}}}}});
    Check(ann, {{"wallet deduct ticket 69", "NetworkResponseError: failed deducting funds: .*409"},
                {"wallet balance", R"("amount":68,)"}});
}

TEST_F(ServicesTest, AStoreCanPayWithTheWalletAndGetWhatIsMissing) {
    Player ann(folder.path, "ann");
    ASSERT_EQ(ann.SignIn(), "");
    Wallet& wallet = ann.platform->Get<Wallet>();
    ann.RunUntil([&] { return wallet.IsInitialized(); });
    CurrencyConverter converter(wallet, "ticket");
    const Amounts price{{"ticket", 40}, {"coin", 10'250}};
    const Amounts missing = converter.MissingCurrencies(price);
    EXPECT_EQ(missing, (Amounts{{"coin", 250}}));
    EXPECT_FALSE(CurrencyConverter(wallet).ExistsConversionsTo({"coin"}));
    ASSERT_TRUE(converter.ExistsConversionsTo({"coin"}));
    // What it costs is paid in the other currency.
    EXPECT_EQ(converter.GetConversionCosts(missing), (Amounts{{"ticket", 3}}));

    CurrencyCharger charger(wallet);
    EXPECT_FALSE(charger.SpendCurrencies(price, "test"));
    EXPECT_TRUE(ann.Await(converter.ConvertCurrencies(converter.GetConversionPairs(missing))));
    EXPECT_FALSE(ann.Await(converter.ConvertCurrencies({{{9'000, "ticket"}, {900'000, "coin"}}})));
    EXPECT_TRUE(charger.SpendCurrencies(price, "test"));
    EXPECT_TRUE(CurrencyGiver(wallet).Give({{"ticket", 3}}));
    EXPECT_EQ(wallet.Cache().Currency("ticket"), 100 - 3 - 40 + 3);
    EXPECT_EQ(wallet.Cache().Currency("coin"), 0);
}

// Of two bookings at once, the first is answered last.
using WalletAnswerTest = PlatformTest;
TEST_F(WalletAnswerTest, AnAnswerThatWasOvertakenBringsNothingBack) {
    std::atomic<int> coins = 10;
    std::atomic<bool> isOvertaken = false;
    answer = [&](const std::string& request) {
        const bool isBooking = request.starts_with("POST /v1/wallet/deduct");
        const int left = isBooking ? --coins : coins.load();
        while (isBooking && left == 9 && !isOvertaken) std::this_thread::yield();
        const std::string balance =
            R"({"currencies":{"coin":{"type":"coin","amount":)" + std::to_string(left);
        return Answer("200 OK", R"({"walletConfigJson":"{}","walletBalance":)" + balance + "}}}}");
    };
    const auto platform = VuderazPlatformBuilder({"loopride"}).WithAnalytics({"loopride"}).Build();
    Wallet wallet(platform->Get<IPlatformNetworking>(), platform->Get<Analytics::IAnalytics>(),
                  platform->Get<PlatformLogger>(), {});
    wallet.Initialize();
    RunUntil([&] { return wallet.IsInitialized(); });
    const auto one = wallet.DeductFunds({"test", {{"coin", 1}}}),
               other = wallet.DeductFunds({"test", {{"coin", 1}}});
    RunUntil([&] { return one.IsDone() || other.IsDone(); });
    isOvertaken = true;
    RunUntil([&] { return one.IsDone() && other.IsDone(); });
    EXPECT_EQ(wallet.Cache().Currency("coin"), 8);
}

}  // namespace
}  // namespace Vuderaz::Platform::Wallet
