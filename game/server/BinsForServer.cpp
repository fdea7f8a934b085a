#include "game/server/BinsForServer.h"

#include "game/server/KeptFinish.h"
#include "game/state/FeatureNames.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerBin.h"
#include "game/state/StoredRecord.h"
#include "protocol/inventory.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/raid.pb.h"

namespace Game {

template struct StoredText<BinsForServer>;

namespace {
PlayerBin Bin(const char* feature) { return PlayerBin::Of(feature, GlobalManager::Instance().playerData); }
}  // namespace

BinCounts BinCounts::Now() {
    return {GlobalManager::Instance().playerData.shields.Get(), Bin(FeatureNames::Shield).Pieces(),
            Bin(FeatureNames::Attack).Pieces(), Bin(FeatureNames::Raid).Pieces()};
}

void BinsForServer::LeaveFullBins() {
    // What they have paid by now is out of their own bins, though home has yet to show that.
    const protos::Match3FinishResponse& paid = KeptFinish::Get();
    if (const protos::ShieldResponse& shields = paid.shield_response(); paid.has_shield_response())
        Bin(FeatureNames::Shield)
            .FillUpTo(shields.new_shield_bin_amount(), shields.new_shield_bin_size(), false);
    if (const protos::RaidResponse& raid = paid.raid_response(); paid.has_raid_response())
        Bin(FeatureNames::Raid).FillUpTo(raid.new_raid_bin_amount(), raid.new_raid_bin_size(), false);
    const BinCounts all = BinCounts::Now();
    for (const char* feature : {FeatureNames::Shield, FeatureNames::Attack, FeatureNames::Raid})
        Bin(feature).Empty(Bin(feature).size.Get());
    const BinCounts rest = BinCounts::Now();
    Stored<BinsForServer>(key).Set(
        {.known = rest,
         .afterLoss = {0, rest.shieldPieces - all.shieldPieces, rest.attackPieces - all.attackPieces,
                       rest.raidPieces - all.raidPieces}});
}

}  // namespace Game
