#pragma once

#include "protocol/ServerRoute.h"

namespace protos {
class ConfigurationList;
class ConfigurationListRequest;
namespace v1 {
class GetConfigsArgs;
class GetConfigsResponse;
}  // namespace v1
}  // namespace protos

namespace Rivoze::Server::Routes {

struct ConfigurationRoutes {
    static constexpr Route<protos::ConfigurationListRequest, protos::ConfigurationList> GetConfigs{
        "configuration.getConfigs"};
    static constexpr Route<Empty, protos::ConfigurationList> GetVersions{"configuration.getVersions"};
    // Only those that are newer than the player's.
    static constexpr Route<protos::v1::GetConfigsArgs, protos::v1::GetConfigsResponse> GetChanged{
        "configurationHandler.getConfigs"};
};

}  // namespace Rivoze::Server::Routes
