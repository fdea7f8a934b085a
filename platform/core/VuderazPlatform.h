#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Handle.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/PlatformService.h"
#include "platform/core/VuderazPlatformOptions.h"

namespace Vuderaz::Platform {

class FilePersistency;

struct PlatformAccountError {
    int code = 0;
    std::string message;
};

// How signing the player in has ended.
struct PlatformAuthenticationResult {
    std::optional<PlatformAccountError> error;
};

// All services that the game has of its platform, from the end of the build until the platform is disposed.
// They are found by type:
//
//     platform.Get<PlatformLogger>().LogInfo("...");
//     if (IStore* store = platform.Find<IStore>()) ...
//
// One platform stands at a time.
class VuderazPlatform : public Engine::Handled {
public:
    explicit VuderazPlatform(VuderazPlatformOptions options);
    ~VuderazPlatform() override;
    VuderazPlatform(const VuderazPlatform&) = delete;
    VuderazPlatform& operator=(const VuderazPlatform&) = delete;

    static bool IsAlreadyBuilt() { return sharedInstance != nullptr; }

    const VuderazPlatformOptions& Options() const { return options; }
    PlatformEnvironment Environment() const { return options.environment; }
    // Also where the account service says who plays.
    const std::shared_ptr<PlatformIdentity>& Identity() const { return identity; }

    // None for a service that wasn't asked for, or lacked what it needs.
    template <class T>
    T* Find() const {
        for (const Service& service : *services) {
            if (service.type == typeid(T)) return static_cast<T*>(service.instance.get());
        }
        return nullptr;
    }
    template <class T>
    T& Get() const {
        if (T* found = Find<T>()) return *found;
        throw std::logic_error(std::string("The platform was built without a service: ") + typeid(T).name());
    }

    // Makes a service, to be found by the first type:
    //
    //     platform.Add<IStore, Store>(platform.Get<IPlatformNetworking>(), options);
    //
    // One that asks others of itself does so in `Begin()`, which comes once all services stand. The platform
    // ends it when it is disposed: with `Dispose()`, where the service has one, and a frame later for good.
    template <class T, class Made = T, class... Args>
    Made& Add(Args&&... args);
    // Lets a service be found by another of its types as well.
    template <class T>
    void AddName(T& service) {
        services->push_back({typeid(T), {services->back().instance, &service}, nullptr, nullptr});
    }

    void Begin();

    // Lists a service that not every platform has among those that are reported as enabled.
    void Report(PlatformService service) { optionalServices.push_back(service); }
    // "AccountManager;CloudSave;...": first those that every platform has.
    std::string EnabledServices() const;

    // A file of the platform's own.
    FilePersistency File(std::string_view name) const;

    // Raised whenever signing in has ended, well or not, on the main thread.
    Engine::Event<const PlatformAuthenticationResult&> authenticationResult;

    // Ends all services, so that another platform may be built. Safe from within their own callbacks.
    void Dispose();

private:
    // Does one thing with a service, whatever comes of it.
    static void Try(std::function<void()>& what, const char* problem);

    struct Service {
        const std::type_info& type;
        std::shared_ptr<void> instance;
        std::function<void()> begin, dispose;
    };
    // Each was made from those before it, so that the last goes first.
    struct Services : std::vector<Service> {
        ~Services() {
            while (!empty()) pop_back();
        }
    };

    static inline VuderazPlatform* sharedInstance = nullptr;

    VuderazPlatformOptions options;
    std::shared_ptr<PlatformIdentity> identity;
    std::shared_ptr<Services> services = std::make_shared<Services>();
    std::vector<PlatformService> optionalServices;
};

template <class T, class Made, class... Args>
Made& VuderazPlatform::Add(Args&&... args) {
    const auto service = std::make_shared<Made>(std::forward<Args>(args)...);
    std::function<void()> begin, dispose;
    if constexpr (requires { service->Begin(); }) begin = [made = service.get()] { made->Begin(); };
    if constexpr (requires { service->Dispose(); }) dispose = [made = service.get()] { made->Dispose(); };
    services->push_back({typeid(T), std::shared_ptr<T>(service), std::move(begin), std::move(dispose)});
    return *service;
}

}  // namespace Vuderaz::Platform
