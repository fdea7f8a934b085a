#pragma once

#include <string>

#include "engine/async/Task.h"
#include "engine/scene/Singleton.h"

namespace Vuderaz::Platform {
class VuderazPlatform;
}

namespace Rivoze::Support {

class CustomerSupport;

// Gets the game's players help.
class CustomerSupportHandler : public Engine::Singleton<CustomerSupportHandler> {
public:
    // Once for each platform.
    void Initialize(Vuderaz::Platform::VuderazPlatform& platform);
    // Lets reports of other players in. The servers tell it.
    void SetReportsKey(const std::string& key);

    // Whether it is open. The help may still be starting: then this waits a little, and fails as timed out
    // where it never does.
    Engine::Task<bool> ShowHelpCenter(Engine::Cancellation cancellation = {});
    // Whether it is open.
    bool CreateAndShowTicket();

private:
    // None before it was initialised, or where that has failed.
    CustomerSupport* Support() const;

    Engine::Handle<Vuderaz::Platform::VuderazPlatform> platform;
    std::string reportsKey;
};

}  // namespace Rivoze::Support
