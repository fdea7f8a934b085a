#include "game/startup/ServerParts.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/data/Json.h"
#include "engine/frame/AppState.h"
#include "game/account/AccountDialogs.h"
#include "game/account/SocialLogin.h"
#include "game/attack/AttackReferee.h"
#include "game/events/LiveEvents.h"
#include "game/events/WaitingPrizes.h"
#include "game/events/arcade/ArcadeManager.h"
#include "game/events/arcade/ArcadeReferee.h"
#include "game/events/gifts/AppUpdate.h"
#include "game/events/gifts/WelcomeBack.h"
#include "game/events/hunt/TreasureHunt.h"
#include "game/events/league/LeaguesManager.h"
#include "game/events/season/SeasonPass.h"
#include "game/events/tasks/DailyTasks.h"
#include "game/events/tournament/EndOfContentTournamentManager.h"
#include "game/friends/FriendsReferralManager.h"
#include "game/offers/OfferRecords.h"
#include "game/park/Park.h"
#include "game/park/bins/ShieldReferee.h"
#include "game/park/news/Visitors.h"
#include "game/park/profile/Profile.h"
#include "game/park/review/RateUs.h"
#include "game/park/tickets/FreeTickets.h"
#include "game/park/tickets/FreeTicketsReferee.h"
#include "game/park/trail/StarTrail.h"
#include "game/raid/RaidReferee.h"
#include "game/server/GameInitializer.h"
#include "game/server/Referee.h"
#include "game/server/ServerWrapper.h"
#include "game/startup/HandOver.h"
#include "game/state/GainBook.h"
#include "game/state/GlobalManager.h"
#include "game/state/LeaguesDivisionsData.h"
#include "game/state/Lessons.h"
#include "game/state/PlayerBin.h"
#include "game/state/ProfilePictures.h"
#include "game/store/StoreBonusManager.h"
#include "protocol/attack.pb.h"
#include "protocol/client_notification.pb.h"
#include "protocol/incentive.pb.h"
#include "protocol/inventory.pb.h"
#include "protocol/news.pb.h"
#include "protocol/routes/ArcadeRoutes.h"
#include "protocol/routes/AttackHooks.h"
#include "protocol/routes/AttackRoutes.h"
#include "protocol/routes/BattlePassRoutes.h"
#include "protocol/routes/DailyTasksHooks.h"
#include "protocol/routes/DailyTasksRoutes.h"
#include "protocol/routes/EndOfContentRoutes.h"
#include "protocol/routes/IncentiveRoutes.h"
#include "protocol/routes/LeagueRoutes.h"
#include "protocol/routes/NewsRoutes.h"
#include "protocol/routes/ProfileRoutes.h"
#include "protocol/routes/RaidHooks.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/routes/TreasureHuntRoutes.h"
#include "protocol/startup.pb.h"

