#include "game/park/lessons/EnterNameFtue.h"

#include "game/park/profile/Profile.h"
#include "game/state/AnalyticsHandler.h"
#include "game/state/GlobalManager.h"

namespace Game {

using Rivoze::Source::AnalyticsHandler;

bool EnterNameFtue::IsDue() const {
    constexpr int levelToAsk = 5;
    return enterNameFtueComplete.Get() == 0 && !Profile::Instance().HasOwnName() &&
           GlobalManager::Instance().playerData.matchLevel.Get() == levelToAsk;
}

Engine::Routine EnterNameFtue::Show() {
    AnalyticsHandler::Instance().SendFTUEAnalytic("StartedProfile");
    co_await genericOnboarding->Tell("barker_ftue_profile_tip");
    genericOnboarding->Close();
    co_await ShowDialog("park/Profile");
    // Who keeps their name to themselves isn't asked again.
    enterNameFtueComplete.Set(1);
    const Profile& profile = Profile::Instance();
    if (profile.HasOwnName()) {
        co_await genericOnboarding->Tell("barker_ftue_profile_reminder", profile.name.Get());
    }
    genericOnboarding->Close();
    AnalyticsHandler::Instance().SendFTUEAnalytic("CompletedProfile");
}

}  // namespace Game
