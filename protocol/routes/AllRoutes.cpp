/*
 * Builds one table of the server's routes and looks routes up in it by name. Each typed Route
 * constant goes through Known, which stores it as a ServerRoute beside two factories made from
 * New, so a caller holding only a name can still create the right request and answer messages.
 * AllRoutes makes the table on its first call and keeps it; FindRoute searches it and hands out
 * pointers into it. The message headers are needed here because the factories construct the
 * messages, while the route headers only declare them.
 */
#include "protocol/routes/AllRoutes.h"

#include <google/protobuf/empty.pb.h>

#include <algorithm>

#include "protocol/account_recovery.pb.h"
#include "protocol/arcade.pb.h"
#include "protocol/attack.pb.h"
#include "protocol/authenticate_args.pb.h"
#include "protocol/authenticate_response.pb.h"
#include "protocol/battle_pass.pb.h"
#include "protocol/bins.pb.h"
#include "protocol/bot.pb.h"
#include "protocol/checkpoint.pb.h"
#include "protocol/configuration.pb.h"
#include "protocol/currency.pb.h"
#include "protocol/daily_tasks.pb.h"
#include "protocol/drop_zone.pb.h"
#include "protocol/end_of_content.pb.h"
#include "protocol/friends.pb.h"
#include "protocol/incentive.pb.h"
#include "protocol/inventory.pb.h"
#include "protocol/leaderboard.pb.h"
#include "protocol/league.pb.h"
#include "protocol/match3.pb.h"
#include "protocol/meter_fill.pb.h"
#include "protocol/news.pb.h"
#include "protocol/offers.pb.h"
#include "protocol/pre_level_power_up.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/profile.pb.h"
#include "protocol/progression.pb.h"
#include "protocol/raid.pb.h"
#include "protocol/reward.pb.h"
#include "protocol/reward_calendar.pb.h"
#include "protocol/routes/AccountRecoveryRoutes.h"
#include "protocol/routes/AccountRoutes.h"
#include "protocol/routes/ArcadeRoutes.h"
#include "protocol/routes/AttackRoutes.h"
#include "protocol/routes/AuthenticationRoutes.h"
#include "protocol/routes/BattlePassRoutes.h"
#include "protocol/routes/BotRoutes.h"
#include "protocol/routes/CheckpointRoutes.h"
#include "protocol/routes/ConfigurationRoutes.h"
#include "protocol/routes/CurrencyRoutes.h"
#include "protocol/routes/DailyTasksRoutes.h"
#include "protocol/routes/DropZoneRoutes.h"
#include "protocol/routes/EndOfContentRoutes.h"
#include "protocol/routes/FriendsRoutes.h"
#include "protocol/routes/FtueRoutes.h"
#include "protocol/routes/IncentiveRoutes.h"
#include "protocol/routes/InventoryRoutes.h"
#include "protocol/routes/LeaderboardRoutes.h"
#include "protocol/routes/LeagueRoutes.h"
#include "protocol/routes/Match3Routes.h"
#include "protocol/routes/MeterFillRoutes.h"
#include "protocol/routes/NewsRoutes.h"
#include "protocol/routes/OfferRoutes.h"
#include "protocol/routes/PreLevelPowerUpRoutes.h"
#include "protocol/routes/ProfileRoutes.h"
#include "protocol/routes/ProgressionRoutes.h"
#include "protocol/routes/RaidRoutes.h"
#include "protocol/routes/RewardCalendarRoutes.h"
#include "protocol/routes/StartupRoutes.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/routes/TreasureHuntRoutes.h"
#include "protocol/startup.pb.h"
#include "protocol/state.pb.h"
#include "protocol/treasure_hunt.pb.h"
#include "protocol/v1/get_configs_args.pb.h"
#include "protocol/v1/get_configs_response.pb.h"

