#pragma once

#include <memory>
#include <optional>

#include "liveops/sdk/blasts/BlastModule.h"
#include "liveops/sdk/collectibles/CollectiblesModule.h"
#include "liveops/sdk/offers/OffersModule.h"
#include "liveops/sdk/queue/TriggeringModule.h"
#include "liveops/sdk/slots/ContentSlotModule.h"
#include "liveops/sdk/wheels/WheelModule.h"

namespace VUV::Liveops {

// What a host has switched on of the live offers' SDK. All of it ends with this.
class LiveOpsSDK {
public:
    // Each of them may be absent.
    struct Modules {
        std::unique_ptr<QueueModule> queue;
        std::unique_ptr<TriggeringModule> triggering;
        std::unique_ptr<Wheel::WheelModule> wheels;
        std::unique_ptr<Blast::BlastModule> blasts;
        std::unique_ptr<Collectibles::CollectiblesModule> collectibles;
        std::unique_ptr<ContentSlot::ContentSlotModule> contentSlot;
        std::unique_ptr<Offers::OffersModule> offers;
    };

    LiveOpsSDK(LiveopsContextPtr context, Modules modules)
        : context(std::move(context)),
          modules(std::move(modules)) {}

    void Initialize();

    // Whether whoever runs the game has switched something on. What nobody has named is off.
    bool IsEnabled(const std::string& flag) const { return context->Config().IsEnabled(flag); }

    // Where it tells what it does.
    const AnalyticsWrapper& Analytics() const { return context->analytics; }

    QueueModule* Queue() const { return modules.queue.get(); }
    TriggeringModule* Triggering() const { return modules.triggering.get(); }
    Wheel::WheelModule* Wheels() const { return modules.wheels.get(); }
    Blast::BlastModule* Blasts() const { return modules.blasts.get(); }
    Collectibles::CollectiblesModule* Collectibles() const { return modules.collectibles.get(); }
    Offers::OffersModule* Offers() const { return modules.offers.get(); }

private:
    LiveopsContextPtr context;
    Modules modules;
};

// Puts the SDK together:
//
//     auto sdk = LiveopsSDKBuilder(options).WithOffers({executor, address}).Build();
class LiveopsSDKBuilder {
public:
    explicit LiveopsSDKBuilder(LiveopsOptions options);

    LiveopsSDKBuilder& WithQueueModule(QueueOptions options);
    LiveopsSDKBuilder& WithTriggeringSystem(TriggeringOptions options);
    LiveopsSDKBuilder& WithWheel(Wheel::WheelOptions options);
    LiveopsSDKBuilder& WithBlast(Blast::BlastOptions options);
    LiveopsSDKBuilder& WithCollectibles(Collectibles::CollectiblesOptions options);
    LiveopsSDKBuilder& WithOffers(Offers::OffersOptions options);
    LiveopsSDKBuilder& WithContentSlot(ContentSlot::ContentSlotOptions options);

    // None where whoever runs the game has switched it off. A module that lacks another one is left out:
    // wheels need triggers, and these the queue.
    std::unique_ptr<LiveOpsSDK> Build();

private:
    void Refuse(const std::string& problem, const std::string& event) const;

    LiveopsContextPtr context;
    std::optional<QueueOptions> queue;
    std::optional<TriggeringOptions> triggering;
    std::optional<Wheel::WheelOptions> wheels;
    std::optional<Blast::BlastOptions> blasts;
    std::optional<Collectibles::CollectiblesOptions> collectibles;
    std::optional<Offers::OffersOptions> offers;
    std::optional<ContentSlot::ContentSlotOptions> contentSlot;
};

}  // namespace VUV::Liveops
