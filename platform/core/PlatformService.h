#pragma once

#include <array>

namespace Vuderaz::Platform {

// The names under which services are reported as enabled: `Engine::NameOf(PlatformService::Store)`.
enum class PlatformService {
    AccountManager,
    Adjust,
    Analytics,
    Audience,
    Clans,
    CloudSave,
    Configuration,
    DeepLink,
    DeviceInfo,
    Friends,
    Identification,
    Leaderboards,
    Logging,
    MetagameConnection,
    Networking,
    Notifications,
    PlayerConsent,
    PlayerProfile,
    Purchases,
    Singular,
    Store,
    Telemetry,
    TrackingTransparency,
    UserReport,
    Wallet,
};

inline constexpr std::array coreServices{
    PlatformService::AccountManager,      PlatformService::CloudSave,     PlatformService::DeviceInfo,
    PlatformService::Identification,      PlatformService::Logging,       PlatformService::Networking,
    PlatformService::PlayerConsent,       PlatformService::PlayerProfile, PlatformService::Telemetry,
    PlatformService::TrackingTransparency};

}  // namespace Vuderaz::Platform
