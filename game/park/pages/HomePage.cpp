/*
 * Decides whether a page gets a place in the bar and whether its feature is open, and moves it for
 * whoever turns the pages. Its state of content or lock is set once, on creation. Turning is left
 * to the ScrollerController above it, which Open and Leave look up among the parents.
 */
#include "game/park/pages/HomePage.h"

#include "game/park/BusinessScene.h"
#include "game/park/pages/ScrollerController.h"
#include "game/server/GameInitializer.h"
#include "game/state/GlobalManager.h"

namespace Game {

bool HomePage::IsAnnounced() const {
    if ((needsServers || !feature.empty()) && !GameInitializer::Instance().HaveMet()) return false;
    // A level below 0 means that the feature never opens for this player.
    return feature.empty() || GlobalManager::Instance().featureUnlockData.GetFeatureUnlockLevel(feature) >= 0;
}

bool HomePage::IsOpen() const {
    return feature.empty() || GlobalManager::Instance().featureUnlockData.FeatureUnlocked(feature);
}

std::string HomePage::Badge() const {
    const auto* source = Get<TabBadge>();
    return source ? source->Badge() : "";
}

void HomePage::WhenCreated() {
    if (content) content->SetActive(IsOpen());
    if (!locked || IsOpen()) return;
    locked->SetActive(true);
    opensAt->SetTokens(GlobalManager::Instance().featureUnlockData.GetFeatureUnlockLevel(feature));
}

void HomePage::ShowAt(float x) {
    // Only the difference to the last shift is added, so each part keeps its own place:
    // ShowAt(300) and then ShowAt(100) moves them all back by 200.
    const Engine::Vec3 way{x - shift, 0};
    shift = x;
    const auto show = [&](Engine::SceneObject& part) {
        part.SetLocalPosition(part.LocalPosition() + way);
        part.SetActive(true);
    };
    show(Object());
    for (const auto& part : parts) show(*part);
}

void HomePage::Hide() {
    Object().SetActive(false);
    for (const auto& part : parts) part->SetActive(false);
}

void HomePage::SetWaiting(bool isWaiting) { waiting->SetActive(isWaiting && IsOpen()); }

void HomePage::Open() { Object().GetInParents<ScrollerController>()->Lead(Object().Name()); }

void HomePage::Leave() { Object().GetInParents<ScrollerController>()->ShowHome(); }

void HomePage::OpenDialog(const std::string& name) { BaseScene::CurrentScene->OpenDialog(name); }

void HomePage::Play() {
    // In any other scene the button does nothing.
    if (auto* home = dynamic_cast<Rivoze::Source::BusinessScene*>(BaseScene::CurrentScene.Get()))
        home->OnLevelButtonClicked();
}

}  // namespace Game
