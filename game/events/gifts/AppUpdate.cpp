#include "game/events/gifts/AppUpdate.h"

#include "game/events/WaitingPrizes.h"
#include "game/server/GameInitializer.h"
#include "game/server/Prizes.h"
#include "game/state/GlobalManager.h"
#include "platform/core/device/BuildInfo.h"
#include "protocol/startup.pb.h"

namespace Game {

namespace {

constexpr int firstLevel = 6;

protos::PlayerAwards PrizeOf(const google::protobuf::RepeatedPtrField<protos::PlayerAward>& awards) {
    protos::PlayerAwards prize;
    *prize.mutable_awards() = awards;
    return prize;
}

}  // namespace

void AppUpdate::Listen() {
    GameInitializer::Instance().started.Subscribe(
        [](const protos::StartupResponse& told) { Instance().Take(told); });
}

void AppUpdate::Take(const protos::StartupResponse& told) {
    const auto& update = told.app_update_incentive();
    promised.clear();
    if (update.enabled()) promised = ContentsOf(PrizeOf(update.awards_if_update()));
    if (update.awards_received().empty()) return;
    // It comes with each start until the server knows that it was heard.
    const std::string version = Vuderaz::Platform::BuildInfo::Load().appVersion;
    WaitingPrizes::Instance().AddOnce("app-update-" + version, PrizeOf(update.awards_received()));
}

bool AppUpdate::IsOffered() const {
    return !promised.empty() && GlobalManager::Instance().playerData.matchLevel.Get() >= firstLevel;
}

void AppUpdatePopup::WhenCreated() {
    GiftPopup::WhenCreated();
    ShowPrizes(AppUpdate::Instance().Promised());
    onClose.AddListener([this] {
        AnalyticsHandler::Instance().SendPlayerEvent("UpdateIncentiveDialogue",
                                                     {{"accepted", isAccepted ? "TRUE" : "FALSE"}});
    });
}

void AppUpdatePopup::Accept() {
    isAccepted = true;
    Close();
}

void UpdateAward::Report(const std::vector<Gain>& gift) const {
    AnalyticsHandler::Parameters parameters;
    for (const char* usual : {"coins", "tickets", "preLevelBombs", "preLevelColorBombs", "preLevelRockets",
                              "darts", "mallets", "waterGuns", "tornadoes"})
        parameters.Set(usual, "0");
    AddGift(gift, parameters);
    AnalyticsHandler::Instance().SendPlayerEvent("CollectUpdateIncentive", parameters);
    AnalyticsHandler::Instance().SendPlayerEvent("UpdateApp", {});
    AnalyticsHandler::Instance().SendInventoryAnalytic("UpdateIncentive");
}

}  // namespace Game
