/*
 * Offers the platform's wallet as text commands: each handler takes its arguments from the words
 * by position, calls the wallet or its reports, and hands back what is to be told. The wallet is
 * looked up once, while the commands are being added, and each handler keeps the pointer found
 * then, so the wallet must outlive the commands.
 */
#include "platform/tools/ServiceCommands.h"
#include "platform/wallet/Wallet.h"

namespace Vuderaz::Platform {

void AddWalletCommands(ServiceCommands& commands, VuderazPlatform& platform) {
    auto* wallet = platform.Find<Wallet::Wallet>();
    if (!wallet) return;
    const auto params = [](const Words& words) {
        // Shared by "deduct" and "add", which both take the currency first and the amount second:
        // "add X 5" passes {X, 5}.
        return Wallet::TransactionParams{"service", {{words.Text(0), words.Int(1)}}};
    };
    commands.Add(
        "wallet",
        {{"balance", [=](const Words&) { return Told(wallet->GetWalletBalance()); }},
         // To analytics, as it is remembered.
         {"report",
          [=](const Words&) {
              Wallet::Amounts held;
              for (const auto& [type, currency] : wallet->Cache().Balance().currencies)
                  held.Set(type, currency.amount);
              wallet->Reports().CurrenciesBalance(held);
              return Done();
          }},
         {"deduct CURRENCY AMOUNT",
          [=](const Words& words) { return Told(wallet->DeductFunds(params(words))); }},
         {"convert FROM TO AMOUNT",
          [=](const Words& words) {
              return Told(wallet->ConvertFunds(words.Text(0), words.Text(1), words.Int(2), "service"));
          }},
         {"costs CURRENCY AMOUNT",
          [=](const Words& words) { return Told(wallet->GetConversionCosts(words.Text(0), words.Int(1))); }},
         {"add CURRENCY AMOUNT", [=](const Words& words) {
              return Told(wallet->AddFunds(params(words), Wallet::WalletUpdatePolicy::SyncCacheWithService));
          }}});
}

}  // namespace Vuderaz::Platform
