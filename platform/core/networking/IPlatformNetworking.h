#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "engine/async/Task.h"
#include "platform/core/JsonText.h"
#include "platform/core/networking/PlatformRequest.h"

namespace Vuderaz::Platform {

// The answer to one request. A service may answer well with a body that doesn't read, and ill with one that
// does, so that these are told apart; what counts as success is for each caller to say.
template <class T>
struct PlatformNetworkResponse : PlatformAnswer {
    T data{};
};

// Makes sense of an answer for whoever asked.
class ResponseReader {
public:
    virtual ~ResponseReader() = default;
    // Turns the body into what was asked for, on any thread.
    virtual void Parse(const std::string& body) = 0;
    // Calls back, once, on the main thread. What is left then may be destroyed on any.
    virtual void Tell(PlatformAnswer answer) = 0;
};

// The way to the platform's services. Each request is answered once, on the main thread, in a later frame;
// callbacks of a platform that was disposed meanwhile are dropped.
class IPlatformNetworking {
public:
    virtual ~IPlatformNetworking() = default;

    //     networking.SendRequest<CreateResponse>(
    //         {HTTPMethod::Post, route, ToJson(request)},
    //         [this](const PlatformNetworkResponse<CreateResponse>& response) { ... });
    template <class T>
    void SendRequest(PlatformRequest request,
                     std::function<void(const PlatformNetworkResponse<T>&)> callback);
    // For tasks, which are cancelled when the platform is disposed first.
    template <class T>
    Engine::Task<PlatformNetworkResponse<T>> SendRequest(PlatformRequest request);

    // Headers of a service's own, which go with all requests to the platform's hosts. The platform's own
    // can't be replaced, and letters' case makes no difference.
    void SetPlatformHeader(const std::string& name, const std::string& value);
    void RemovePlatformHeader(const std::string& name);
    // All that go there, also those that prove who the player is.
    virtual TextMap GetPlatformHeaders() const { return headers; }

protected:
    virtual void Send(PlatformRequest request, std::shared_ptr<ResponseReader> reader) = 0;

private:
    template <class T>
    class Reader;

    TextMap headers;
};

template <class T>
class IPlatformNetworking::Reader : public ResponseReader {
public:
    using Response = PlatformNetworkResponse<T>;

    explicit Reader(std::function<void(Response&)> callback) : callback(std::move(callback)) {}

    void Parse(const std::string& body) override {
        try {
            data = FromJson<T>(body);
        } catch (const std::logic_error&) {
            // Dates of other zones take the game's clock, which only the main thread has.
        }
    }
    void Tell(PlatformAnswer answer) override {
        const std::function<void(Response&)> tell = std::exchange(callback, nullptr);
        if (!tell) return;
        if (!data) data = FromJson<T>(answer.rawData);
        static_cast<PlatformAnswer&>(response) = std::move(answer);
        response.deserializationException = data->error();
        if (*data) response.data = std::move(*data).value();
        tell(response);
    }

private:
    std::function<void(Response&)> callback;
    std::optional<Engine::Result<T>> data;
    // Goes with the reader, which may be thrown away elsewhere.
    Response response;
};

template <class T>
void IPlatformNetworking::SendRequest(PlatformRequest request,
                                      std::function<void(const PlatformNetworkResponse<T>&)> callback) {
    Send(std::move(request), std::make_shared<Reader<T>>(std::move(callback)));
}

template <class T>
Engine::Task<PlatformNetworkResponse<T>> IPlatformNetworking::SendRequest(PlatformRequest request) {
    using Response = PlatformNetworkResponse<T>;
    const Engine::Completion<Response> answered;
    Send(std::move(request), std::make_shared<Reader<T>>(
                                 [answered](Response& response) { answered.TrySet(std::move(response)); }));
    return answered.Task();
}

}  // namespace Vuderaz::Platform
