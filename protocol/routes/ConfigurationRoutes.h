#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class ConfigurationList;
class ConfigurationListRequest;
}  // namespace protos

namespace Rivoze::Server::Routes {

struct ConfigurationRoutes {
    static constexpr Route<protos::ConfigurationListRequest, protos::ConfigurationList> GetConfigs{
        "configuration.getConfigs"};
    static constexpr Route<Empty, protos::ConfigurationList> GetVersions{"configuration.getVersions"};
};

}  // namespace Rivoze::Server::Routes
