#include "game/state/StoredRecord.h"

namespace Game {

std::string ToText(const Engine::Json& json) {
    // What a player typed may hold half a letter; that is no reason to lose the rest.
    return json.dump(-1, ' ', false, Engine::Json::error_handler_t::replace);
}

}  // namespace Game
