/*
 * Brings a wheel onto the screen and joins its popup to the SDK's wheel module and the shop.
 * ShowWheel opens the popup and returns a task that ends when it is gone. A press on its button
 * asks the module for a spin or a ticket, and afterwards the tickets are read from the module
 * again. Spin and BuyPremiumTicket do the work with the service and the shop. The module must be
 * set before a wheel is shown, as its list is searched at once.
 */
#include "game/offers/WheelController.h"

#include <algorithm>

#include "game/offers/LiveopsOffers.h"
#include "game/offers/OfferExecutor.h"
#include "game/scenes/BaseScene.h"
#include "game/store/Shop.h"
#include "game/store/StoreControlBase.h"

namespace Game {
namespace {

using namespace VUV::Liveops::Wheel;
using Engine::Result;

struct SpinWish {
    std::string wheelId, ticket;
    static auto Fields() {
        return Engine::Members<Engine::As("wheel_id", &SpinWish::wheelId), &SpinWish::ticket>();
    }
};

struct SpinAnswer {
    // Counts from 0 in the order of the wheel's wedges, as the popup uses it as an index.
    int field = 0;
    GroupedWheelMetadata groupedWheel;
    static auto Fields() {
        return Engine::Members<&SpinAnswer::field, Engine::As("grouped_wheel", &SpinAnswer::groupedWheel)>();
    }
};

// The result points into the given groups, so it holds only while that list is unchanged. Callers
// keep the id and search again. If nothing is found, name stays as it was.
const WheelMetadata* Find(const std::vector<GroupedWheelMetadata>& groups, const std::string& id,
                          std::string* name = nullptr) {
    for (const GroupedWheelMetadata& group : groups) {
        const auto found = std::ranges::find(group.wheels, id, &WheelMetadata::id);
        if (found == group.wheels.end()) continue;
        if (name != nullptr) *name = group.name;
        return &*found;
    }
    return nullptr;
}

}  // namespace

WheelController::WheelController(Vuderaz::Platform::IPlatformNetworking& networking, std::string playerId)
    : service(networking, liveAddress, "local"),
      playerId(std::move(playerId)) {}

WheelController::Outcome WheelController::ShowWheel(WheelMetadata wheel) {
    const Engine::Completion<Result<>> closed;
    std::string name;
    Find(module->Wheels(), wheel.id, &name);
    wheelId = wheel.id;
    popup = BaseScene::CurrentScene
                ? BaseScene::CurrentScene->OpenPopup<WheelPopup>(
                      "offers/Wheel", [&](WheelPopup& dialog) { dialog.Show(wheel, name); })
                : nullptr;
    if (popup) {
        popup->onGone.Subscribe(Engine::Handle<WheelController>(this), [this](const Game::Popup& gone) {
            // Another wheel may have opened before this one is gone. Its handle must not be
            // cleared by the end of the older popup.
            if (popup.Get() == &gone) popup = nullptr;
        });
        // Bound to no owner, so whoever waits for the task hears of the end even if the controller
        // has gone first.
        popup->onGone.Subscribe([closed](Game::Popup&) { closed.TrySet(Result<>()); });
        popup->pressed.Subscribe(Engine::Handle<WheelController>(this), [this] { SpinOrBuy(); });
        ShowTickets();
    } else {
        closed.TrySet(Result<>(Engine::MakeError("There is no room for a wheel")));
    }
    return closed.Task();
}

void WheelController::ShowTickets() {
    const WheelMetadata* const wheel = Find(module->Wheels(), wheelId);
    if (!popup || wheel == nullptr) return;
    // Each product is sold under its own name.
    const Shop::Product* const known = wheel->price ? Shop::Instance().Find(wheel->price->sku) : nullptr;
    // Without a price, or with a product that the shop doesn't know, this stays empty and the
    // popup sells nothing.
    const auto product = known ? std::make_optional<StoreProduct>(*known) : std::nullopt;
    popup->SetTickets(wheel->tickets.size(), product ? &*product : nullptr);
}

void WheelController::SpinOrBuy() {
    const WheelMetadata* const wheel = Find(module->Wheels(), wheelId);
    // With one ticket or more a press spins. With none, or if the module no longer knows the
    // wheel, it buys.
    const bool canSpin = wheel != nullptr && !wheel->tickets.empty();
    RefreshAfter(this, canSpin ? module->Spin(wheelId) : module->PurchasePremiumTicket(wheelId));
}

// Static and with a handle, because the controller may be gone by the time the answer comes. The
// tickets are shown after a failure too: the press has shut the spin button, and only SetTickets
// opens it again.
Engine::Task<> WheelController::RefreshAfter(Engine::Handle<WheelController> self, Outcome doing) {
    const Result<> done = co_await doing;
    done.Ignore();
    if (self) self->ShowTickets();
}

// The same ticket stops at the same field again, should the answer be lost.
Engine::Task<Result<GroupedWheelMetadata>> WheelController::Spin(SpinRequest request) {
    // The popup on which the spin began. The member may be cleared or lead to another wheel while
    // the service is asked.
    const Engine::Handle<WheelPopup> turning = popup;
    Vuderaz::Platform::ServiceRequest question{.route = "POST /api/v1/games/*/player/*/wheels/*/spin",
                                               .ids = {liveGameId, playerId, request.groupedWheelId}};
    question.body = Vuderaz::Platform::ToJson(SpinWish{request.wheelId, request.ticket});
    Result<SpinAnswer> answer = co_await service.Ask<SpinAnswer>(std::move(question), request.traceId);
    if (!answer) {
        constexpr int notATicket = 409;
        // Only status 409 means that the ticket was refused. Any other failure, a lost connection
        // included, becomes Other.
        const auto type = VUV::Liveops::StatusOf(answer.error()) == notATicket
                              ? WheelSpinErrorType::InvalidTicket
                              : WheelSpinErrorType::Other;
        co_return Engine::MakeError<WheelSpinError>(type, Engine::Describe(answer.error()));
    }
    if (turning) {
        co_await turning->TurnTo(answer->field);
    }
    // The prize is among the player's orders. Who has closed the wheel meanwhile finds it at home.
    StoreControlBase::SolvePendingOrders();
    // Tested again, since the wheel can be closed while it turns, which also ends TurnTo.
    if (turning) turning->ShowPrizeOf(answer->field);
    co_return std::move(answer->groupedWheel);
}

WheelController::Outcome WheelController::BuyPremiumTicket(std::string sku, std::string, std::string) {
    VUV::Liveops::Offers::StartPurchaseRequest request;
    request.product.id = sku;
    request.product.price = VUV::Liveops::Offers::Price{sku, {}};
    const VUV::Liveops::Offers::StartPurchaseResponse response =
        co_await OfferExecutor().StartPurchase(std::move(request));
    if (response.success) co_return Result<>();
    using enum VUV::Liveops::Offers::ErrorType;
    // Cancelled and pending purchases are told apart; every other error type counts as failed.
    co_return Engine::MakeError<WheelPurchaseError>(
        response.errorType == Cancel    ? WheelPurchaseErrorType::IAPCancel
        : response.errorType == Pending ? WheelPurchaseErrorType::IAPPending
                                        : WheelPurchaseErrorType::IAPFail,
        response.errorMessage);
}

}  // namespace Game
