#pragma once

#include <memory>
#include <string>

#include "game/state/Stored.h"

namespace protos {
class Match3FinishResponse;
}

namespace Game {

// The game server's answer to the last level, kept until the park has shown what it brought, be it in the
// next run.
struct ServerMatch3Finish {
    bool isValid = false;
    std::shared_ptr<const protos::Match3FinishResponse> response;
};

template <>
struct StoredText<ServerMatch3Finish> {
    static std::string Write(const ServerMatch3Finish& finish);
    static ServerMatch3Finish Read(const std::string& text);
};

}  // namespace Game
