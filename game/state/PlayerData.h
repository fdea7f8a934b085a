#pragma once

#include <string>

#include "engine/core/Clock.h"
#include "game/state/CompletedSectionInfo.h"
#include "game/state/PreLevelPowerUpPlayerData.h"
#include "game/state/ServerMatch3Finish.h"
#include "game/state/Trackable.h"
#include "game/state/TrackableList.h"

namespace Game {

// Candies that one level has collected for each of the four bins.
struct BinPieces {
    int shields = 0, attack = 0, raid = 0, chance = 0;
};

// Everything that the game remembers of its player. Each value says under which key it is stored and how a
// new player begins; keys and forms are those of every player's store and stay as they are. What is called a
// delta was gained but waits to be shown in the park before it counts.
struct PlayerData {
    explicit PlayerData(const BinPieces& initialBinSizes);

    // --- What the player owns

    TrackableInt tickets{"tickets", 7000}, ticketDelta{"ticketDelta", 0};
    TrackableInt coins{"coins", 0}, coinDelta{"coinDelta", 0};
    TrackableInt darts{"darts", 3}, dartsDelta{"dartsDelta", 0};
    TrackableInt waterguns{"waterguns", 3}, watergunsDelta{"watergunsDelta", 0};
    TrackableInt mallets{"mallets", 3}, malletsDelta{"malletsDelta", 0};
    TrackableInt tornados{"tornados", 3}, tornadosDelta{"tornadosDelta", 0};
    TrackableInt arcadeCoins{"arcadeCoins", 0};
    PreLevelPowerUpPlayerData powerUpData;

    // --- Levels

    TrackableInt matchLevel{"matchLevel", 1};  // the next one to play
    TrackableInt lastMatchLevelPlayed{"lastMatchLevelPlayed", 0};
    TrackableInt lastMatchLevelRetries{"lastMatchLevelRetries", 0};
    TrackableInt numTriesOnCurrentLevel{"numTriesOnCurrentLevel", 0};  // that were lost
    TrackableInt currentWinStreak{"currentWinStreak", 0};
    TrackableInt lastBet{"lastBet", 1};                                // the bet level last chosen: 1, 2 or 3
    TrackableInt butlerStreak{"butlerStreak", 0};                      // the fire streak
    TrackableInt lastActiveButlerStreak{"lastActiveButlerStreak", 0};  // as it was last shown
    TrackableInt dropZoneStreak{"dropZoneStreak", 0};
    TrackableInt dropZonePreviousStreakSeen{"dropZonePreviousStreakSeen", 0};
    TrackableString featureUnlockedName{"featureUnlockedName", ""};  // whose unlocking is to be celebrated

    // The level being played, or the last one.
    std::string matchId;
    TrackableInt continueCount{"continueCount", 0};
    TrackableInt extraMovesPopUpCount{"extraMovesPopUpCount", 0};
    TrackableInt bonusTimeDelta{"bonusTimeDelta", 0};
    BinPieces requestBinDeltas;    // as they were reported, before the bet multiplies them
    bool triggerM3RackUp = false;  // it was won, which the park has yet to celebrate
    TrackableBool match3SuccessRequested{"match3SuccessRequested", false};  // a win not yet answered
    TrackableObject<ServerMatch3Finish> serverMatch3Finish{"serverMatch3Finish"};

    // As it was before the server's last answer, for meters that show the way to the new values.
    TrackableInt lastCoins{"lastCoins", coins.Balance()};
    TrackableInt lastTickets{"lastTickets", tickets.Balance()};
    TrackableInt lastRaidBinLevel{"lastRaidBinLevel", 0};
    TrackableInt lastAttackBinLevel{"lastAttackBinLevel", 0};
    TrackableInt lastChanceBinLevel{"lastChanceBinLevel", 0};

    // --- Bins, shields, attacks and raids

    TrackableInt shields{"shields", 0};
    TrackableInt shieldsBinLevel{"shieldsBinLevel", 0}, shieldsBinLevelDelta{"shieldsBinLevelDelta", 0};
    TrackableInt attackBinLevel{"attackBinLevel", 0}, attackBinLevelDelta{"attackBinLevelDelta", 0};
    TrackableInt raidBinLevel{"raidBinLevel", 0}, raidBinLevelDelta{"raidBinLevelDelta", 0};
    TrackableInt chanceBinLevel{"chanceBinLevel", 0}, chanceBinLevelDelta{"chanceBinLevelDelta", 0};
    TrackableInt shieldBinSize, attackBinSize, raidBinSize;
    TrackableInt chanceBinSize{"chanceBinSize", 0};

    // Levels from which on bots attack and raid who plays without the server.
    TrackableInt attacksOnYouAllowedLevel{"attacksOnYouAllowedLevel", 11};
    TrackableInt raidsOnYouAllowedLevel{"raidsOnYouAllowedLevel", 25};
    TrackableInt firstTimeAttacked{"firstTimeAttacked", 0};  // in seconds since 1970
    TrackableInt firstTimeRaided{"firstTimeRaided", 0};

    TrackableInt attacksPerformed{"attacksPerformed", 0};
    TrackableInt attackCounter{"attackCounter", 0}, raidCounter{"raidCounter", 0};
    TrackableInt shieldsCounter{"shieldsCounter", 0}, shieldWheelCounter{"shieldWheelCounter", 0};

