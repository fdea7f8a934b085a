/*
 * Turns a route and its ids into a request to one service, and the status of an answer into an
 * error or nothing. `Prepare` runs at the start of each `Ask`, so a refused id ends the call
 * before the gate is awaited or anything is sent. The judge comes after the answer and before its
 * body is read, so a failed request is told by its status.
 */
#include "platform/core/networking/ServiceClient.h"

#include <algorithm>
#include <array>

#include "engine/core/Crypto.h"

namespace Vuderaz::Platform {
namespace {

// The names stand in the order of `HTTPMethod`, so the place of a match is its value: "PATCH /x"
// is found at 3, which is `Patch`. A change to one order must be made in the other.
HTTPMethod MethodOf(std::string_view route) {
    constexpr std::array names{"", "GET", "POST", "PATCH", "PUT"};
    const auto found = std::ranges::find(names, route.substr(0, route.find(' ')));
    if (found == names.end()) throw std::logic_error("No such method: " + std::string(route));
    return static_cast<HTTPMethod>(found - names.begin());
}

// Those of dots alone would lead elsewhere, and an empty one to another question.
bool CanStandInPath(const std::string& id) { return !id.empty() && id != "." && id != ".."; }

}  // namespace

Exception JudgeByStatus(const PlatformAnswer& answer) {
    const int status = answer.statusCode;
    // An error outweighs the status: 200 with an error set ends as "unexpected error: 200".
    if (!answer.error && status == 200) return nullptr;
    const auto error = [&](const std::string& message) {
        return Engine::MakeError<ServiceError>(status, message);
    };
    switch (status) {
        case 400: return error("bad request");
        case 401: return error("unauthorized");
        case 404: return error("not found");
        case 500: return error("internal server error");
        default: return error("unexpected error: " + std::to_string(status));
    }
}

// Goes by the status alone and doesn't look at `error`: a time-out becomes "unexpected error: -2".
Exception JudgeByKindOfStatus(const PlatformAnswer& answer) {
    const int status = answer.statusCode;
    return (status >= 200 && status < 300) || status == 304
               ? nullptr
               : Engine::MakeError<ServiceError>(status, "unexpected error: " + std::to_string(status));
}

TextMap BasicCredentials(const std::string& login, const std::string& password) {
    if (login.empty() || password.empty()) return {};
    return {{"Authorization", "Basic " + Engine::ToBase64(login + ':' + password)}};
}

ServiceClient::ServiceClient(IPlatformNetworking& networking, std::string_view host, AnswerJudge judge,
                             Gate gate)
    : networking(&networking),
      address(host.find("://") == host.npos ? "https://" + std::string(host) : host),
      judge(judge),
      gate(std::move(gate)) {}

Result<PlatformRequest> ServiceClient::Prepare(ServiceRequest request) const {
    PlatformRequest prepared{MethodOf(request.route),    address,
                             std::move(request.body),    std::move(request.query),
                             std::move(request.headers), request.options};
    auto id = request.ids.begin();
    for (const char letter : request.route.substr(request.route.find(' ') + 1)) {
        if (letter != '*') {
            prepared.url += letter;
            continue;
        }
        // A missing id is a mistake in the calling code and throws; an unfit one may come from
        // outside and is returned as a failure.
        if (id == request.ids.end())
            throw std::logic_error("An id is missing: " + std::string(request.route));
        if (!CanStandInPath(*id)) return Engine::MakeError("This can't be the id of anything: '" + *id + "'");
        prepared.url += UrlEncoded(*id++);
    }
    return prepared;
}

}  // namespace Vuderaz::Platform
