#pragma once

#include <algorithm>
#include <array>
#include <string_view>

// The platform's services by name. Where a name leads is for the network to say, or for whoever starts the
// game with servers of its own.
namespace Vuderaz::Platform::PlatformServiceHosts {

inline constexpr std::string_view AnalyticsHost = "analytics.loopride.example";
inline constexpr std::string_view AudienceHost = "audience.loopride.example";
inline constexpr std::string_view AuthenticationHost = "authentication.loopride.example";
inline constexpr std::string_view ClanRecommendationHost = "clan-recommendation.loopride.example";
inline constexpr std::string_view ClansHost = "clans.loopride.example";
inline constexpr std::string_view CloudSaveHost = "cloud-save.loopride.example";
inline constexpr std::string_view ConfigurationHost = "configuration.loopride.example";
inline constexpr std::string_view DeepLinkHost = "deep-link.loopride.example";
inline constexpr std::string_view ExperimentsHost = "experiments.loopride.example";
inline constexpr std::string_view FriendsHost = "friends.loopride.example";
// Speaks in its own way, not over HTTP.
inline constexpr std::string_view GameHost = "game.loopride.example";
inline constexpr std::string_view LeaderboardsHost = "leaderboards.loopride.example";
inline constexpr std::string_view LiveHost = "live.loopride.example";
inline constexpr std::string_view RemoteConfigHost = "remote-config.loopride.example";
inline constexpr std::string_view RemoteLoggingHost = "remote-logging.loopride.example";
inline constexpr std::string_view StoreHost = "store.loopride.example";
inline constexpr std::string_view SupportHost = "support.loopride.example";
inline constexpr std::string_view TelemetryHost = "telemetry.loopride.example";
inline constexpr std::string_view UserReportHost = "user-report.loopride.example";
inline constexpr std::string_view WalletHost = "wallet.loopride.example";

inline constexpr std::array All{
    AnalyticsHost,    AudienceHost,      AuthenticationHost, ClanRecommendationHost,
    ClansHost,        CloudSaveHost,     ConfigurationHost,  DeepLinkHost,
    ExperimentsHost,  FriendsHost,       LeaderboardsHost,   LiveHost,
    RemoteConfigHost, RemoteLoggingHost, StoreHost,          SupportHost,
    TelemetryHost,    UserReportHost,    WalletHost};

inline constexpr std::string_view SDKVersionHeader = "Vuderaz-Platform-SDK-Version";
inline constexpr std::string_view BundleIdHeader = "Vuderaz-Platform-Bundle-Id";
inline constexpr std::string_view TenantIdHeader = "Vuderaz-Platform-Tenant-Id";
inline constexpr std::string_view PlayerIdHeader = "Vuderaz-Platform-Player-Id";
inline constexpr std::string_view PlayerTokenHeader = "Vuderaz-Platform-Player-Token";
inline constexpr std::string_view RuntimePlatformHeader = "Vuderaz-Platform-Runtime-Platform";

// Empty for an address that hides whom it leads to, or isn't protected: it must not learn who plays.
constexpr std::string_view HostOf(std::string_view url) {
    constexpr std::string_view scheme = "https://";
    if (!url.starts_with(scheme)) return {};
    url.remove_prefix(scheme.size());
    const std::string_view authority = url.substr(0, url.find_first_of("/?#"));
    return authority.find_first_of("@\\") == authority.npos ? authority.substr(0, authority.find(':'))
                                                            : std::string_view();
}

constexpr bool IsOurs(std::string_view host) { return host.ends_with(".loopride.example"); }

// Those that are told who plays. The collector of metrics and the one that proposes clans needn't know.
constexpr bool KnowsPlayer(std::string_view host) {
    constexpr std::array told{AnalyticsHost,     AudienceHost,      AuthenticationHost, ClansHost,
                              CloudSaveHost,     ConfigurationHost, DeepLinkHost,       ExperimentsHost,
                              FriendsHost,       LeaderboardsHost,  LiveHost,           RemoteConfigHost,
                              RemoteLoggingHost, StoreHost,         SupportHost,        UserReportHost,
                              WalletHost};
    return std::ranges::find(told, host) != told.end();
}

// What only the platform itself may say.
constexpr bool IsPlatformHeader(std::string_view name) {
    constexpr std::array names{SDKVersionHeader, BundleIdHeader,    TenantIdHeader,
                               PlayerIdHeader,   PlayerTokenHeader, RuntimePlatformHeader};
    return std::ranges::find(names, name) != names.end();
}

}  // namespace Vuderaz::Platform::PlatformServiceHosts
