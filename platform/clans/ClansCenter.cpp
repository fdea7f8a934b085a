/*
 * Makes the signed-in player known to the clan service and carries out what they ask about clans.
 * Initialize starts MeetService, which fills config and player; later calls read config for the
 * member limit and for turning answers into clans. Calls about one clan go through Ask, which
 * stops an empty ID, and decisions about a member reach it by way of Decide. Calls that change
 * something also pass their outcome to analytics, mostly through Reported, while plain lookups go
 * unreported. Refusals become ClanErrors in the judges given to the two service clients.
 */
#include "platform/clans/ClansCenter.h"

#include <algorithm>

#include "engine/core/EnumNames.h"
#include "engine/core/Uuid.h"
#include "platform/accounts/PlatformAccountManager.h"
#include "platform/accounts/PlatformIdentification.h"
#include "platform/accounts/PlatformPlayer.h"
#include "platform/analytics/IAnalytics.h"
#include "platform/core/PlatformIdentity.h"
#include "platform/core/VuderazPlatformBuilder.h"
#include "platform/core/networking/PlatformServiceHosts.h"

namespace Vuderaz::Platform {

// The lambda owns the options and isn't mutable, so the center gets a copy of them and the step
// keeps its own.
VuderazPlatformBuilder& VuderazPlatformBuilder::WithClans(ClansOptions wanted) {
    return With(ServicePlace::Clans, [wanted = std::move(wanted)](VuderazPlatform& platform) {
        platform.Add<Clans::ClansCenter>(platform, wanted);
        platform.Report(PlatformService::Clans);
    });
}

namespace Clans {

using Engine::Json;
using Engine::Task;
using std::string;

namespace {

// For an empty clan ID, which is refused here without asking the service.
Exception NoClan() {
    return Engine::MakeError<ClanError>(ClanErrorType::Forbidden, "Clan has invalid identifier");
}

}  // namespace

// The tasks here wait for the player or for answers. Neither comes once the platform has ended, so that the
// center is still there when they go on.

ClansCenter::ClansCenter(const VuderazPlatform& platform, ClansOptions options)
    : service(platform.Get<IPlatformNetworking>(), PlatformServiceHosts::ClansHost, JudgeClanAnswer),
      recommendations(platform.Get<IPlatformNetworking>(), PlatformServiceHosts::ClanRecommendationHost,
                      JudgeRecommendation),
      identification(platform.Get<PlatformIdentification>()),
      accounts(platform.Get<Account::PlatformAccountManager>()),
      analytics(platform.Find<Analytics::IAnalytics>()),
      logger(platform.Get<PlatformLogger>()),
      options(std::move(options)) {}

string ClansCenter::GameId() const { return identification.Game().TenantId(); }
const string& ClansCenter::PlayerId() const { return identification.Player().AccountId(); }

// Success means just that the attempt has begun. How it ended is told through options.initialized.
Result<> ClansCenter::Initialize() {
    if (state != State::New) {
        logger.LogError("Ignoring request to initialize Clans because it was already requested before");
        return Engine::MakeError<ClanError>(ClanErrorType::InitializationAlreadyTriggered,
                                            "Clans SDK initialization can only be triggered once.");
    }
    // Set before the call, because MeetService changes the state itself. If it finished without
    // having to wait, setting this afterwards would overwrite New or Initialized, and the center
    // would stay at Initializing.
    state = State::Initializing;
    MeetService();
    return {};
}

// Nobody awaits this task, so it has to deliver its own outcome: to analytics, to the log, in the
// state and through the callback.
Task<> ClansCenter::MeetService() {
    co_await accounts.SignedIn();
    const Result<PlayerAnswer> told = co_await IntroducePlayer();

    // Built after the wait for the sign-in, since PlayerId is read from the current
    // identification. The clan lists stay empty if the introduction failed.
    TextMap parameters{{"playerId", PlayerId()}, {"placement", ""}, {"clanIds", ""}, {"clanNames", ""}};
    if (!told) {
        // Back to New before the callback runs, so that the callback may itself call Initialize
        // again.
        state = State::New;
        Report("PlayerSync", parameters, told.error());
        // The callback's error keeps the kind of the cause. It takes the cause's reason instead of
        // its what(), which already starts with the name of the kind and would bring it in a
        // second time. Analytics gets the error as it came.
        const ClanError* cause = Engine::ErrorAs<ClanError>(told.error());
        const Exception error = Engine::MakeError<ClanError>(
            cause ? cause->error : ClanErrorType::ServerError,
            "failed initializing clans from backend service. Please, check your internet connection, "
            "required for initializing Clans: " +
                (cause ? cause->reason : Engine::Describe(told.error())));
        logger.LogError(
            "Failed to initialize the Clans service because the clans service could not create/retrieve "
            "player: {0}",
            error->what());
        if (options.initialized) options.initialized(error);
        co_return;
    }
    TextMap clans;
    for (const auto* known : {&told->clans.approved, &told->clans.owned}) {
        for (const Named& clan : *known) {
            // A clan can be among both the approved and the owned; it is listed once.
            if (!clans.Contains(clan.publicID)) clans.Set(clan.publicID, clan.name);
        }
    }
    for (const auto& [id, name] : clans) {
        // The first entry gets no comma, so one clan gives "a" and two give "a,b". Both lists grow
        // in the same loop, which keeps the IDs and names in the same order.
        const char* comma = id == clans.begin()->first ? "" : ",";
        parameters["clanIds"] += comma + id;
        parameters["clanNames"] += comma + name;
    }
    Report("PlayerSync", parameters);
    // The player and the state are set before the callback, which can then rely on IsInitialized
    // and Player.
    player = ClansPlayer(*told);
    state = State::Initialized;
    logger.LogInfo("Clans service was successfully initialized");
    if (options.initialized) options.initialized({});
}

// Three steps, of which the first and last can fail the whole: fetch the game's rules, register
// the player, fetch the player. The rules stay in config even if the last step fails.
Task<Result<PlayerAnswer>> ClansCenter::IntroducePlayer() {
    const Result<GameClanConfig> rules = co_await service.Ask<GameClanConfig>({"GET /games/*", {GameId()}});
    if (!rules) co_return rules.error();
    config = *rules;
    // If this fails, the service may know them all the same.
    const Outcome<> introducing =
        service.Ask({"PUT /games/*/players/*",
                     {GameId(), PlayerId()},
                     ToJson(Json{{"name", PlayerId()}, {"metadata", Json::object()}})});
    (void)co_await introducing;
    // This answer settles whether the player is known, whatever became of the request before it.
    co_return co_await GetPlayer(PlayerId());
}

namespace {

// Read from the clan at the time of the call, so CreateClan calls it after the ID has been
// settled.
TextMap ParametersOf(const Clan& clan) {
    return {{"clanId", clan.id},
            {"clanName", clan.name},
            {"ownerId", clan.ownerId},
            {"privacySettings", string(Engine::NameOf(clan.privacySettings))},
            {"placement", ""}};
}

}  // namespace

ClansCenter::Outcome<Clan> ClansCenter::CreateClan(Clan clan) const {
    // The ID is chosen here and not by the service, so the finished clan can be returned without
    // fetching it.
    Json body{{"publicID", Engine::NewUuid()}};
    // Taken from the clan as the caller gave it, before the copy below is reduced to what a new
    // clan has.
    body.update(Described(clan));
    // One that somebody copies keeps its own members.
    clan = {.name = clan.name,
            .privacySettings = clan.privacySettings,
            .metadata = clan.metadata,
            .region = clan.region,
            .description = clan.description,
            .maxMembers = config.maxMembers,
            .ownerId = PlayerId()};
    const Result<> created = co_await service.Ask({"POST /games/*/clans", {GameId()}, ToJson(body)});
    // The ID was dropped with the rest above and comes back on success alone; a failed creation is
    // reported with an empty clanId.
    if (created) clan.id = body["publicID"].get<string>();
    // On success error() is empty, and Report takes that as having succeeded.
    Report("ClanCreated", ParametersOf(clan), created.error());
    if (!created) co_return created.error();
    co_return clan;
}

// No coroutine: the event's parameters and the request's body are both made from clan before this
// returns.
ClansCenter::Outcome<> ClansCenter::UpdateClan(const Clan& clan) const {
    return Reported("ClanUpdated", ParametersOf(clan), Ask("PUT /games/*/clans/*", clan.id, Described(clan)));
}

// The owner sent is the player who calls, not clan.ownerId. The one privacy setting goes out as
// two flags, allowApplication and autoJoin.
Json ClansCenter::Described(const Clan& clan) const {
    const WirePrivacy privacy = WirePrivacy::Of(clan.privacySettings);
    return {{"name", clan.name},
            {"metadata", Engine::DataWriter().Write(clan.metadata)},
            {"ownerPublicID", PlayerId()},
            {"allowApplication", privacy.allowApplication},
            {"autoJoin", privacy.autoJoin},
            {"region", clan.region},
            {"description", clan.description}};
}

ClansCenter::Outcome<Clan> ClansCenter::GetClanById(const string& clanId) const {
    // The empty braces make a null Json, for which Ask sends an empty body.
    return Mapped(Ask<ClanAnswer>("GET /games/*/clans/*", clanId, {}),
                  [this](const ClanAnswer& answer) { return answer.ToEntity(config); });
}

ClansCenter::Outcome<ClansCenter::Requests> ClansCenter::GetClanMembershipRequests(
    const string& clanId) const {
    // The requests come with the clan itself, so this is the same request as in GetClanById, read
    // differently.
    return Mapped(Ask<ClanAnswer>("GET /games/*/clans/*", clanId, {}), &ClanAnswer::Requests);
}

namespace {

// A template because the search and the recommendations answer with lists of different types. Both
// offer ToEntity with the game's config; the order of the answer is kept.
template <class Answer>
std::vector<ClanSummary> Summarized(const std::vector<Answer>& clans, const GameClanConfig& config) {
    std::vector<ClanSummary> summaries;
    for (const Answer& clan : clans) summaries.push_back(clan.ToEntity(config));
    return summaries;
}

}  // namespace

// There is no clan ID here, so this bypasses Ask. An empty name is sent as it is; if the service
// complains of a missing search term, that becomes InvalidInputData.
ClansCenter::Outcome<ClansCenter::Summaries> ClansCenter::SearchClans(const string& name) const {
    return Mapped(service.Ask<SearchAnswer>(
                      {.route = "GET /games/*/clans/search", .ids = {GameId()}, .query = {{"term", name}}}),
                  [this](const SearchAnswer& answer) { return Summarized(answer.clans, config); });
}

ClansCenter::Outcome<ClansCenter::Summaries> ClansCenter::GetClanRecommendation(
    const ClanRecommendationFilter& filter) const {
    // The limit comes from the game's rules, so it is the default one until those have been
    // fetched.
    Json body{{"clanMaxPlayers", config.maxMembers}};
    // Empty wishes are left out of the body instead of being sent as empty text.
    if (!filter.region.empty()) body["region"] = filter.region;
    if (!filter.description.empty()) body["description"] = filter.description;
    // Zero or less asks for 20, while 5 asks for 5.
    body["size"] = filter.maxResults > 0 ? filter.maxResults : 20;
    return Mapped(
        recommendations.Ask<RecommendationAnswer>(
            {.route = "POST /clans/games/*/recommend",
             .ids = {GameId()},
             .body = ToJson(body),
             .query = {{"type", "search"}, {"simulation", "false"}, {"sync", "true"}, {"force", "true"}}}),
        [this](const RecommendationAnswer& answer) { return Summarized(answer.clans, config); });
}

// An application that has to wait for approval is a success too: analytics hears
// MembershipRequested as succeeded in both cases, and the result tells them apart.
ClansCenter::Outcome<JoinClanResult> ClansCenter::JoinClan(const string& clanId,
                                                           const string& membershipLevel,
                                                           const string& message) const {
    const Json body{{"level", membershipLevel}, {"playerPublicID", PlayerId()}, {"message", message}};
    return Reported("MembershipRequested",
                    {{"clanId", clanId},
                     {"clanName", ""},
                     {"playerId", PlayerId()},
                     {"membershipLevel", membershipLevel},
                     {"message", message}},
                    Mapped(Ask<JoinAnswer>("POST /games/*/clans/*/memberships/application", clanId, body),
                           [](const JoinAnswer& answer) {
                               return answer.approved ? JoinClanResult::Approved
                                                      : JoinClanResult::PendingApproval;
                           }));
}

ClansCenter::Outcome<> ClansCenter::LeaveClan(const string& clanId) const {
    // Keeps its own copy of clanId, because it runs once the answer is there, when the caller's
    // string may be gone.
    const auto tellOfTransfer = [this, clanId](bool wasOwner) -> Result<> {
        if (wasOwner) {
            // Leave tells that the player was the owner but not who follows, so currentOwnerId
            // stays empty.
            Report("ClanOwnershipTransferred", {{"clanId", clanId},
                                                {"clanName", ""},
                                                {"currentOwnerId", ""},
                                                {"previousOwnerId", PlayerId()}});
        }
        return {};
    };
    // From the inside out: Leave yields whether the player was the owner, Reported sends
    // MemberLeftClan and passes that on, and tellOfTransfer uses it up. An owner's departure thus
    // makes two events, in this order.
    return Mapped(Reported("MemberLeftClan", {{"clanId", clanId}, {"clanName", ""}, {"playerId", PlayerId()}},
                           Leave(clanId)),
                  tellOfTransfer);
}

// Members leave by another way than owners. Tells whether the player was one.
ClansCenter::Outcome<bool> ClansCenter::Leave(string clanId) const {
    // Ask checks this as well, but only after the player had been fetched for nothing.
    if (clanId.empty()) co_return NoClan();
    // Asked afresh, because the member of the same name, hidden here, still shows the player as of
    // initialization, and ownership may have changed since.
    const Result<PlayerAnswer> player = co_await GetPlayer(PlayerId());
    if (!player) co_return player.error();
    const bool isOwner = player->Owns(clanId);
    // A member who isn't the owner is removed as in RemoveMember, being both the one removed and
    // the one who asks.
    const Outcome<> leaving = isOwner
                                  ? Ask("POST /games/*/clans/*/leave", clanId, {})
                                  : Decide("POST /games/*/clans/*/memberships/delete", clanId, PlayerId());
    const Result<> left = co_await leaving;
    if (!left) co_return left.error();
    co_return isOwner;
}

namespace {

TextMap MemberAndRequester(const string& clanId, const string& userId, const string& requesterId) {
    return {{"clanId", clanId}, {"clanName", ""}, {"playerId", userId}, {"requesterId", requesterId}};
}

// The levels before and after aren't known here, so both go out empty, though the keys are there.
TextMap WithLevels(TextMap parameters) {
    parameters.Set("currentLevel", "");
    parameters.Set("previousLevel", "");
    return parameters;
}

}  // namespace

// Neither the level nor the player's rights are checked here. The service refuses, and ErrorBehind
// finds the kind: a member already at the top gives MaxLevelReached, for instance.
ClansCenter::Outcome<> ClansCenter::PromoteMember(const string& clanId, const string& userId) const {
    return Reported("MemberPromoted", WithLevels(MemberAndRequester(clanId, userId, PlayerId())),
                    Decide("POST /games/*/clans/*/memberships/promote", clanId, userId));
}

ClansCenter::Outcome<> ClansCenter::DemoteMember(const string& clanId, const string& userId) const {
    return Reported("MemberDemoted", WithLevels(MemberAndRequester(clanId, userId, PlayerId())),
                    Decide("POST /games/*/clans/*/memberships/demote", clanId, userId));
}

ClansCenter::Outcome<> ClansCenter::RemoveMember(const string& clanId, const string& userId) const {
    return Reported("MemberRemoved", MemberAndRequester(clanId, userId, PlayerId()),
                    Decide("POST /games/*/clans/*/memberships/delete", clanId, userId));
}

ClansCenter::Outcome<> ClansCenter::ApproveMembership(const string& clanId, const string& userId) const {
    return Reported("MembershipApproved", MemberAndRequester(clanId, userId, PlayerId()),
                    Decide("POST /games/*/clans/*/memberships/application/approve", clanId, userId));
}

// An application can be decided once; if it was already approved or denied, the refusal comes back
// as AlreadyProcessed.
ClansCenter::Outcome<> ClansCenter::DenyMembership(const string& clanId, const string& userId) const {
    return Reported("MembershipDenied", MemberAndRequester(clanId, userId, PlayerId()),
                    Decide("POST /games/*/clans/*/memberships/application/deny", clanId, userId));
}

ClansCenter::Outcome<> ClansCenter::TransferOwnership(const string& clanId, const string& userId) const {
    // Goes to Ask directly, as this route is sent the new owner alone, without the
    // requestorPublicID that Decide adds.
    return Reported(
        "ClanOwnershipTransferred",
        {{"clanId", clanId}, {"clanName", ""}, {"currentOwnerId", userId}, {"previousOwnerId", PlayerId()}},
        Ask("POST /games/*/clans/*/transfer-ownership", clanId, {{"playerPublicID", userId}}));
}

ClansCenter::Outcome<ClansCenter::Memberships> ClansCenter::GetPlayerMemberships(
    const string& playerId) const {
    // Memberships and requests are two readings of the same answer about a player.
    return Mapped(GetPlayer(playerId), &PlayerAnswer::Memberships);
}

ClansCenter::Outcome<ClansCenter::Requests> ClansCenter::GetPlayerMembershipRequests(
    const string& playerId) const {
    return Mapped(GetPlayer(playerId), &PlayerAnswer::Requests);
}

ClansCenter::Outcome<PlayerAnswer> ClansCenter::GetPlayer(const string& playerId) const {
    return service.Ask<PlayerAnswer>({"GET /games/*/players/*", {GameId(), playerId}});
}

// userId is the one it is done to; the requester is the player who calls.
ClansCenter::Outcome<> ClansCenter::Decide(std::string_view route, const string& clanId,
                                           const string& userId) const {
    return Ask(route, clanId, {{"playerPublicID", userId}, {"requestorPublicID", PlayerId()}});
}

// The stars in the route are filled in order, first with the game and then with the clan, so a
// route given here needs both.
template <class Answer>
ClansCenter::Outcome<Answer> ClansCenter::Ask(std::string_view route, const string& clanId,
                                              const Json& body) const {
    if (clanId.empty()) {
        // Ask is no coroutine, so a small one wraps the error in a task. The error is a parameter
        // and not a capture: a capture would die with the lambda at the end of this statement,
        // while the parameter lives on in the coroutine.
        return [](Exception error) -> Outcome<Answer> { co_return error; }(NoClan());
    }
    return service.Ask<Answer>({route, {GameId(), clanId}, body.is_null() ? "" : ToJson(body)});
}

// The inner coroutine owns the parameters and the task while it waits. The event is kept as a bare
// pointer, so it must be a string literal or live as long. The result is returned unchanged, after
// it was reported.
template <class T>
ClansCenter::Outcome<T> ClansCenter::Reported(const char* event, TextMap parameters, Outcome<T> task) const {
    return [](const ClansCenter& self, const char* event, TextMap parameters, Outcome<T> task) -> Outcome<T> {
        Result<T> result = co_await task;
        self.Report(event, std::move(parameters), result.error());
        co_return result;
    }(*this, event, std::move(parameters), std::move(task));
}

void ClansCenter::Report(const string& event, const TextMap& parameters, const Exception& error) const {
    // Analytics is optional; without it events are dropped, and the calls themselves work the
    // same.
    if (!analytics) return;
    TextMap all{{"tenantId", GameId()}};
    for (const auto& [key, value] : parameters) all.Set(key, value);
    if (error) all.Set("error", "Error " + Engine::Describe(error));
    if (!all.Contains("placement")) all.Set("placement", "");
    // ClanUpdated becomes "Clans:ClanUpdatedSucceeded", or "Clans:ClanUpdatedFailed" with the
    // error among the parameters.
    analytics->SendEvent("Clans:" + event + (error ? "Failed" : "Succeeded"), all);
}

}  // namespace Clans
}  // namespace Vuderaz::Platform
