#include <google/protobuf/stubs/logging.h>

#include <cstddef>
#include <cstdint>
#include <cstdlib>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/metagame/MetagameConnection.h"
#include "protocol/client_notification.pb.h"
#include "protocol/routes/RaidHooks.h"
#include "protocol/routes/StartupRoutes.h"
#include "protocol/startup.pb.h"

namespace {

using namespace Brannock;
using namespace Vuderaz::Platform;

struct DeafLine : Line {
    void Send(const Frame&) override {}
};

Engine::Task<Engine::Result<Handshake>> Introduce() { co_return Handshake{}; }

}  // namespace

// Whatever a server sends once the game is connected, each request ends, and the game goes on.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    google::protobuf::SetLogHandler(nullptr);  // it tells of every letter that is none
    Engine::Journal::Instance().SetEcho(false);
    static Engine::Runtime runtime({Engine::Clock::Source::Hand});
    static PlatformMetrics metrics(runtime.clock, {});
    const PlatformIdentity player{.accountId = "ann"};
    Line::Listener line;
    MetagameConnection connection(
        [&](const Address&, Line::Listener listener) {
            line = std::move(listener);
            return std::make_unique<DeafLine>();
        },
        {.isOverheard = true}, player, Introduce, metrics, {});
    using namespace Rivoze::Server::Routes;
    connection.Subscribe(RaidHooks::RaidNotify, [](const auto&) {});
    connection.Connect();
    line.onFrame({FrameKind::Welcome});
    runtime.RunFrame();
    if (!connection.IsConnected()) std::abort();
    // Numbered from 1 on.
    const auto first = connection.Request(StartupRoutes::Start, {});
    const auto second = connection.Request(StartupRoutes::Start, {});

    FrameReader reader(longestFromServer);
    reader.Add({reinterpret_cast<const char*>(data), size});
    for (auto frame = reader.Next(); frame && *frame; frame = reader.Next()) line.onFrame(**frame);
    line.onEnd(Engine::MakeError("The server has hung up"));
    runtime.RunFrame();
    runtime.RunFrame();
    if (!first.IsDone() || !second.IsDone() || connection.IsConnected()) std::abort();
    return 0;
}
