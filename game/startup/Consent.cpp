#include "game/startup/Consent.h"

#include "engine/core/Journal.h"
#include "game/platform/GamePlatform.h"
#include "game/startup/ServerDialogs.h"
#include "game/state/AnalyticsHandler.h"
#include "platform/consent/PlayerConsent.h"
#include "platform/core/VuderazPlatform.h"

namespace Game {

namespace {

using Vuderaz::Platform::DataCollectionConsentStatus;
using Vuderaz::Platform::PlayerConsent;

PlayerConsent& Consent() { return GamePlatform::Current().Services().Get<PlayerConsent>(); }

void TellConsent() {
    Stored<std::string> isTold("GDPRConsentEventSent");
    if (isTold.Get() == "true") return;
    isTold.Set("true");
    const bool isGranted = Consent().ConsentStatus() == DataCollectionConsentStatus::Granted;
    AnalyticsHandler::Instance().SendEvent("GDPRConsentResolved",
                                           {{"consent", isGranted ? "granted" : "not_applicable"}});
    AnalyticsHandler::Instance().SendFTUEAnalytic("GDPRConsentResolved");
}

}  // namespace

Engine::Task<> AskForConsent() {
    if (Consent().IsConsentRequestRequired()) {
        const Engine::Completion<> accepted;
        ServerDialogs::Show().Open("title/Consent").onClose.AddListener([accepted] { accepted.TrySet(); });
        Engine::Breadcrumb("Privacy and Terms popup shown");
        co_await accepted.Task();
        Consent().ConsentToDataCollection();
    }
    TellConsent();
}

}  // namespace Game