    // --- The park

    TrackableInt parkLevel{"parkLevel", 0}, sectionLevel{"sectionLevel", 0};
    TrackableList<CompletedSectionInfo> completedSections{"completedSections"};
    TrackableInt stars{"stars", 0};
    TrackableInt maxStars{"maxStars", 0};  // the most ever held

    // --- Introductions that are done (1) or how far they are

    TrackableInt newUserFtueComplete{"newUserFtueComplete", 0};
    TrackableInt buildFtueComplete{"buildFtueComplete", 0};
    TrackableInt binFtueComplete{"binFtueComplete", 0};
    TrackableInt ticketsReadyFtueComplete{"ticketsReadyFtueComplete", 0};
    TrackableInt enterNameFtueComplete{"enterNameFtueComplete", 0};
    TrackableInt coinIconFtueAttempted{"coinIconFtueAttempted", 0};
    TrackableInt attackFtueComplete{"attackFtueComplete", 0}, firstAttackComplete{"firstAttackComplete", 0};
    TrackableInt raidFtueComplete{"raidFtueComplete", 0};
    TrackableInt shieldFtueComplete{"shieldFtueComplete", 0};
    TrackableInt matchFtueLevelIndex{"matchFtueLevelIndex", 0};
    TrackableInt betFtueIndex{"betFtueIndex", 0};
    TrackableInt preLevelPowerUpFTUEComplete{"preLevelPowerUpFTUEComplete", 0};
    TrackableInt streakFTUEComplete{"streakFTUEComplete", 0};
    TrackableBool chanceFtueTriggered{"chanceFtueTriggered", false};
    TrackableInt arcadeOnboardingDone{"arcadeOnboardingDone", 0};
    TrackableInt arcadePostOnboardingDone{"arcadePostOnboardingDone", 0};
    TrackableInt leaguesOnboardingDone{"leaguesOnboardingDone", 0};
    TrackableInt dailyTasksOnboardingDone{"dailyTasksOnboardingDone", 0};
    TrackableInt initialCoinGrant{"initialCoinGrant", 1800};

    // --- Who the player is, and the settings (1 is on)

    TrackableString profileName{"profileName", "LuckyPlayer"};
    TrackableInt profileImage{"profileImage", 0};  // -1 is the picture of the social network
    TrackableString profileId{"profileId", ""}, profileCode{"profileCode", ""};
    TrackableInt soundSetting{"soundSetting", 1}, musicSetting{"musicSetting", 1};
    TrackableInt vibrationSetting{"vibrationSetting", 1};
    TrackableInt notificationsSetting{"notificationsSetting", 1};
    TrackableDateTime lastTimeShownLoginButtons{"lastTimeShownLoginButtons", {}};

    // --- Arcade

    TrackableInt arcadeCounter{"arcadeCounter", 0};
    TrackableInt arcadeShake{"arcadeShake", 0}, arcadeSideBumper{"arcadeSideBumper", 0};
    TrackableString arcadeMetadata{"arcadeMetadata", ""};  // the board as it was left

    // --- Events and friends

    TrackableInt dailyStreakCount{"dailyStreakCount", 1};
    TrackableInt rewardCalendarProgression{"rewardCalendarProgression", 0};
    TrackableInt rewardCalendarDay{"rewardCalendarDay", 0};
    TrackableInt rewardCalendarEventId{"rewardCalendarEventId", 0};
    TrackableInt rewardCalendarStartedAtLevel{"rewardCalendarStartedAtLevel", 0};
    TrackableInt rewardCalendarFirstDisplayed{"rewardCalendarFirstDisplayed", 0};
    TrackableInt tournamentPoints{"tournamentPoints", 0}, tournamentPointsDelta{"tournamentPointsDelta", 0};
    TrackableInt leaguePointsDelta{"leaguePointsDelta", 0};
    TrackableInt facebookIncentiveRewardClaimed{"facebookIncentiveRewardClaimed", 0};
    TrackableInt facebookIncentiveLastLevelShown{"facebookIncentiveLastLevelShown", 0};
    TrackableDateTime facebookIncentiveRewardLastClaimedTime{"facebookIncentiveRewardLastClaimedTime", {}};
    TrackableInt facebookIncentiveHasPendingReward{"facebookIncentiveHasPendingReward", 0};
    TrackableInt referralEligibleInvites{"referralEligibleInvites", 0};
    TrackableInt referralClaimedInvites{"referralClaimedInvites", 0};
    TrackableInt referralInviteLastLevelShown{"referralInviteLastLevelShown", 0};

    // --- For analytics and developers

    TrackableInt outOfTicketsCounter{"outOfTicketsCounter", 0};
    TrackableString debugOverrideMatchLevel{"debugOverrideMatchLevel", ""};
    TrackableInt enableMatch3AutoPlay{"EnableMatch3AutoPlay", 0};
    TrackableInt match3AutoPlayReplaysPerLevel{"Match3AutoPlayReplaysPerLevel", 1};
    TrackableInt match3AutoPlayCurrentFinishes{"Match3AutoPlayCurrentFinishes", 0};
    TrackableInt match3AutoPlayFireStreak{"Match3AutoPlayFireStreak", 0};
};

}  // namespace Game
