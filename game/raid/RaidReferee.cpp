#include "game/raid/RaidReferee.h"

#include "game/server/KeptFinish.h"
#include "game/server/RaidState.h"
#include "game/server/Referee.h"
#include "game/state/FeatureNames.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerBin.h"
#include "protocol/match3.pb.h"
#include "protocol/raid.pb.h"

namespace Game {

namespace {

class ByRules final : public RaidReferee {
public:
    bool IsDue() const override {
        return PlayerBin::Of(FeatureNames::Raid, GlobalManager::Instance().playerData).IsFull();
    }

    Engine::Result<> Begin() override {
        RaidState::Instance().Begin(RaidState::Instance().Draw());
        return {};
    }
};

// The server decides each raid when the level that fills the bin is won.
class ByServer final : public RaidReferee {
public:
    bool IsDue() const override {
        // Until it has heard something else, the server may believe that its answer was lost.
        return KeptFinish::Get().has_raid_response() && !Referee::Instance().IsTelling();
    }

    Engine::Result<> Begin() override {
        const protos::RaidResponse raid = KeptFinish::Get().raid_response();
        // It can't be played again.
        KeptFinish::Forget(&protos::Match3FinishResponse::clear_raid_response);
        Engine::Result<RaidGameData> game = RaidGameData::From(raid, RaidState::Instance().CurrentTarget());
        if (!game) {
            GlobalManager::Instance().playerData.raidBinLevelDelta.Set(0);
            return game.error();
        }
        RaidState::Instance().Begin(std::move(game).value());
        return {};
    }
};

}  // namespace

RaidReferee& RaidReferee::Instance() {
    static ByRules byRules;
    static ByServer byServer;
    return Referee::Choose<RaidReferee>(byRules, byServer);
}

}  // namespace Game
