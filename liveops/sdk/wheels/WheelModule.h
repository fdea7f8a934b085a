#pragma once

#include <functional>

#include "liveops/sdk/queue/TriggeringModule.h"
#include "liveops/sdk/wheels/WheelErrors.h"
#include "liveops/sdk/wheels/WheelMetadata.h"

namespace VUV::Liveops::Wheel {

struct SpinRequest {
    std::string groupedWheelId, wheelId, ticket, traceId;
};

// The game's side: it draws wheels, and its server decides where they stop.
class ILiveopsWheelController {
public:
    virtual ~ILiveopsWheelController() = default;

    // Ends when the player has closed it.
    virtual Engine::Task<Engine::Result<>> ShowWheel(WheelMetadata wheel) = 0;
    // Brings how the group stands after the spin, or an empty record if nobody told. Fails with a
    // WheelSpinError.
    virtual Engine::Task<Engine::Result<GroupedWheelMetadata>> Spin(SpinRequest request) = 0;
    // Sells a product that comes with a spin, which the ticket is good for. Fails with a WheelPurchaseError.
    virtual Engine::Task<Engine::Result<>> BuyPremiumTicket(std::string sku, std::string wheelId,
                                                            std::string ticket) = 0;
};

struct WheelOptions {
    std::shared_ptr<ILiveopsWheelController> controller;
    std::string apiUrl;
};

// Knows which wheels the player may turn and what tickets they hold, and has the game show them one after the
// other: the free wheel first, then the one that costs something.
class WheelModule final : public ILiveopsModule {
public:
    using Outcome = Engine::Task<Engine::Result<>>;

    WheelModule(LiveopsContextPtr context, WheelOptions options, QueueModule& queue,
                TriggeringModule& triggering);

    std::string_view ModuleName() const override { return "Wheel"; }
    void Initialize() override;

    Outcome GetWheels();
    // Those that the player opens, and those that wait for something to happen.
    const std::vector<GroupedWheelMetadata>& Wheels() const { return wheels; }
    // With those that the player opens, each time that they were fetched.
    Engine::Event<const std::vector<GroupedWheelMetadata>&> OnPassiveWheelsUpdated;

    // For a wheel that the player opens. Ends when the last one of its group was closed.
    Outcome ShowPassiveWheel(const std::string& id);
    // For one whose moment has come. The ticket that came with it is added.
    Outcome ShowTriggeredWheel(const std::string& id, const std::string& ticket, const std::string& source,
                               const std::string& traceId);
    // The first that waits for something to happen to these players, with a ticket that they hold already.
    Outcome ShowTriggeredWheelFromSegment(const std::string& segment);
    bool IsWheelVisible() const { return visible != nullptr; }

    // Of the wheel on the screen.
    Outcome Spin(const std::string& wheelId);
    Outcome PurchasePremiumTicket(const std::string& wheelId);

private:
    static Outcome Fetch(Engine::Handle<WheelModule> self);
    static Outcome ShowAll(Engine::Handle<WheelModule> self, GroupedWheelMetadata group, std::string traceId);
    static Outcome SpinVisible(Engine::Handle<WheelModule> self, std::string ticket, std::string traceId);
    static Outcome Buy(Engine::Handle<WheelModule> self, std::string sku, std::string traceId);

    GroupedWheelMetadata* Find(const std::string& id, bool manual);
    // Why it can't be shown now, or nothing.
    std::string FaultOf(GroupedWheelMetadata* group) const;
    Outcome Show(GroupedWheelMetadata& group, const std::string& ticket, const std::string& traceId);
    Outcome Refuse(const std::string& error, TextMap about) const;
    void Tell(const std::string& step, TextMap parameters = {}) const;

    const LiveopsContextPtr context;
    const WheelOptions options;
    const LiveopsLogger logger;
    const LiveopsService service;
    QueueModule& queue;
    TriggeringModule& triggering;
    std::vector<GroupedWheelMetadata> wheels;
    bool haveCome = false;  // be it that there are none
    // On the screen. Lists that come meanwhile don't change what the player sees.
    std::unique_ptr<GroupedWheelMetadata> visibleGroup;
    WheelMetadata* visible = nullptr;
};

}  // namespace VUV::Liveops::Wheel
