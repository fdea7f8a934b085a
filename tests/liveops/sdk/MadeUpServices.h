/*
 * Made-up networking and analytics for tests: a request is answered at once, within Send, with
 * status 200 and the body a test has set, and an event is kept under its id, where a later one
 * replaces it, and then passed on to subscribers.
 */
#pragma once

#include <map>
#include <string>

#include "liveops/sdk/core/LiveOpsSDK.h"

namespace VUV::Liveops {

// Answers whatever it is asked with what a test has put there.
struct Services final : Vuderaz::Platform::IPlatformNetworking {
    void Send(Vuderaz::Platform::PlatformRequest request,
              std::shared_ptr<Vuderaz::Platform::ResponseReader> reader) override {
        // Notes only the last part of the address; without a '/' the position wraps to 0 and all
        // of it is noted.
        asked += request.url.substr(request.url.rfind('/') + 1) + " ";
        query = std::move(request.query);
        reader->Tell({.rawData = body, .statusCode = 200});
    }
    std::string body = "{}", asked;
    TextMap query;
};

struct Analytics final : Vuderaz::Platform::Analytics::IAnalytics {
    void SendEvent(const std::string& id, const TextMap& parameters, bool) override {
        told[id] = parameters;
        events(id, parameters);
    }
    std::string Told(const std::string& id, const std::string& name) {
        // The [] adds an empty entry for an event that was never sent, which then reads as
        // "nothing".
        const std::string* const value = told["liveops_sdk:" + id].Find(name);
        return value != nullptr ? *value : "nothing";
    }
    std::map<std::string, TextMap> told;
    Engine::Event<const std::string&, const TextMap&> events;
};

}  // namespace VUV::Liveops
