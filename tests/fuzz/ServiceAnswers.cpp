#include <cstddef>
#include <cstdint>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "liveops/sdk/core/LiveOpsSDK.h"
#include "platform/store/StoreContent.h"

namespace {

using namespace Vuderaz::Platform;
using namespace VUV::Liveops;

struct Service final : IPlatformNetworking {
    void Send(PlatformRequest, std::shared_ptr<ResponseReader> reader) override {
        reader->Tell({.rawData = answer, .statusCode = 200});
    }
    std::string answer;
};

struct Nobody final : Analytics::IAnalytics {
    void SendEvent(const std::string&, const TextMap&, bool) override {}
};

}  // namespace

// What the store, wheels, balloons and albums hear from their services. The first letter says who asks.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    static Engine::Runtime runtime{{Engine::Clock::Source::Hand, {}}};
    Engine::Journal::Instance().SetEcho(false);
    static Service service;
    static Nobody analytics;
    static const auto sdk = [] {
        const std::string address = "https://live.example";
        auto made = LiveopsSDKBuilder({service, analytics, {}, "me"})
                        .WithBlast({address})
                        .WithCollectibles({address})
                        .Build();
        made->Initialize();
        return made;
    }();
    if (size == 0) return 0;
    service.answer.assign(reinterpret_cast<const char*>(data) + 1, size - 1);
    switch (*data) {
        case 's': FromJson<Store::ReadContent>(service.answer).IsSuccessful(); break;
        case 'o': FromJson<Store::PendingOrders>(service.answer).IsSuccessful(); break;
        case 'b': sdk->Blasts()->GetBlasts(); break;
        case 'd': sdk->Blasts()->GetPlayerDetails(1); break;
        case 'a': sdk->Collectibles()->GetPlayerAlbums(); break;
        case 'f': sdk->Collectibles()->GetPlayerFinishedAlbums(); break;
        case 'p': sdk->Collectibles()->GetPackDetails(1); break;
        default: break;
    }
    return 0;
}
