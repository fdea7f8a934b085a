#pragma once

#include "backend/Service.h"

namespace Backend {

// Takes what games measure and log. Nobody here wants to look at it.
class Collector : public Service {
public:
    Collector() {
        for (const char* what : {"POST /v1/metrics", "POST /v1/flush"}) {
            On(what, [](const Request&) { return Answer(); });
        }
    }
};

}  // namespace Backend
