#pragma once

#include "game/offers/WheelPopup.h"
#include "liveops/sdk/wheels/WheelModule.h"
#include "platform/core/networking/ServiceClient.h"

namespace Game {

// Shows wheels in a dialog, asks the service where they stop, and sells spins through the shop: each comes
// along with a product.
class WheelController final : public VUV::Liveops::Wheel::ILiveopsWheelController, public Engine::Handled {
public:
    using Outcome = Engine::Task<Engine::Result<>>;
    using Group = VUV::Liveops::Wheel::GroupedWheelMetadata;

    WheelController(Vuderaz::Platform::IPlatformNetworking& networking, std::string playerId);

    // Whose wheels these are.
    VUV::Liveops::Wheel::WheelModule* module = nullptr;

    Outcome ShowWheel(VUV::Liveops::Wheel::WheelMetadata wheel) override;
    Engine::Task<Engine::Result<Group>> Spin(VUV::Liveops::Wheel::SpinRequest request) override;
    Outcome BuyPremiumTicket(std::string sku, std::string wheelId, std::string ticket) override;

    // The wheel on the screen, if any.
    WheelPopup* Popup() const { return popup.Get(); }
    const std::string& VisibleWheel() const { return wheelId; }

private:
    void SpinOrBuy();
    void ShowTickets();
    static Engine::Task<> RefreshAfter(Engine::Handle<WheelController> self, Outcome doing);

    VUV::Liveops::LiveopsService service;
    std::string playerId, wheelId;
    Engine::Handle<WheelPopup> popup;
};

}  // namespace Game
