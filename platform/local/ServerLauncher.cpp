#include "platform/local/ServerLauncher.h"

#include "engine/web/Web.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform {

void UseServers(const LocalServers& servers) {
    Engine::Web& web = Engine::Web::Current();
    web.TrustAuthority(servers.authority);
    for (const std::string_view host : PlatformServiceHosts::All) web.Reroute(host, servers.web);
    if (!servers.game.empty()) web.Reroute(PlatformServiceHosts::GameHost, servers.game);
    // They serve everybody, and so are no part of the platform.
    for (const char* host : {"localization.loopride.example", "time.loopride.example"}) {
        web.Reroute(host, servers.web);
    }
}

}  // namespace Vuderaz::Platform
