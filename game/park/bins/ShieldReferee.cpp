#include "game/park/bins/ShieldReferee.h"

#include <algorithm>

#include "game/server/KeptFinish.h"
#include "game/server/Referee.h"
#include "game/state/FeatureNames.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerBin.h"
#include "protocol/match3.pb.h"

namespace Game {

namespace {

class ByRules final : public ShieldReferee {
public:
    bool IsDue() const override {
        return PlayerBin::Of(FeatureNames::Shield, GlobalManager::Instance().playerData).IsFull();
    }

    Rules::ShieldAwardInfo Pay() override {
        GlobalManager& game = GlobalManager::Instance();
        const Rules::Shields& rules = game.rules.shields;
        PlayerData& player = game.playerData;
        const int level = player.matchLevel.Get();
        const Rules::BinAwardInfo fills =
            PlayerBin::Of(FeatureNames::Shield, player).Empty(rules.GetLevelBinSize(level));
        // Nobody holds more than there is room for, whatever was stored.
        const int held = std::min(player.shields.Get(), rules.GetMaxShields(level));
        const Rules::ShieldAwardInfo award =
            rules.CalculateAwards(fills, level, held, Engine::Randoms::Current().play);
        player.shields.Set(held + award.shieldsAwarded);
        player.coinDelta.Add(award.coinAwardBase);
        return award;
    }
};

class ByServer final : public ShieldReferee {
public:
    bool IsDue() const override {
        const protos::Match3FinishResponse& kept = KeptFinish::Get();
        if (!kept.has_shield_response()) return false;
        // Until it has heard something else, the server may believe that its answer was lost, and pay the
        // coins again.
        return kept.shield_response().bonus_coins() == 0 || !Referee::Instance().IsTelling();
    }

    Rules::ShieldAwardInfo Pay() override {
        if (!IsDue()) return {};
        PlayerData& player = GlobalManager::Instance().playerData;
        const protos::ShieldResponse paid = KeptFinish::Get().shield_response();
        KeptFinish::Forget(&protos::Match3FinishResponse::clear_shield_response);

        player.shields.Set(paid.new_shields());
        player.coinDelta.Add(paid.bonus_coins());
        player.shieldsBinLevel.Set(paid.new_shield_bin_amount());
        player.shieldsBinLevelDelta.Set(0);
        if (paid.new_shield_bin_size() > 0) player.shieldBinSize.Set(paid.new_shield_bin_size());
        return {.shieldsAwarded = paid.collected_shields(),
                .shieldBinLevel = paid.new_shield_bin_amount(),
                .coinAwardBase = paid.bonus_coins(),
                .coinAwardMultiplier = paid.bonus_coins() > 0 ? 1 : 0};
    }
};

}  // namespace

ShieldReferee& ShieldReferee::Instance() {
    static ByRules byRules;
    static ByServer byServer;
    return Referee::Choose<ShieldReferee>(byRules, byServer);
}

}  // namespace Game
