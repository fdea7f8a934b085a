/*
 * Turns wallet bookings into protobuf messages and sends them as analytics events. The public
 * methods differ in the message they build; Fill writes the parts that describe a booking, and
 * Send derives the event's name and parameters from the finished message.
 */
#include "platform/wallet/WalletAnalytics.h"

#include "platform/analytics/IAnalytics.h"
#include "platform/analytics/MessageEvent.h"
#include "protocol/catalog/modules/wallet/convert_currency.pb.h"
#include "protocol/catalog/modules/wallet/currencies_balance.pb.h"
#include "protocol/catalog/modules/wallet/earn_currency.pb.h"
#include "protocol/catalog/modules/wallet/spend_currency.pb.h"

namespace Vuderaz::Platform::Wallet {
namespace {

namespace Messages = catalog::modules::wallet;

// The balance is passed on as the caller gives it. Wallet's DeductFunds sends the one after the
// booking, ConvertFunds the one before, so the two can't be read alike.
void Fill(Messages::Transaction& transaction, const Booking& booking, const std::string& reason) {
    transaction.set_currency_type(booking.currency);
    transaction.set_amount(booking.amount);
    transaction.set_balance(booking.balance);
    transaction.set_kind(reason);
}

void Send(Analytics::IAnalytics& analytics, const google::protobuf::Message& message) {
    // The event is named by the message's full protobuf type name, so renaming a message or its
    // package renames the event too.
    analytics.SendEvent(message.GetTypeName(), Analytics::ParametersOf(message));
}

}  // namespace

void WalletAnalytics::EarnCurrency(const Booking& earned, const std::string& reason) const {
    Messages::EarnCurrency message;
    Fill(*message.mutable_earn_transaction(), earned, reason);
    Send(*analytics, message);
}

void WalletAnalytics::SpendCurrency(const Booking& spent, const std::string& reason) const {
    Messages::SpendCurrency message;
    Fill(*message.mutable_spend_transaction(), spent, reason);
    Send(*analytics, message);
}

void WalletAnalytics::ConvertCurrency(const Booking& spent, const Booking& earned,
                                      const std::string& reason) const {
    Messages::ConvertCurrency message;
    Fill(*message.mutable_spend_transaction(), spent, reason);
    Fill(*message.mutable_earn_transaction(), earned, reason);
    Send(*analytics, message);
}

void WalletAnalytics::CurrenciesBalance(const Amounts& currencies) const {
    Messages::CurrenciesBalance message;
    // Each currency gets its own entry, which the message owns. With no currencies the event is
    // still sent, with an empty list.
    for (const auto& [type, amount] : currencies) {
        Messages::WalletCurrency& balance = *message.add_balances();
        balance.set_currency_type(type);
        balance.set_amount(amount);
    }
    Send(*analytics, message);
}

}  // namespace Vuderaz::Platform::Wallet
