/*
 * Acts out the life of a social network's kit: Init marks it as started, the next application
 * update finishes it, and whoever waited is then called back. Sign-ins and purchases are only
 * written to the log. Dispose ends the subscription to updates, which holds a pointer to this
 * object and so must not outlive it.
 */
#include "platform/accounts/providers/Facebook.h"

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/core/Uuid.h"
#include "engine/storage/PreferenceStore.h"
#include "platform/core/device/TrackingTransparency.h"
#include "platform/core/events/PlatformApplicationEvents.h"

namespace Vuderaz::Platform {

const std::vector<std::string> Facebook::readPermissions{"public_profile", "email", "user_friends"};

Facebook::Facebook(PlatformApplicationEvents& events, TrackingTransparency& tracking, PlatformLogger logger)
    : events(events),
      tracking(tracking),
      logger(std::move(logger)),
      // Like the real one, it isn't ready at once.
      frames(events.OnApplicationUpdate.Subscribe([this] {
          // Runs with each update but acts once, because Finish moves the state on.
          if (state == State::InitCalled) Finish();
      })) {}

void Facebook::Dispose() { events.OnApplicationUpdate.Unsubscribe(frames); }

void Facebook::Init(std::function<void()> onInitComplete, std::function<void(bool isShown)> onHide) {
    // These handlers stay for good, while those for the start are dropped once they have been
    // called.
    if (onHide) gameHidden.Subscribe(std::move(onHide));
    if (IsReady()) {
        if (onInitComplete) onInitComplete();
        return;
    }
    if (onInitComplete) initCompleted.Subscribe(std::move(onInitComplete));
    // A second caller during the start only joins the waiting ones.
    if (state == State::InitCalled) return;
    state = State::InitCalled;
    logger.LogDebug("[Facebook] Started");
}

void Facebook::Finish() {
    // The state changes before the callbacks run, so an Init from inside one of them is answered
    // at once and doesn't land in the list that is cleared below.
    state = State::InitFinished;
    logger.LogDebug("[Facebook] Ready, and told that the game has begun");
    // The logger is copied, so the callback doesn't depend on this object when the status comes
    // later.
    tracking.WhenStatusResolved([logger = logger](TrackingTransparencyStatus status) {
        const bool isGranted = status == TrackingTransparencyStatus::Granted;
        logger.LogDebug("[Facebook] Advertisers may {0} the player", isGranted ? "track" : "not track");
    });
    initCompleted();
    initCompleted.Clear();
}

std::string Facebook::AnonymousId() {
    constexpr const char* key = "Device.NetworkAnonymousId";
    Engine::PreferenceStore& store = Engine::PreferenceStore::Current();
    // Made once and then kept, so later calls return the same id.
    if (store.Get(key, "").empty()) store.Set(key, Engine::NewUuid());
    return store.Get(key, "");
}

void Facebook::LogIn(const std::vector<std::string>& permissions) const {
    std::string all;
    for (const std::string& permission : permissions) all += (all.empty() ? "" : ", ") + permission;
    logger.LogDebug("[Facebook] Asked to sign the player in, and for {0}", all);
}

void Facebook::LogPurchase(float price, const std::string& currency) {
    // Where developers find it in the finished game, too.
    Engine::Breadcrumb(Engine::Format("[Facebook] Told of a purchase for {0} {1}", price, currency));
}

void Facebook::ShowGame(bool isShown) const {
    logger.LogDebug(isShown ? "[Facebook] The game is shown again" : "[Facebook] The game is hidden");
    gameHidden(isShown);
}

}  // namespace Vuderaz::Platform
