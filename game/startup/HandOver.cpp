#include "game/startup/HandOver.h"

#include <algorithm>

#include "game/park/Park.h"
#include "game/park/profile/Profile.h"
#include "game/server/GameInitializer.h"
#include "game/server/Referee.h"
#include "game/server/ServerWrapper.h"
#include "game/state/GlobalManager.h"
#include "game/state/ProfilePictures.h"
#include "protocol/match3.pb.h"
#include "protocol/routes/Match3Routes.h"
#include "protocol/routes/StateRoutes.h"
#include "protocol/startup.pb.h"

namespace Game {

using Rivoze::Server::Routes::Match3Routes;
using Rivoze::Server::Routes::StateRoutes;

namespace {

const Rules::Parks& Parks() { return GlobalManager::Instance().rules.parks; }

using Outcome = Engine::Task<Engine::Result<>>;

// The server answers in the order in which it was asked, so that many requests are under way at once.
class Asked {
public:
    void Add(Outcome asking) { underWay.push_back(std::move(asking)); }
    bool IsEnough() const { return underWay.size() >= 100; }
    // Waits for all of them. An error if one has failed.
    Outcome Answers() { return Await(std::exchange(underWay, {})); }

private:
    static Outcome Await(std::vector<Outcome> asked) {
        Engine::Result<> all;
        for (const Outcome& asking : asked) {
            if (const Engine::Result<> answer = co_await asking; !answer) all = answer;
        }
        co_return all;
    }

    std::vector<Outcome> underWay;
};

// A bin that is about to be filled stays so: what fills it is paid by the level that does.
int Rest(const Stored<int>& level, const Stored<int>& delta, const Stored<int>& size) {
    return std::clamp(level.Get() + delta.Get(), 0, std::max(0, size.Get() - 1));
}

Outcome Win(protos::UpdateBinsRequest bins) {
    protos::Match3StartRequest start;
    start.set_bet(1);
    ServerWrapper::Ask(Match3Routes::Start, start);
    protos::Match3FinishRequest finish;
    finish.set_status(protos::MATCH3_WIN);
    *finish.mutable_bins() = std::move(bins);
    finish.mutable_used_power_ups();
    finish.set_is_handed_over(true);
    const auto asking = ServerWrapper::Ask(Match3Routes::Finish, finish);
    const auto answer = co_await asking;
    co_return answer ? Engine::Result<>() : Engine::Result<>(answer.error());
}

Outcome WinLevels(int from) {
    Asked asked;
    const PlayerData& player = GlobalManager::Instance().playerData;
    const int until = player.matchLevel.Get();
    for (int level = from; level < until; ++level) {
        protos::UpdateBinsRequest bins;
        if (level + 1 == until) {
            bins.set_shield_amount(
                Rest(player.shieldsBinLevel, player.shieldsBinLevelDelta, player.shieldBinSize));
            bins.set_attack_amount(
                Rest(player.attackBinLevel, player.attackBinLevelDelta, player.attackBinSize));
            bins.set_raid_amount(Rest(player.raidBinLevel, player.raidBinLevelDelta, player.raidBinSize));
        }
        asked.Add(Win(std::move(bins)));
        if (!asked.IsEnough()) continue;
        const Outcome winning = asked.Answers();
        if (const Engine::Result<> won = co_await winning; !won) co_return won;
    }
    const Outcome winning = asked.Answers();
    co_return co_await winning;
}

Outcome BuildStage(int item) {
    protos::UpgradeSectionRequest request;
    request.set_building_index(item);
    request.set_is_handed_over(true);
    const auto asking = ServerWrapper::Ask(StateRoutes::UpgradeSectionItem, request);
    const auto answer = co_await asking;
    co_return answer ? Engine::Result<>() : Engine::Result<>(answer.error());
}

// The server goes from a finished section to the next one by itself.
Outcome Build(Rules::ParkPlace place, std::vector<Rules::Building> standing) {
    Asked asked;
    const Rules::ParkPlace end = Park::Instance().Place();
    const std::vector<Rules::Building> own = Park::Instance().Buildings();
    while (const Rules::SectionInfo* section = Parks().SectionAt(place)) {
        standing.resize(section->sectionItems.size());
        for (const Rules::SectionItem& item : section->sectionItems) {
            Rules::Building& building = standing[item.index];
            while ((place != end || building.level < own[item.index].level) && Rules::Build(item, building))
                asked.Add(BuildStage(item.index));
        }
        const Outcome building = asked.Answers();
        if (const Engine::Result<> built = co_await building; !built) co_return built;
        if (place == end) break;
        place = Parks().NextPlace(place);
        standing.clear();
    }
    co_return Engine::Result<>();
}

bool IsNeeded(const protos::StartupResponse& response) {
    const protos::State& state = response.player_data().state();
    const PlayerData& player = GlobalManager::Instance().playerData;
    // Who has met the player has the last word.
    const bool knowsNothing = state.match_level() <= 1 && state.stars() == 0;
    if (GameInitializer::Instance().HaveMet() && !knowsNothing) return false;
    const int levels = player.matchLevel.Get() - static_cast<int>(state.match_level());
    const int stars = Park::Instance().Stars() - static_cast<int>(state.stars());
    return levels >= 0 && stars >= 0 && levels + stars > 0;
}

}  // namespace

Engine::Task<Engine::Result<bool>> HandOver(protos::StartupResponse response) {
    // Building takes coins on the server's side until the totals have got there.
    Stored<bool> isUnfinished("isHandOverUnfinished");
    if (!isUnfinished.Get() && !IsNeeded(response)) co_return false;
    isUnfinished.Set(true);
    const protos::State& state = response.player_data().state();
    // The server doesn't wait for the section's chest to be opened.
    if (Park::Instance().IsSectionCompleted()) Park::Instance().MoveOn().Ignore();
    const auto winning = WinLevels(std::max(1, static_cast<int>(state.match_level())));
    if (const Engine::Result<> won = co_await winning; !won) co_return won.error();

    std::vector<Rules::Building> standing;
    for (const protos::Building& building : state.park_state().buildings())
        standing.push_back({static_cast<int>(building.level()), building.healthy()});
    const auto building = Build({static_cast<int>(state.park_state().park_level()),
                                 static_cast<int>(state.park_state().section_level())},
                                std::move(standing));
    if (const Engine::Result<> built = co_await building; !built) co_return built.error();

    const Profile& profile = Profile::Instance();
    Referee::Instance().TellProfile(profile.name.Get(),
                                    ProfilePictures::GetProfileFilePath(profile.picture.Get()).value_or(""));
    Referee::Instance().TellBalances();
    isUnfinished.Set(false);
    co_return true;
}

}  // namespace Game
