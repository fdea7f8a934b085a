#include "game/state/ServerMatch3Finish.h"

#include <nlohmann/json.hpp>

#include "protocol/Messages.h"
#include "protocol/match3.pb.h"

namespace Game {

using Engine::Json;

std::string StoredText<ServerMatch3Finish>::Write(const ServerMatch3Finish& finish) {
    Json json{{"isValid", finish.isValid}, {"response", nullptr}};
    if (!finish.response) return json.dump();
    // An answer with a time beyond the year 9999 has no JSON. This run knows it nevertheless, and the next
    // one begins with what the server says then.
    const Json response = Json::parse(Protocol::ToJson(*finish.response), nullptr, false);
    if (!response.is_discarded()) json["response"] = response;
    return json.dump();
}

ServerMatch3Finish StoredText<ServerMatch3Finish>::Read(const std::string& text) {
    const Json json = Engine::ParseJson(text);
    if (!json.is_object()) throw Engine::DataError("a record belongs here");
    const Json& response = json.value("response", Json());
    const Json& isValid = json.value("isValid", Json());
    ServerMatch3Finish finish;
    finish.isValid = isValid == true;
    if (response.is_null()) return finish;
    auto message = std::make_shared<protos::Match3FinishResponse>();
    if (!Protocol::FromJson(response.dump(), *message)) throw Engine::DataError("no answer of the server");
    finish.response = std::move(message);
    return finish;
}

}  // namespace Game
