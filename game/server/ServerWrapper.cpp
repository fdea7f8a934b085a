#include "game/server/ServerWrapper.h"

#include "engine/core/Journal.h"

namespace Game {

void ServerWrapper::Drop() {
    Engine::LogError("Connection error, not making server call");
    Engine::Breadcrumb("ServerCall: Connection error, not making server call");
}

bool ServerWrapper::IsAnswer(std::string_view route, const Engine::Result<std::string>& bytes,
                             google::protobuf::Message& answer, const OnError& onError) {
    using Vuderaz::Platform::MetagameServerError;
    const Engine::Result<> read = bytes ? Protocol::Decode(*bytes, answer) : Engine::Result<>(bytes.error());
    if (read) return true;
    Engine::LogError("Error Communicating with Server \nRoute: " + std::string(route) + " \n" +
                     Engine::Describe(read.error()));
    const auto* refused = Engine::ErrorAs<MetagameServerError>(read.error());
    if (refused && onError) onError(*refused);
    return false;
}

}  // namespace Game
