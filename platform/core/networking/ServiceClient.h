#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/Results.h"
#include "platform/core/networking/IPlatformNetworking.h"

namespace Vuderaz::Platform {

// What a service is asked: `{"GET /documents/*", {documentId}}`.
struct ServiceRequest {
    // As the service itself lists it.
    std::string_view route;
    // One for each star. They may come from anywhere: whatever is in them, they stay one part of the path.
    std::vector<std::string> ids{};
    // A record as JSON: `ToJson(record)`.
    std::string body{};
    TextMap query{}, headers{};
};

// Why a service didn't do what it was asked. Services whose callers tell failures apart have kinds of their
// own.
class ServiceError : public std::runtime_error {
public:
    ServiceError(int code, const std::string& message) : std::runtime_error(message), code(code) {}

    // The status of the answer, or a `NetworkError`.
    int code;
};

// Says what callers are told of an answer; nothing when the service did what it was asked.
using AnswerJudge = Exception (*)(const PlatformAnswer& answer);
// Only 200 is a success: "not found", "unexpected error: 503".
Exception JudgeByStatus(const PlatformAnswer& answer);

// One of the platform's services, for whoever asks it. What is written on top of this reads like a table of
// what the service does:
//
//     Task<Result<UserReportResult>> SendPlayerReport(PlayerReport report) const {
//         return service.Ask<UserReportResult>({.route = "POST /user-report/player", .body =
//         ToJson(report)});
//     }
class ServiceClient {
public:
    // Ends when requests may leave.
    using Gate = std::function<Engine::Task<>()>;

    // Takes a host, or a whole address where the service may be another one.
    ServiceClient(IPlatformNetworking& networking, std::string_view host, AnswerJudge judge = JudgeByStatus,
                  Gate gate = {});

    // The answer as a value, or what went wrong: a success that doesn't read as one is a failure too. Without
    // an answer to read, only the outcome counts.
    template <class Answer = void>
    Engine::Task<Result<Answer>> Ask(ServiceRequest request) const {
        return Carry<Answer>(*this, std::move(request));
    }

private:
    // Goes on after its caller, and the client, may be gone.
    template <class Answer>
    static Engine::Task<Result<Answer>> Carry(ServiceClient client, ServiceRequest request);
    Result<PlatformRequest> Prepare(ServiceRequest request) const;

    IPlatformNetworking* networking;
    std::string address;
    AnswerJudge judge;
    Gate gate;
};

template <class Answer>
Engine::Task<Result<Answer>> ServiceClient::Carry(ServiceClient client, ServiceRequest request) {
    constexpr bool isRead = !std::is_void_v<Answer>;
    using Body = std::conditional_t<isRead, Answer, Engine::Json>;

    Result<PlatformRequest> prepared = client.Prepare(std::move(request));
    if (!prepared) co_return prepared.error();
    if (client.gate) {
        const Engine::Task<> opening = client.gate();
        co_await opening;
    }
    const Engine::Task<PlatformNetworkResponse<Body>> asking =
        client.networking->template SendRequest<Body>(*std::move(prepared));
    PlatformNetworkResponse<Body> response = co_await asking;
    if (Exception error = client.judge(response)) co_return error;
    if constexpr (isRead) {
        if (response.deserializationException) co_return response.deserializationException;
        co_return std::move(response.data);
    } else {
        co_return Result<>();
    }
}

}  // namespace Vuderaz::Platform
