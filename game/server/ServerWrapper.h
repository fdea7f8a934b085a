#pragma once

#include <google/protobuf/empty.pb.h>

#include <functional>
#include <string>
#include <type_traits>

#include "engine/async/Task.h"
#include "platform/metagame/MetagameErrors.h"
#include "protocol/Messages.h"
#include "protocol/ServerRoute.h"

namespace Game {

// The one gate through which the game talks to its server.
class ServerWrapper {
public:
    template <class Answer>
    using OnSuccess = std::function<void(const Answer&)>;
    using OnError = std::function<void(const Vuderaz::Platform::MetagameServerError&)>;

    // What takes a request to the server, and calls back on the main thread with the bytes of its answer. One
    // whose answer is lost is let go.
    using Answered = std::function<void(const Engine::Result<std::string>&)>;
    using Carrier =
        std::function<void(std::string_view route, const std::string& request, Answered answered)>;
    static void ConnectThrough(Carrier newCarrier) { carrier = std::move(newCarrier); }

    // Whether calls go out.
    static bool IsHealthy() { return static_cast<bool>(carrier); }

    // Asks the server. One of the callbacks comes later; neither does when the call is dropped or lost.
    template <class Request, class Answer>
    static void ServerCall(const Rivoze::Server::Routes::Route<Request, Answer>& route,
                           const std::type_identity_t<Request>& request,
                           std::type_identity_t<OnSuccess<Answer>> onSuccess = {}, OnError onError = {}) {
        if (!IsHealthy()) return Drop();
        carrier(route.GetMetagameRoute(), Protocol::Encode(request),
                [onSuccess = std::move(onSuccess), onError = std::move(onError),
                 name = route.GetMetagameRoute()](const Engine::Result<std::string>& bytes) {
                    Answer answer;
                    if (!IsAnswer(name, bytes, answer, onError)) return;
                    if (onSuccess) onSuccess(answer);
                });
    }

    // The same, to be awaited. A call that gets no answer ends as an error.
    template <class Request, class Answer>
    static Engine::Task<Engine::Result<Answer>> Ask(Rivoze::Server::Routes::Route<Request, Answer> route,
                                                    std::type_identity_t<Request> request,
                                                    OnError onError = {}) {
        // It ends as cancelled when nobody can call back any more.
        const auto asking = [&] {
            const Engine::Completion<Answer> answered;
            ServerCall(
                route, request, [answered](const Answer& answer) { answered.TrySet(answer); }, onError);
            return answered.Task();
        }();
        try {
            co_return co_await asking;
        } catch (const std::exception&) {
            co_return Engine::CaughtException();
        }
    }

private:
    static void Drop();
    static bool IsAnswer(std::string_view route, const Engine::Result<std::string>& bytes,
                         google::protobuf::Message& answer, const OnError& onError);

    static inline Carrier carrier;
};

}  // namespace Game
