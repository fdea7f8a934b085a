/*
 * Passes the player's answers to the consent device and brings the device's reports to listeners
 * on the main thread. The device holds the status; the events here just spread the news.
 */
#include "platform/consent/PlayerConsent.h"

namespace Vuderaz::Platform {
namespace {

// At once where the main thread itself reports, so that an answer is known when its button's click returns.
void OnMainThread(const Engine::MainThread& main, std::function<void()> action) {
    main.IsHere() ? action() : main.Post(std::move(action));
}

}  // namespace

PlayerConsent::PlayerConsent(std::unique_ptr<ConsentDevice> wanted, PlatformLogger logger)
    : device(std::move(wanted)),
      logger(std::move(logger)) {
    // The thread that constructs this object is taken as the main one, so it has to be built
    // there.
    const Engine::MainThread main = Engine::ThisThread();
    // Held weakly, so a report that arrives after this object is gone finds no events and ends
    // quietly.
    const std::weak_ptr<Events> listening = events;
    device->Tell(
        [=](DataCollectionConsentStatus status) {
            OnMainThread(main, [=] {
                if (const auto all = listening.lock()) all->statusUpdated(status);
            });
        },
        [=] {
            OnMainThread(main, [=] {
                if (const auto all = listening.lock()) all->requestRequired();
            });
        });
}

void PlayerConsent::ConsentToDataCollection() {
    device->GrantConsent();
    // The device is asked again because it may not have taken the answer, as when consent is
    // disabled.
    if (ConsentStatus() != DataCollectionConsentStatus::Granted) return;
    logger.LogInfo("[PlayerConsent] User granted consent to data collection.");
}

void PlayerConsent::ForbidDataCollection() {
    device->RevokeConsent();
    if (ConsentStatus() != DataCollectionConsentStatus::Denied) return;
    logger.LogInfo("[PlayerConsent] User forbid data collection.");
}

Engine::Subscription PlayerConsent::WhenConsentStatusUpdated(Handler handler) {
    const Engine::Subscription subscription = events->statusUpdated.Subscribe(handler);
    const DataCollectionConsentStatus known = ConsentStatus();
    // The handler runs before the subscription is returned, so it can't use it yet in this first
    // call. An Unknown status isn't told.
    if (known != DataCollectionConsentStatus::Unknown) handler(known);
    return subscription;
}

}  // namespace Vuderaz::Platform
