#pragma once

#include <string>
#include <vector>

#include "platform/clans/ClansOptions.h"
#include "platform/clans/ClansPlayer.h"
#include "platform/core/logging/PlatformLogger.h"

namespace Vuderaz::Platform {

class PlatformIdentification;
class VuderazPlatform;

namespace Account {
class PlatformAccountManager;
}

namespace Analytics {
class IAnalytics;
}

namespace Clans {

// Clans, and what the player does in them. Whatever is refused comes back as a ClanError.
class ClansCenter {
public:
    template <class T = void>
    using Outcome = Engine::Task<Result<T>>;
    using Memberships = std::vector<ClanMembership>;
    using Requests = std::vector<ClanMembershipRequest>;
    using Summaries = std::vector<ClanSummary>;

    ClansCenter(const VuderazPlatform& platform, ClansOptions options);
    void Begin() { Initialize().Ignore(); }

    // Makes the player known to the service once they are signed in. Only after that has failed can it be
    // asked for again.
    Result<> Initialize();
    bool IsInitialized() const { return state == State::Initialized; }

    // As they were then.
    const ClansPlayer& Player() const { return player; }
    const GameClanConfig& Config() const { return config; }

    Outcome<Clan> CreateClan(Clan clan) const;
    Outcome<> UpdateClan(const Clan& clan) const;
    Outcome<Clan> GetClanById(const std::string& clanId) const;
    Outcome<Summaries> SearchClans(const std::string& name) const;
    Outcome<Summaries> GetClanRecommendation(const ClanRecommendationFilter& filter) const;

    Outcome<JoinClanResult> JoinClan(const std::string& clanId, const std::string& membershipLevel,
                                     const std::string& message) const;
    // An owner's clan goes to another member.
    Outcome<> LeaveClan(const std::string& clanId) const;

    Outcome<> PromoteMember(const std::string& clanId, const std::string& userId) const;
    Outcome<> DemoteMember(const std::string& clanId, const std::string& userId) const;
    Outcome<> RemoveMember(const std::string& clanId, const std::string& userId) const;
    Outcome<> ApproveMembership(const std::string& clanId, const std::string& userId) const;
    Outcome<> DenyMembership(const std::string& clanId, const std::string& userId) const;
    Outcome<> TransferOwnership(const std::string& clanId, const std::string& userId) const;

    Outcome<Requests> GetClanMembershipRequests(const std::string& clanId) const;
    // Of any player.
    Outcome<Memberships> GetPlayerMemberships(const std::string& playerId) const;
    Outcome<Requests> GetPlayerMembershipRequests(const std::string& playerId) const;

private:
    enum class State { New, Initializing, Initialized };

    Engine::Task<> MeetService();
    Engine::Task<Result<PlayerAnswer>> IntroducePlayer();

    // What a clan is asked, and a member of it.
    template <class Answer = void>
    Outcome<Answer> Ask(std::string_view route, const std::string& clanId, const Engine::Json& body) const;
    Outcome<> Decide(std::string_view route, const std::string& clanId, const std::string& userId) const;
    Outcome<PlayerAnswer> GetPlayer(const std::string& playerId) const;
    Outcome<bool> Leave(std::string clanId) const;
    Engine::Json Described(const Clan& clan) const;

    // Tells analytics how it went, and hands it on.
    template <class T>
    Outcome<T> Reported(const char* event, TextMap parameters, Outcome<T> task) const;
    void Report(const std::string& event, const TextMap& parameters, const Exception& error = nullptr) const;

    std::string GameId() const;
    const std::string& PlayerId() const;

    ServiceClient service, recommendations;
    const PlatformIdentification& identification;
    const Account::PlatformAccountManager& accounts;
    Analytics::IAnalytics* analytics;
    PlatformLogger logger;
    ClansOptions options;
    GameClanConfig config;
    ClansPlayer player;
    State state = State::New;
};

}  // namespace Clans
}  // namespace Vuderaz::Platform
