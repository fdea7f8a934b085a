#include "game/server/KeptFinish.h"

#include "game/state/GlobalManager.h"
#include "protocol/match3.pb.h"

namespace Game {

const protos::Match3FinishResponse& KeptFinish::Get() {
    const auto& kept = GlobalManager::Instance().playerData.serverMatch3Finish.Get().response;
    return kept ? *kept : protos::Match3FinishResponse::default_instance();
}

void KeptFinish::Change(const std::function<void(protos::Match3FinishResponse&)>& edit) {
    auto kept = std::make_shared<protos::Match3FinishResponse>(Get());
    edit(*kept);
    GlobalManager::Instance().playerData.serverMatch3Finish.Set({true, std::move(kept)});
}

}  // namespace Game
