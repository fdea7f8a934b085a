#include "backend/Service.h"

namespace Backend {
namespace {

Answer Accept(const Call&) { return {}; }

}  // namespace

// Takes what games measure and log. Nobody here wants to look at it.
Service Collector() {
    return {.names = {"telemetry", "remote-logging"},
            .operations = {{"POST /v1/metrics", Accept, Asks::Anybody, Says::Pages},
                           {"POST /v1/flush", Accept, Asks::Anybody, Says::Pages}}};
}

}  // namespace Backend
