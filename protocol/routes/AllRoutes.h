#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "protocol/ServerRoute.h"

namespace google::protobuf {
class Message;
}

namespace Rivoze::Server::Routes {

// For whoever chooses a route by its name: developers. Whatever is written in code takes the route itself,
// and is told at once when a message doesn't fit.
struct KnownRoute {
    ServerRoute route;
    std::unique_ptr<google::protobuf::Message> (*newRequest)();
    std::unique_ptr<google::protobuf::Message> (*newAnswer)();
};

// Feature by feature.
const std::vector<KnownRoute>& AllRoutes();
// None if nobody knows it.
const KnownRoute* FindRoute(std::string_view name);

}  // namespace Rivoze::Server::Routes
