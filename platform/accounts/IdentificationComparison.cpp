/*
 * Copies what an identification says into plain facts and compares two such sets field by field.
 * Of is meant to be called once for each side, and CheckFieldMismatch then takes both results. It
 * returns the names of the fields that differ and counts them in metrics, without giving out their
 * values.
 */
#include "platform/accounts/IdentificationComparison.h"

#include "engine/data/ReadData.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/telemetry/PlatformMetrics.h"

namespace Vuderaz::Platform {

IdentificationFacts IdentificationFacts::Of(const PlatformIdentification& identification) {
    const PlatformIdentity& game = identification.Game();
    const PlatformPlayer& player = identification.Player();
    // Account, token, ban reason and end of the ban are joined by line breaks into one field, so a
    // change in any of them shows up only as a difference in the player.
    return {// What they are called may change.
            .player = player.AccountId() + '\n' + player.AuthenticationToken() + '\n' + player.BanReason() +
                      '\n' + std::to_string(player.BannedUntil().UnixSeconds()),
            .deviceId = identification.DeviceId(),
            .adId = identification.AdId(),
            .bundleId = game.bundleId,
            .gameTokenId = game.gameTokenId,
            .tenantId = game.TenantId(),
            .environment = game.environment,
            .platformVersion = std::string(PlatformIdentity::platformVersion),
            .gameVersion = game.gameVersion,
            .gameBuildNumber = game.gameBuildNumber,
            .currentInstall = identification.CurrentInstall(),
            .firstInstall = identification.FirstInstall(),
            .isReinstall = identification.IsReinstall(),
            .isFirstSession = identification.IsFirstSession(),
            .sessionCount = identification.SessionCount(),
            .currentSessionStart = identification.CurrentSessionStartDate(),
            .previousSessionStart = identification.PreviousSessionStartDate()};
}

IdentificationComparison::IdentificationComparison(PlatformMetrics& metrics)
    : comparisons(metrics.CreateCounter("identification.refactor_migration_comparison")),
      mismatches(metrics.CreateCounter("identification.refactor_migration_mismatching_field")) {}

std::vector<std::string> IdentificationComparison::CheckFieldMismatch(const IdentificationFacts& original,
                                                                      const IdentificationFacts& alternate) {
    const Engine::DataWriter writer;
    // Both sides go through the same writer, so they are compared in their written form and no
    // list of fields has to be kept here.
    const Engine::Json one = writer.Write(original), other = writer.Write(alternate);
    std::vector<std::string> different;
    for (const auto& [field, value] : one.items()) {
        // A null on the first side is reported as different whatever the second side holds.
        if (!value.is_null() && value == other[field]) continue;
        mismatches.Add(1, {{"field", field}});
        different.push_back(field);
    }
    // Counted once for each call, also when all is equal, whereas mismatches grow by one for each
    // field. Two differing fields add 2 there and 1 here, marked "false".
    comparisons.Add(1, {{"is_matching", different.empty() ? "true" : "false"}});
    return different;
}

}  // namespace Vuderaz::Platform
