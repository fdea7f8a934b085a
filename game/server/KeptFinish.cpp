#include "game/server/KeptFinish.h"

#include <algorithm>

#include "game/server/RaidState.h"
#include "game/state/FeatureNames.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerBin.h"
#include "protocol/match3.pb.h"
#include "protocol/startup.pb.h"

namespace Game {

namespace {

PlayerData& Player() { return GlobalManager::Instance().playerData; }

void Keep(protos::Match3FinishResponse answer) {
    Player().serverMatch3Finish.Set(
        {true, std::make_shared<const protos::Match3FinishResponse>(std::move(answer))});
}

// Home will show how it fills. One that the server has emptied looks full until home has shown its award.
void Fill(std::string_view feature, std::int64_t amount, std::int64_t size, bool hasAward) {
    const PlayerBin bin = PlayerBin::Of(feature, Player());
    if (hasAward) return bin.waiting.Set(std::max(bin.waiting.Get(), bin.size.Get() - bin.level.Get()));
    if (size > 0) bin.size.Set(static_cast<int>(size));
    bin.level.Set(std::min(bin.level.Get(), static_cast<int>(amount)));
    bin.waiting.Set(static_cast<int>(amount) - bin.level.Get());
}

// Awards end with what the bins hold now.
void SetBins(protos::Match3FinishResponse& answer, const protos::Bins& now) {
    if (answer.has_shield_response()) {
        answer.mutable_shield_response()->set_new_shield_bin_amount(static_cast<int>(now.shields_amount()));
        answer.mutable_shield_response()->set_new_shield_bin_size(static_cast<int>(now.shields_size()));
    }
    if (answer.has_raid_response()) {
        answer.mutable_raid_response()->set_new_raid_bin_amount(now.raid_amount());
        answer.mutable_raid_response()->set_new_raid_bin_size(now.raid_size());
    }
}

// A player in a hurry begins the next level before home has shown everything.
void AddAwards(const protos::Match3FinishResponse& owed, protos::Match3FinishResponse& answer) {
    if (owed.has_shield_response()) {
        const bool isAlone = !answer.has_shield_response();
        protos::ShieldResponse& shields = *answer.mutable_shield_response();
        if (isAlone) shields.set_new_shields(owed.shield_response().new_shields());
        shields.set_collected_shields(shields.collected_shields() +
                                      owed.shield_response().collected_shields());
        shields.set_bonus_coins(shields.bonus_coins() + owed.shield_response().bonus_coins());
    }
    if (!owed.has_raid_response()) return;
    if (answer.has_raid_response()) {
        // The new raid is played, on whom the old one named for it; and the old one pays all the same.
        Player().coinDelta.Add(static_cast<int>(owed.raid_response().reward()));
        RaidState::Instance().SetTarget(RaidTarget::From(owed.raid_response().next_target()));
    } else {
        *answer.mutable_raid_response() = owed.raid_response();
    }
}

}  // namespace

const protos::Match3FinishResponse& KeptFinish::Get() {
    const auto& kept = Player().serverMatch3Finish.Get().response;
    return kept ? *kept : protos::Match3FinishResponse::default_instance();
}

void KeptFinish::Forget(void (protos::Match3FinishResponse::*clear)()) {
    if (!Player().serverMatch3Finish.Get().response) return;
    protos::Match3FinishResponse rest = Get();
    (rest.*clear)();
    Keep(std::move(rest));
}

void KeptFinish::Add(protos::Match3FinishResponse answer) {
    if (const auto owed = Player().serverMatch3Finish.Get().response) AddAwards(*owed, answer);
    if (!answer.has_new_bins()) return Keep(std::move(answer));
    const protos::Bins bins = answer.new_bins();
    SetBins(answer, bins);
    Fill(FeatureNames::Shield, bins.shields_amount(), bins.shields_size(), answer.has_shield_response());
    Fill(FeatureNames::Attack, bins.attack_amount(), bins.attack_size(), false);
    Fill(FeatureNames::Raid, bins.raid_amount(), bins.raid_size(), answer.has_raid_response());
    Fill(FeatureNames::Arcade, bins.chance_amount(), bins.chance_size(), answer.has_arcade_response());
    Keep(std::move(answer));
}

void KeptFinish::Follow(const protos::StartupResponse& told) {
    const auto kept = Player().serverMatch3Finish.Get().response;
    if (!kept) return;
    protos::Match3FinishResponse rest = *kept;
    const protos::State& state = told.player_data().state();
    const auto& inventory = told.player_data().inventory().entries();
    if (const auto shields = inventory.find(protos::INVENTORY_SHIELD);
        shields != inventory.end() && rest.has_shield_response())
        rest.mutable_shield_response()->set_new_shields(static_cast<int>(shields->second));
    // Where a bin is full again, the server never learned that its award was heard. It pays another one, but
    // for shields, which it keeps itself.
    if (state.bins().is_raid_full()) rest.clear_raid_response();
    if (state.bins().is_shield_full() && rest.has_shield_response()) {
        rest.mutable_shield_response()->clear_bonus_coins();
        if (rest.shield_response().collected_shields() == 0) rest.clear_shield_response();
    }
    if (rest.has_raid_response())
        *rest.mutable_raid_response()->mutable_next_target() = state.raid_next_target();
    // Whom to attack is asked anew.
    rest.clear_attack_response();
    SetBins(rest, state.bins());
    Keep(std::move(rest));
}

}  // namespace Game
