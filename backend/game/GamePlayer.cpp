#include "backend/game/GamePlayer.h"

#include <algorithm>
#include <limits>

#include "protocol/reward.pb.h"

namespace Backend {

void GamePlayer::TakeBackUnheardAnswer() {
    if (unheardFee > 0) {
        Change(tickets, unheardFee);
        isPlaying = false;
    }
    // They may have grown since.
    if (unheardRaid > 0) {
        raidBin = std::max(unheardRaid, raidBinSize);
        hasRobbed = true;
    }
    if (unheardReel > 0) shieldBin = std::max(unheardReel, shieldBinSize);
    HearAnswer();
}

int Within32Bits(std::int64_t amount) {
    return static_cast<int>(std::clamp<std::int64_t>(amount, 0, std::numeric_limits<int>::max()));
}

void Change(int& balance, std::int64_t by) {
    constexpr std::int64_t most = std::numeric_limits<int>::max();
    balance = Within32Bits(balance + std::clamp(by, -most, most));
}

void MoveTo(GamePlayer& player, const Rules::ParkPlace& place, const Rules::Parks& parks) {
    player.park = place.park;
    player.section = place.section;
    const Rules::SectionInfo* section = parks.SectionAt(place);
    const std::size_t count = section ? section->sectionItems.size() : 0;
    player.buildings.assign(count, {});
    player.attackers.assign(count, {});
}

void Give(GamePlayer& player, protos::AwardType award, std::int64_t count) {
    switch (award) {
        case protos::AWARD_TICKETS: return Change(player.tickets, count);
        case protos::AWARD_COINS: return Change(player.coins, count);
        case protos::AWARD_DARTS: return Change(player.darts, count);
        case protos::AWARD_WATER_GUNS: return Change(player.waterGuns, count);
        case protos::AWARD_MALLETS: return Change(player.mallets, count);
        case protos::AWARD_TORNADOES: return Change(player.tornadoes, count);
        case protos::AWARD_PRE_LEVEL_ROCKETS: return Change(player.rockets, count);
        case protos::AWARD_PRE_LEVEL_BOMBS: return Change(player.bombs, count);
        case protos::AWARD_PRE_LEVEL_COLOR_BOMBS: return Change(player.colorBombs, count);
        case protos::AWARD_ARCADE_TOKENS: return Change(player.arcadeTokens, count);
        default: return;
    }
}

}  // namespace Backend
