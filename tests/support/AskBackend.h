#pragma once

#include <map>
#include <nlohmann/json.hpp>
#include <string>
#include <utility>

#include "backend/Reception.h"

namespace Backend {

// Who somebody says they are.
struct Caller {
    std::string tenant, id, token;
};

// Asks as over the network: the body arrives only once the request was let in.
inline Answer Ask(Reception& reception, const std::string& service, Request request,
                  const Caller& caller = {}) {
    request.host = service + ".loopride.example";
    request.headers["vuderaz-platform-tenant-id"] = caller.tenant;
    request.headers["vuderaz-platform-player-id"] = caller.id;
    request.headers["vuderaz-platform-player-token"] = caller.token;
    const std::string body = std::exchange(request.body, {});
    const Reception::Entry entry = reception.Admit(request);
    if (entry.refusal) return *entry.refusal;
    if (body.size() > entry.largestBody) return Answer::Error(413, "This is too much at once");
    request.body = body;
    return reception.Take(entry, std::move(request));
}

// Signs Ann up, who is nobody yet, and tells by what she is known.
inline std::string TokenOfAnn(Reception& reception) {
    Request request = Request::To("POST", "/accounts");
    request.body = R"({"tenantId":"t","id":"ann","accountData":{}})";
    using namespace nlohmann::literals;
    return Engine::ParseJson(Ask(reception, "authentication", std::move(request)).body)
        .value("/account/securityToken"_json_pointer, "");
}

}  // namespace Backend
