#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Picture.h"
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
    // How often to try and how long to wait, where the usual won't do.
    std::optional<PlatformNetworkingOptions> options{};
};

// A header for services that know the game by a name and a password. None where either is missing.
TextMap BasicCredentials(const std::string& login, const std::string& password);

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
// From 200 to 299, and 304: nothing has changed since.
Exception JudgeByKindOfStatus(const PlatformAnswer& answer);

// An answer for whoever also wants to know its status. None comes with 304, or from a service that has
// nothing to say.
template <class Answer>
struct WithStatus {
    int status = 0;
    Answer answer{};
};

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
    // an answer to read, only the outcome counts. An `Engine::Picture` is read from its file.
    template <class Answer = void>
    Engine::Task<Result<Answer>> Ask(ServiceRequest request) const {
        return Carry<Answer>(*this, std::move(request));
    }

private:
    template <class Answer>
    struct Reader {
        using Body = Answer;
        static Result<Answer> Read(PlatformNetworkResponse<Body> response) {
            if (response.deserializationException) return response.deserializationException;
            return std::move(response.data);
        }
    };

    // Goes on after its caller, and the client, may be gone.
    template <class Answer>
    static Engine::Task<Result<Answer>> Carry(ServiceClient client, ServiceRequest request);
    Result<PlatformRequest> Prepare(ServiceRequest request) const;

    IPlatformNetworking* networking;
    std::string address;
    AnswerJudge judge;
    Gate gate;
};

template <>
struct ServiceClient::Reader<void> {
    using Body = Engine::Json;
    static Result<> Read(const PlatformNetworkResponse<Body>&) { return {}; }
};

template <>
struct ServiceClient::Reader<Engine::Picture> {
    using Body = Engine::Json;
    static Result<Engine::Picture> Read(const PlatformNetworkResponse<Body>& response) {
        const auto* bytes = reinterpret_cast<const std::uint8_t*>(response.rawData.data());
        return Engine::Picture::From({bytes, response.rawData.size()});
    }
};

template <class Answer>
struct ServiceClient::Reader<WithStatus<Answer>> {
    using Body = typename Reader<Answer>::Body;
    static Result<WithStatus<Answer>> Read(PlatformNetworkResponse<Body> response) {
        const int status = response.statusCode;
        if (status == 304 || response.rawData.empty()) return WithStatus<Answer>{status};
        Result<Answer> answer = Reader<Answer>::Read(std::move(response));
        if (!answer) return answer.error();
        return WithStatus<Answer>{status, std::move(*answer)};
    }
};

template <class Answer>
Engine::Task<Result<Answer>> ServiceClient::Carry(ServiceClient client, ServiceRequest request) {
    using Body = typename Reader<Answer>::Body;
    Result<PlatformRequest> prepared = client.Prepare(std::move(request));
    if (!prepared) co_return prepared.error();
    if (client.gate) {
        co_await client.gate();
    }
    const Engine::Task<PlatformNetworkResponse<Body>> asking =
        client.networking->template SendRequest<Body>(*std::move(prepared));
    PlatformNetworkResponse<Body> response = co_await asking;
    if (Exception error = client.judge(response)) co_return error;
    co_return Reader<Answer>::Read(std::move(response));
}

}  // namespace Vuderaz::Platform
