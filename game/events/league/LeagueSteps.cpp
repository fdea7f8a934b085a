#include "game/events/league/LeagueSteps.h"

#include "game/events/league/LeagueProgressionPopup.h"
#include "game/events/league/LeaguesManager.h"
#include "game/events/league/LeaguesPage.h"
#include "game/events/league/LeaguesPromotionPopup.h"
#include "game/park/gains/RewardsPopup.h"
#include "game/scenes/BaseScene.h"
#include "game/state/AnalyticsHandler.h"

namespace Game {

// --- The lesson

bool LeagueLesson::IsDue() const {
    return leaguesOnboardingDone.Get() == 0 && LeaguesManager::Instance().IsLeagueEnable();
}

Engine::Routine LeagueLesson::Show() {
    LeaguesManager::Instance().SendLeagueStartAnalytic();
    AnalyticsHandler::Instance().SendFTUEAnalytic("Leagues");
    // He talks of the first three, though the player may begin far below them.
    RankingList& ranking = page->Get<LeaguesPage>()->Ranking();
    ranking.StayWithTheBest();
    page->Open();
    using Rivoze::Source::Match3::HostManner;
    for (const auto& [message, size] :
         {std::pair("leagues_onboarding_message_1", HostManner::Size::Small),
          std::pair("leagues_onboarding_message_2", HostManner::Size::Medium)}) {
        Engine::Routine telling =
            genericOnboarding->With({.gesture = HostManner::Gesture::Clap, .size = size}).Tell(message);
        co_await telling;
    }
    genericOnboarding->Close();
    ranking.RollToPlayer();
    leaguesOnboardingDone.Set(1);
}

// --- The end of a league

bool LeagueResults::IsDue() const {
    const LeaguesManager& leagues = LeaguesManager::Instance();
    return leagues.IsFinalStandingReady() || leagues.HasOutcome();
}

Engine::Routine LeagueResults::Show() {
    LeaguesManager& leagues = LeaguesManager::Instance();
    if (!leagues.HasOutcome()) {
        co_await ShowDialog("events/league/Results");
    }
    if (!leagues.HasOutcome()) co_return;
    const LeagueOutcome outcome = leagues.outcome.Get();
    // Should the game end meanwhile, what it has brought flies home by itself.
    leagues.outcome.Change([](LeagueOutcome& left) { left.reward.Clear(); });
    if (outcome.from != outcome.to) {
        const Engine::Handle<Popup> ladder(LeagueProgressionPopup::Show(outcome));
        co_await Popup::UntilClosed(ladder);
    }
    if (outcome.result == protos::LEAGUE_RESULT_PROMOTED) {
        const auto praise = [&](LeaguesPromotionPopup& dialog) { dialog.Praise(outcome.to); };
        const Engine::Handle<Popup> promotion(
            BaseScene::CurrentScene->OpenPopup<LeaguesPromotionPopup>("events/league/Promotion", praise));
        co_await Popup::UntilClosed(promotion);
    }
    leagues.outcome.Set({});
    if (outcome.reward.quantity() == 0) co_return;
    const Engine::Handle<Popup> rewards(RewardsPopup::ShowPrize(outcome.reward));
    co_await Popup::UntilClosed(rewards);
}

}  // namespace Game