namespace Game {

namespace {

using namespace Rivoze::Server::Routes;
using Told = protos::StartupResponse::PlayerData;

PlayerData& Player() { return GlobalManager::Instance().playerData; }

// The first coins come with the introduction, and the server learns of them from the game.
bool IsBeginner(const protos::State& state) { return state.match_level() <= 1 && state.stars() == 0; }

void TakeBalances(const Told& told) {
    GainBook book;
    book.Hear(told.currency());
    // What was booked here since the server was asked isn't in its answer.
    if (IsBeginner(told.state()) || Referee::Instance().IsTelling()) return;
    PlayerData& player = Player();
    player.tickets.Set(told.currency().tickets());
    player.coins.Set(told.currency().coins());

    const auto& boosters = told.inventory().entries();
    const auto take = [&](protos::InventoryItemId item, Stored<int>& count) {
        if (const auto entry = boosters.find(item); entry != boosters.end()) count.Set(entry->second);
    };
    take(protos::INVENTORY_DART, player.darts);
    take(protos::INVENTORY_WATER_GUN, player.waterguns);
    take(protos::INVENTORY_MALLET, player.mallets);
    take(protos::INVENTORY_TORNADO, player.tornados);
    player.powerUpData.InitializeData(told.pre_level_power_ups());
    book.TakeOver();
    WaitingPrizes::Instance().ForgetCounted();
}

void TakeBin(Stored<int>& size, Stored<int>& level, Stored<int>& delta, std::int64_t newSize,
             std::int64_t amount) {
    size.Set(static_cast<int>(newSize));
    level.Set(static_cast<int>(amount));
    delta.Set(0);
}

void TakeProgress(const Told& told) {
    const protos::State& state = told.state();
    PlayerData& player = Player();
    player.matchLevel.Set(std::max(1, static_cast<int>(state.match_level())));
    const int starRecord = static_cast<int>(state.star_record());
    if (starRecord > player.maxStars.Get()) StarTrail::Instance().ComeWith(starRecord);
    player.maxStars.Set(starRecord);
    if (const auto shields = told.inventory().entries().find(protos::INVENTORY_SHIELD);
        shields != told.inventory().entries().end())
        player.shields.Set(
            static_cast<int>(std::clamp<std::int64_t>(shields->second, 0, ShieldReferee::Instance().Most())));
    const protos::Bins& bins = state.bins();
    TakeBin(player.shieldBinSize, player.shieldsBinLevel, player.shieldsBinLevelDelta, bins.shields_size(),
            bins.shields_amount());
    TakeBin(player.attackBinSize, player.attackBinLevel, player.attackBinLevelDelta, bins.attack_size(),
            bins.attack_amount());
    TakeBin(player.raidBinSize, player.raidBinLevel, player.raidBinLevelDelta, bins.raid_size(),
            bins.raid_amount());
    TakeBin(player.chanceBinSize, player.chanceBinLevel, player.chanceBinLevelDelta, bins.chance_size(),
            bins.chance_amount());
}

// Who has come that far on another device was taught there what lies behind them.
void EndLessons(const protos::StartupResponse& response) {
    const protos::State& state = response.player_data().state();
    if (!IsBeginner(state)) GlobalManager::Instance().SetFTUEComplete();
    const bool isFromElsewhere =
        response.has_played_elsewhere() || GameInitializer::Instance().IsFirstStart();
    const int level = static_cast<int>(state.match_level());
    PlayerData& player = Player();
    // This one may only have missed the answer to its last level.
    if (!isFromElsewhere || level <= player.matchLevel.Get() + 1) return;
    Lessons::EndEarlier(level);
    player.matchFtueLevelIndex.Set(std::max(player.matchFtueLevelIndex.Get(), level - 1));
    using enum Rules::StarProgressionTrailRewardType;
    const Rules::StarProgressionTrail trail(GlobalManager::Instance().rules.starProgression,
                                            static_cast<int>(state.star_record()));
    player.betFtueIndex.Set(trail.IsFeatureUnlock(UnlockBetSelector4X)   ? 2
                            : trail.IsFeatureUnlock(UnlockBetSelector2X) ? 1
                                                                         : 0);
}

void TakeProfile(const Told& told) {
    Profile& profile = Profile::Instance();
    profile.id.Set(told.profile().player_id());
    profile.code.Set(told.profile().code());
    // What the player has chosen since the server was asked isn't in its answer.
    if (ServerWrapper::Instance().IsAnswerDue(ProfileRoutes::Update)) return;
    if (!told.profile().name().empty()) profile.name.Set(told.profile().name());
    profile.facebookId = told.profile().facebook_id();
    profile.picture.Set(ProfilePictures::GetProfileIndexFromFilePath(told.profile().avatar()));
}

void TakeNews(const Told& told) {
    std::vector<NewsFeedAction>& untold = NewsFeed::Instance().untold;
    untold = NewsFeed::Read(told.non_ack_news());
    Visitors::Instance().LeaveOut(untold);
}

// The player has looked elsewhere, while raids went on. Attacks are announced one after the other all the
// same.
Engine::Task<> FetchNews() {
    const auto asking =
        ServerWrapper::Ask(NewsRoutes::GetNonAckNewsFeed, {}, ServerWrapper::Refusal::IsExpected);
    const auto answer = co_await asking;
    if (!answer) co_return;
    std::vector<NewsFeedAction>& untold = NewsFeed::Instance().untold;
    for (const NewsFeedAction& action : NewsFeed::Read(*answer)) {
        // It may have cost less than the server believes.
        const bool isKnown = std::ranges::any_of(untold, [&](const NewsFeedAction& known) {
            return known.timeStamp == action.timeStamp && known.playerName == action.playerName;
        });
        const bool isNew = action.type == NewsFeedActionType::RAID && !isKnown;
        if (Visit visit{action}; isNew && visit.Book()) untold.push_back(visit.action);
    }
}

Engine::Json ConfigOf(const std::string& document) {
    return Engine::ParseJson(document).at("data").at("config");
}

// What it gets from levels, and at the start what has become of that.
template <class Feature>
void TakeAwards() {
    GameInitializer& start = GameInitializer::Instance();
    start.started.Subscribe([](const protos::StartupResponse& told) { Feature::Take(told); });
    start.levelAnswered.Subscribe([](const protos::Match3FinishResponse& answer) { Feature::Take(answer); });
}

}  // namespace

void TakePartsFromServer() {
    GameInitializer& start = GameInitializer::Instance();
    start.handOver = HandOver;
    const auto take = [&](auto part) {
        start.started.Subscribe(
            [part](const protos::StartupResponse& response) { part(response.player_data()); });
    };
    // It knows how many shields there may be.
    TakeAwards<ShieldReferee>();
    take(TakeBalances);
    start.started.Subscribe(EndLessons);  // by how far the player was here
    take(TakeProgress);
    take([](const Told& told) {
        const bool isBuilding = ServerWrapper::Instance().IsAnswerDue(StateRoutes::UpgradeSectionItem);
        if (!isBuilding) Park::Instance().Take(told.state().park_state());
    });
    take(TakeProfile);
    TakeAwards<AttackReferee>();
    TakeAwards<RaidReferee>();
    take([](const Told& told) {
        FreeTickets::Instance().Take(told.incentives().hourly_bonus());
        SocialLogin::Instance().Take(told.incentives().facebook_link());
    });

    take(TakeNews);
    LiveEvents::Instance().Listen();
    TakeAwards<ArcadeReferee>();
    FriendsReferralManager::Instance().Listen();
    start.started.Subscribe([](const protos::StartupResponse&) { MeetNetworkFriends(); });
    start.started.Subscribe(WelcomeBack::Take);
    start.started.Subscribe(
        [](const protos::StartupResponse& told) { OfferRecords::Instance().Take(told.offers_data()); });
    start.started.Subscribe([](const protos::StartupResponse& told) { AppUpdate::Instance().Take(told); });

    ServerWrapper& server = ServerWrapper::Instance();
    server.WhenAnswered(AttackRoutes::Attack, AttackReferee::Book);
    server.WhenAnswered(IncentiveRoutes::CollectHourlyBonus, [](const auto& answer) {
        FreeTickets::Instance().Book(FreeTicketAward::From(answer));
    });
    server.WhenAnswered(TreasureHuntRoutes::Claim, TreasureHunt::Book);
    server.WhenAnswered(BattlePassRoutes::Claim, SeasonPass::Book);
    server.WhenAnswered(LeagueRoutes::AckResult,
                        [](const auto& answer) { LeaguesManager::Instance().Book(answer); });
    // What was booked when it was asked for may have been told before the server added it.
    server.WhenAnswered(DailyTasksRoutes::Claim, [](const auto&) { Referee::Instance().TellBalances(); });
    server.WhenAnswered(EndOfContentRoutes::CollectReward, [](const auto& next) {
        EndOfContentTournamentManager::Instance().SaveTournamentDataFromServer(next);
    });
    // The next news of the machine waits for these.
    const auto tellOfArcade = [](const auto&...) { ArcadeReferee::Instance().Tell(); };
    server.WhenAnswered(ArcadeRoutes::ServerSync, tellOfArcade);
    server.WhenAnswered(ArcadeRoutes::SpendToken, tellOfArcade);
    start.introduced.Subscribe(tellOfArcade);
    server.replaced.Subscribe([] { ArcadeManager::Instance().ForgetUntold(); });
    server.On(DailyTasksHooks::DailyTasksProcessingDone, [](const auto&) {
        if (DailyTasks::Instance().IsOpen()) DailyTasks::Instance().Ask();
    });
    server.On(AttackHooks::AttackNotify, [](const auto& attack) { Visitors::Instance().Announce(attack); });
    server.On(RaidHooks::RaidNotify, [](const auto& raid) { Visitors::Instance().Announce(raid); });
    Engine::AppState::Current().focusChanged.Subscribe([](bool hasFocus) {
        if (!hasFocus) return;
        // Times that were told are wrong by now.
        if (GameInitializer::Instance().IsClockTurned()) return ServerWrapper::Instance().StartOver();
        FetchNews();
        MeetNetworkFriends();
    });

    start.WhenConfigured("ContentConstraintsParams", [](const std::string& document) {
        Park::Instance().OpenUpTo(ConfigOf(document).at("lastActiveParkIndex").get<int>());
    });
    start.WhenConfigured("FtueFeatureUnlock", [](const std::string& document) {
        const Engine::Json config = ConfigOf(document);
        for (const Engine::Json& feature : config.at("features"))
            GlobalManager::Instance().featureUnlockData.AddFeatureUnlock(
                feature.at("type").get<std::string>(), feature.at("matchLevel").get<int>());
    });
    start.WhenConfigured("FeatureFlags", [](const std::string& document) {
        const Engine::Json config = ConfigOf(document);
        for (const auto& [feature, isOn] : config.items())
            GlobalManager::Instance().featureUnlockData.AddFeatureFlag(feature, isOn.get<bool>());
    });
    start.WhenConfigured("league/LeagueInfo", [](const std::string& document) {
        LeaguesDivisionsData::Instance().UpdateDivisions(ConfigOf(document).at("divisions"));
    });
    start.WhenConfigured("GeneralConfig", [](const std::string& document) {
        const Engine::Json config = ConfigOf(document);
        RateUs::Instance().SetRateUsConfigs(config.at("rateUsActivationAfterLevel").get<int>(),
                                            config.at("rateUsCoolOffLevels").get<int>());
    });
    start.WhenConfigured("StoreBonus", [](const std::string& document) {
        const auto steps = Engine::ReadAs<Rules::StoreBonus>(ConfigOf(document));
        steps.Check();
        StoreBonusManager::Instance().UpdateMatch3StoreBonuses(steps);
    });
    start.WhenConfigured("LevelMovesConfig", [](const std::string& document) {
        if (const auto read = GlobalManager::Instance().levelMoves.Apply(document); !read)
            throw std::runtime_error(Engine::Describe(read.error()));
    });
}

}  // namespace Game
