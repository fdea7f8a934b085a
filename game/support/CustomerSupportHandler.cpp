/*
 * Adds the support module to the platform and passes on the wish to open the help centre or a
 * ticket. Both ways look the module up anew through Support and give up with a warning where there
 * is none; the help centre also waits until the provider has started. The reports key may come
 * before or after Initialize, as it is kept here and handed on in either case.
 */
#include "game/support/CustomerSupportHandler.h"

#include <stdexcept>

#include "engine/async/Waits.h"
#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "game/support/CustomerSupport.h"
#include "platform/core/VuderazPlatform.h"

namespace Rivoze::Support {

void CustomerSupportHandler::Initialize(Vuderaz::Platform::VuderazPlatform& newPlatform) {
    platform = newPlatform;
    if (Support()) return;
    try {
        auto& support = newPlatform.Add<CustomerSupport>(newPlatform, SupportConfiguration::Load());
        support.SetReportsKey(reportsKey);
        support.Initialize();
    } catch (const std::exception& error) {
        Engine::LogError(std::string("Initialization of Customer Support failed. ") + error.what());
    }
}

void CustomerSupportHandler::SetReportsKey(const std::string& key) {
    reportsKey = key;
    if (Support()) Support()->SetReportsKey(key);
}

CustomerSupport* CustomerSupportHandler::Support() const {
    return platform ? platform->Find<CustomerSupport>() : nullptr;
}

Engine::Task<bool> CustomerSupportHandler::ShowHelpCenter(Engine::Cancellation cancellation) {
    const Engine::Handle self(this);
    if (!Support()) {
        Engine::LogWarning("Customer Support not initialized.");
        co_return false;
    }
    constexpr std::chrono::seconds patience{3};
    const auto end = Engine::Clock::Current().Scaled() + patience;
    const auto isReady = [self] { return self && self->Support() && self->Support()->IsInitialized(); };
    // The handler itself may be gone after any frame, so isReady asks self first. It then stays
    // false, and the wait ends in the timeout or by cancellation, without touching the lost
    // object.
    while (!isReady()) {
        if (Engine::Clock::Current().Scaled() >= end)
            throw std::runtime_error("The help didn't start in time");
        co_await Engine::NextFrame(cancellation);
    }
    self->Support()->Windows().ShowHelpCenter();
    co_return true;
}

bool CustomerSupportHandler::CreateAndShowTicket() {
    if (!Support()) {
        Engine::LogWarning("Customer Support not initialized.");
        return false;
    }
    Support()->Windows().CreateAndShowTicket({});
    return true;
}

}  // namespace Rivoze::Support