namespace Rivoze::Server::Routes {
namespace {

// Serves as the factory behind KnownRoute's two function pointers. No argument tells T, so it has
// to be written out, as in New<Request>. Whatever T is, the signature stays the same, and that
// lets one table hold factories for unrelated messages. T must be a complete type derived from
// Message: a route whose message is only forward-declared fails to compile here.
template <class T>
std::unique_ptr<google::protobuf::Message> New() {
    // Makes a fresh message with default field values on each call and passes ownership to the
    // caller. The unique_ptr<T> turns into a unique_ptr to the base, whose virtual destructor lets
    // the message be deleted through it.
    return std::make_unique<T>();
}

// Deduces both message types from the route, so an entry in the table can't pair a route with
// another route's messages. For AttackRoutes::Attack, Request is protos::AttackRequest and
// Response is protos::AttackResponse; for AccountRoutes::Delete both are Empty. The ClaimRoute
// constants fit the same parameter, so BattlePassRoutes::Claim gives
// BattlePassCollectMilestoneRequest and PlayerAward.
template <class Request, class Response>
KnownRoute Known(const Route<Request, Response>& route) {
    // The order has to follow KnownRoute's fields: route, request factory, answer factory. Both
    // factories have the same pointer type, so swapping them would still compile and give callers
    // the wrong message. ServerRoute doesn't show the message types in its own type, so these two
    // pointers carry them on.
    return {route, New<Request>, New<Response>};
}

}  // namespace

// Hands out the one shared table by const reference, so callers can read it but not add to it. A
// new route needs an entry here to be found by name; code that uses the constant directly works
// without one. Hook constants such as AttackHooks::AttackNotify aren't listed, so FindRoute
// doesn't return them.
const std::vector<KnownRoute>& AllRoutes() {
    // Built when AllRoutes is first called, and once only, even if several threads get here
    // together. The braces go through an initializer list, whose elements are copied into the
    // vector, so KnownRoute has to stay copyable: a unique_ptr field in place of the plain
    // function pointers wouldn't compile.
    static const std::vector<KnownRoute> all{Known(AccountRecoveryRoutes::ImpersonateUser),
                                             Known(AccountRoutes::Delete),
                                             Known(AccountRoutes::DeleteCheats),
                                             Known(ArcadeRoutes::GetActiveEvent),
                                             Known(ArcadeRoutes::SpendToken),
                                             Known(ArcadeRoutes::SpendBin),
                                             Known(ArcadeRoutes::ServerSync),
                                             Known(AttackRoutes::GetFriendsList),
                                             Known(AttackRoutes::GetRevengeList),
                                             Known(AttackRoutes::GetRandomProfile),
                                             Known(AttackRoutes::GetPlayers),
                                             Known(AttackRoutes::Attack),
                                             Known(AuthenticationRoutes::Authenticate),
                                             Known(BattlePassRoutes::Get),
                                             Known(BattlePassRoutes::Claim),
                                             Known(BattlePassRoutes::SetPoints),
                                             Known(BattlePassRoutes::SetState),
                                             Known(BattlePassRoutes::Buy),
                                             Known(BattlePassRoutes::EndInSeconds),
                                             Known(BattlePassRoutes::CreateMore),
                                             Known(BotRoutes::ReceiveBotAttack),
                                             Known(BotRoutes::ReceiveBotRaid),
                                             Known(BotRoutes::ScheduleBotAttack),
                                             Known(BotRoutes::ScheduleBotRaid),
                                             Known(CheckpointRoutes::Update),
                                             Known(ConfigurationRoutes::GetConfigs),
                                             Known(ConfigurationRoutes::GetVersions),
                                             Known(ConfigurationRoutes::GetChanged),
                                             Known(CurrencyRoutes::Get),
                                             Known(CurrencyRoutes::AddCurrencies),
                                             Known(CurrencyRoutes::SetCurrencies),
                                             Known(DailyTasksRoutes::Get),
                                             Known(DailyTasksRoutes::Claim),
                                             Known(DailyTasksRoutes::IncreaseProgress),
                                             Known(DropZoneRoutes::Get),
                                             Known(DropZoneRoutes::GetEvent),
                                             Known(DropZoneRoutes::SetStreak),
                                             Known(EndOfContentRoutes::Get),
                                             Known(EndOfContentRoutes::CollectReward),
                                             Known(EndOfContentRoutes::EndCurrentTournamentInSeconds),
                                             Known(EndOfContentRoutes::CreateMoreTournaments),
                                             Known(FriendsRoutes::Get),
                                             Known(FriendsRoutes::Accept),
                                             Known(FriendsRoutes::Invite),
                                             Known(FriendsRoutes::InviteFacebookFriends),
                                             Known(FriendsRoutes::LinkPlayerToInviter),
                                             Known(FriendsRoutes::ClaimReferralPrizes),
                                             Known(FriendsRoutes::GetUnseenReferredPlayers),
                                             Known(FriendsRoutes::AddFriend),
                                             Known(FtueRoutes::SkipAll),
                                             Known(IncentiveRoutes::GetIncentivesInfo),
                                             Known(IncentiveRoutes::CollectHourlyBonus),
                                             Known(IncentiveRoutes::HandOverHourlyBonus),
                                             Known(IncentiveRoutes::SetFreeTicketTimerToNow),
                                             Known(IncentiveRoutes::SetHourlyStreak),
                                             Known(InventoryRoutes::Get),
                                             Known(InventoryRoutes::Buy),
                                             Known(InventoryRoutes::Use),
                                             Known(InventoryRoutes::AddShield),
                                             Known(InventoryRoutes::SetInventory),
                                             Known(LeaderboardRoutes::Get),
                                             Known(LeagueRoutes::Get),
                                             Known(LeagueRoutes::GetDivisionLeaderboard),
                                             Known(LeagueRoutes::AckResult),
                                             Known(LeagueRoutes::Cycle),
                                             Known(LeagueRoutes::SetScore),
                                             Known(Match3Routes::Start),
                                             Known(Match3Routes::Finish),
                                             Known(Match3Routes::BuyMoreMoves),
                                             Known(MeterFillRoutes::Get),
                                             Known(MeterFillRoutes::GetActiveEvent),
                                             Known(MeterFillRoutes::EndEventInSeconds),
                                             Known(MeterFillRoutes::CreateMore),
                                             Known(NewsRoutes::GetNewsFeed),
                                             Known(NewsRoutes::GetNonAckNewsFeed),
                                             Known(NewsRoutes::Ack),
                                             Known(OfferRoutes::Get),
                                             Known(OfferRoutes::ConfirmDisplay),
                                             Known(PreLevelPowerUpRoutes::Get),
                                             Known(PreLevelPowerUpRoutes::Buy),
                                             Known(PreLevelPowerUpRoutes::Set),
                                             Known(ProfileRoutes::Get),
                                             Known(ProfileRoutes::Update),
                                             Known(ProfileRoutes::LinkFacebook),
                                             Known(ProfileRoutes::UnlinkFacebook),
                                             Known(ProfileRoutes::SetGeoLocation),
                                             Known(ProgressionRoutes::Get),
                                             Known(RaidRoutes::Raid),
                                             Known(RewardCalendarRoutes::Get),
                                             Known(RewardCalendarRoutes::ClaimRewards),
                                             Known(RewardCalendarRoutes::Set),
                                             Known(StartupRoutes::Start),
                                             Known(StateRoutes::Get),
                                             Known(StateRoutes::GetParkState),
                                             Known(StateRoutes::UpgradeSectionItem),
                                             Known(StateRoutes::SetMatchLevel),
                                             Known(StateRoutes::SetParkState),
                                             Known(StateRoutes::SetStars),
                                             Known(StateRoutes::SetBins),
                                             Known(TreasureHuntRoutes::Get),
                                             Known(TreasureHuntRoutes::Claim),
                                             Known(TreasureHuntRoutes::EndEventInSeconds)};
    return all;
}

// Compares the name exactly, upper and lower case included, with what each entry's
// GetMetagameRoute() returns, starting at the front. The first match wins, so a second entry with
// the same name would never be reached. The cost grows with the table: AttackRoutes::Attack is the
// twelfth entry, so eleven are passed over before it, and an unknown name runs through them all.
// Callers must check for null before using the result.
const KnownRoute* FindRoute(std::string_view name) {
    // The lambda is a projection: it turns each entry into its name, and that is compared with the
    // argument, so no KnownRoute has to be built for the search. AllRoutes() has to return a
    // reference for this to work; with a vector returned by value, std::ranges::find would give
    // std::ranges::dangling rather than an iterator.
    const auto found = std::ranges::find(
        AllRoutes(), name, [](const KnownRoute& known) { return known.route.GetMetagameRoute(); });
    // Both calls to AllRoutes() yield the same vector, which makes this end() comparable with the
    // iterator from the search. The result points at the entry in the table, not at a copy. The
    // vector is const and never grows, so the pointer stays good until static objects are
    // destroyed at exit, and callers mustn't delete it.
    return found == AllRoutes().end() ? nullptr : &*found;
}

}  // namespace Rivoze::Server::Routes
