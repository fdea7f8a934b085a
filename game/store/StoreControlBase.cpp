#include "game/store/StoreControlBase.h"

#include <algorithm>
#include <charconv>

#include "engine/async/Waits.h"
#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "game/park/BusinessScene.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"
#include "game/state/LeaguesDivisionsData.h"
#include "game/state/ThisPlayer.h"
#include "game/store/ContentGiver.h"
#include "game/store/PurchaseDialogs.h"
#include "game/store/Shop.h"
#include "platform/purchases/DesktopBilling.h"
#include "platform/store/StoreError.h"
#include "protocol/reward.pb.h"

namespace Game {
namespace {

using namespace Vuderaz::Platform::Store;
using Engine::Result;
using Engine::Task;
using Vuderaz::Platform::Error;

// Home does once no dialog is left. Whoever has come from another one than the shop needs the goods there.
bool WillHomeShowIt() {
    auto* const home = dynamic_cast<Rivoze::Source::BusinessScene*>(BaseScene::CurrentScene.Get());
    if (!home) return false;
    const auto& open = home->Popups().CurrentPopups();
    return open.empty() || dynamic_cast<const StoreControlBase*>(open.front());
}

std::string MetadataOf(const Error& error, const char* key) {
    const std::string* const told = error.metadata.Find(key);
    return told ? *told : "";
}

// The store tells exactly what has happened; the player wants to know whether they have it, and whether they
// have paid.
PurchaseResult ResultOf(const Engine::Exception& exception, bool isForMoney) {
    using enum PurchaseResult;
    if (!exception) return Done;
    const auto* const failure = Engine::ErrorAs<StoreError>(exception);
    if (!failure) return Failed;
    const Error& error = failure->error;
    if (error.message == Errors::claimFailed) return Done;
    if (error.message == Errors::paidContentNotGiven) return Pending;
    if (error == Errors::PurchaseFailed) {
        const std::string reason = MetadataOf(error, "error");
        return reason.starts_with("UserCanceled")      ? Canceled
               : reason.starts_with("PurchasePending") ? Pending
                                                       : Failed;
    }
    if (error == Errors::ProductSupplyLimitReached || error == Errors::ProductNotFound) return SoldOut;
    if (error == Errors::InsufficientCurrencies || error == Errors::PurchaseDeclined) return OutOfTickets;
    if (error.code != Errors::responseError) return Failed;
    // Tickets were taken and the goods given before the service was told; money is paid after it was asked.
    if (!isForMoney) return Done;
    const std::string status = MetadataOf(error, "statusCode");
    return status == "404" || status == "409" ? SoldOut : Failed;
}

void Report(const StoreProduct& product, const std::string& place) {
    float dollars = 0;
    const std::string& price = product.usdPrice;
    const auto read = std::from_chars(price.data(), price.data() + price.size(), dollars);
    if (product.sold.IsIap() && read.ec == std::errc()) Shop::Instance().paid(dollars);
    AnalyticsHandler::Instance().SendInventoryAnalytic(place);
}

// A season has one pass: a second payment would bring nothing. Phones' stores refuse it by themselves.
bool IsPassOnItsWay(const StoreProduct& product) {
    if (product.type != StoreProduct::Type::SeasonPass) return false;
    const auto* billing = Shop::Instance().platform->Find<Vuderaz::Platform::Purchases::DesktopBilling>();
    return billing && billing->IsOnItsWay(product.sold.price.sku);
}

Task<PurchaseResult> Purchase(StoreProduct product, std::string origin, std::string place) {
    Shop& shop = Shop::Instance();
    // Nobody can press anything twice meanwhile, and sees that something goes on.
    co_await Engine::Seconds(1, ThisPlayer::Leaves());
    const bool countsAtOnce = product.sold.IsOffer() || !WillHomeShowIt();
    // A payment may take longer than the player stays in their league.
    const float leagueBonus = LeaguesDivisionsData::Instance().PurchasesBonus();
    Vuderaz::Platform::TextMap metadata{{"price", product.usdPrice},
                                        {"league_bonus", Engine::Format("{0}", leagueBonus)}};
    if (product.sold.IsOffer())
        metadata.Set("offer_id", product.offerKey.empty() ? product.sold.offerId : product.offerKey);
    const Result<Content> bought = co_await shop.Buy(product.sold, origin, std::move(metadata), countsAtOnce);
    // It has yet to be claimed.
    if (bought && product.sold.IsIap()) StoreControlBase::SolvePendingOrders();
    const PurchaseResult result =
        bought ? PurchaseResult::Done : ResultOf(bought.error(), product.sold.IsIap());
    if (!bought) {
        Engine::Breadcrumb("[Store Controller] Purchase has failed. Reason: " +
                           Engine::Describe(bought.error()));
    }
    if (result == PurchaseResult::Done) {
        Report(product, place.empty() ? origin : place);
        if (product.sold.IsOffer()) shop.offerBought(product.offerKey);
    }
    // Its card goes.
    if (result == PurchaseResult::SoldOut) shop.RefreshStoreContent();
    co_return result;
}

// What the player has now, and could still lose: it is claimed later.
Task<std::vector<Order>> Settle(Shop& shop) {
    // Its content tells which products there are.
    if (!shop.IsReady()) {
        if (const Result<> opened = co_await shop.RefreshStoreContent(); !opened)
            co_return std::vector<Order>();
    }
    // A purchase hands over what it brings itself.
    co_await Engine::Until([&shop] { return !shop.purchases.AnyOut(); }, Engine::WaitPhase::Routines,
                           ThisPlayer::Leaves());
    shop.handedOver.clear();
    Result<std::vector<Order>> solved = co_await shop.SolvePendingOrders();
    if (!solved) {
        Engine::LogWarning("[Store] Failed to claim pending orders. Error: " +
                           Engine::Describe(solved.error()));
        co_return std::vector<Order>();
    }
    for (const Order& order : *solved) {
        // Prizes were shown where they were won, and some goods are there already: only the service hadn't
        // heard.
        const auto come = std::ranges::find(shop.handedOver, order.id, [](const Content& content) {
            return content.identification.orderIdentifier;
        });
        if (order.productId.empty() || come == shop.handedOver.end()) continue;
        shop.arrived.Change([&](std::vector<Shop::Arrival>& all) {
            all.push_back({order.productId, *come});
        });
    }
    if (!solved->empty()) shop.settled();
    std::erase_if(*solved, [](const Order& order) { return order.isClaimed; });
    co_return *solved;
}

}  // namespace

bool StoreControlBase::CanOpen() const { return Shop::Instance().IsReady(); }

Task<PurchaseResult> StoreControlBase::Buy(StoreProduct product, std::string origin, std::string place) {
    const Engine::Tokens& purchases = Shop::Instance().purchases;
    if (purchases.AnyOut()) co_return PurchaseResult::Busy;
    Engine::Token underWay = purchases.Take();
    PurchaseResult result = PurchaseResult::OutOfTickets;
    if (IsPassOnItsWay(product)) {
        result = PurchaseResult::Pending;
    } else if (Charger().HasEnoughCurrency(product.sold.price.currencies)) {
        const Engine::Handle<Popup> waiting(PurchaseDialogs::Wait());
        try {
            const Task<PurchaseResult> buying = Purchase(product, std::move(origin), std::move(place));
            // A payment may never answer. If it does after all, the goods come by themselves. Until they have
            // paid, players may take their time.
            const Engine::Clock& clock = Engine::Clock::Current();
            auto begunAt = clock.Scaled();
            while (!buying.IsDone() && clock.Scaled() - begunAt <= std::chrono::minutes(10)) {
                co_await Engine::NextFrame(ThisPlayer::Leaves());
                if (PurchaseDialogs::AreAskingToPay()) begunAt = clock.Scaled();
            }
            if (buying.IsDone()) {
                result = buying.Get();
            } else {
                result = PurchaseResult::Pending;
                Shop::Instance().platform->Get<Vuderaz::Platform::Purchases::Purchases>().StopWaiting();
            }
        } catch (const Engine::OperationCancelled&) {
            // The player has left, and takes the shop along.
            throw;
        } catch (const std::exception& fault) {
            // The game goes on, and whatever was paid is found again at home.
            Engine::LogError(std::string("A purchase has broken off: ") + fault.what());
            result = PurchaseResult::Failed;
        }
        if (waiting) waiting->Close();
        PurchaseDialogs::StopAskingToPay();
    }
    underWay.reset();
    const Engine::Handle<Popup> dialog(PurchaseDialogs::Tell(product, result));
    if (dialog) {
        const Engine::Completion<> closed;
        dialog->onGone.Subscribe([closed](Popup&) { closed.TrySet(); });
        co_await closed.Task();
    }
    co_return result;
}

Task<> StoreControlBase::SolvePendingOrders() {
    Shop& shop = Shop::Instance();
    shop.mayOwe = true;
    if (shop.settlings.AnyOut()) co_return;
    const Engine::Token underWay = shop.settlings.Take();
    // Something may have been paid while it was asked what was.
    while (std::exchange(shop.mayOwe, false)) {
        const std::vector<Order> waiting = co_await Settle(shop);
        if (waiting.empty()) continue;
        // Made once, as the player may be away from home for long.
        const ContentGiver giver;
        const auto areKept = [&] {
            return std::ranges::all_of(waiting, [&](const Order& order) { return giver.IsKept(order.id); });
        };
        co_await Engine::Until([&] { return shop.mayOwe || areKept(); }, Engine::WaitPhase::Routines,
                               ThisPlayer::Leaves());
        shop.mayOwe = true;
    }
}

}  // namespace Game
