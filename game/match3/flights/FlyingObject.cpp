/*
 * Keeps the drawing parts of a flying picture together, so that callers can show, sort and colour
 * it without knowing how it is built. WhenCreated looks up the renderers, sorting group and
 * animator once, and the other methods rely on that, passing over parts that are absent.
 */
#include "game/match3/flights/FlyingObject.h"

#include "engine/animation/Animator.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteRenderer.h"
#include "game/match3/flights/ArcMotion.h"

namespace Rivoze::Source::Match3 {

void FlyingObject::WhenCreated() {
    renderers = Object().GetAllInChildren<Engine::SpriteRenderer>(true);
    sortingGroup = Get<Engine::SortingGroup>();
    animator = Object().GetInChildren<Engine::Animator>(true);
}

void FlyingObject::ToggleGraphic(bool shown) {
    for (Engine::SpriteRenderer* renderer : renderers) renderer->SetEnabled(shown);
    if (graphicRoot) graphicRoot->SetActive(shown);
    if (!animator) return;
    animator->SetEnabled(shown);
    // Showing it starts the animation anew, so a reused object does not go on from its last pose.
    if (shown) animator->PlayAnimation(animationName, loopAnim);
}

void FlyingObject::SetSortingOrder(int order) {
    // With a group, one order covers the whole picture; otherwise each renderer gets the same
    // number.
    if (sortingGroup) {
        sortingGroup->order = order;
    } else {
        for (Engine::SpriteRenderer* renderer : renderers) renderer->order = order;
    }
}

void FlyingObject::SetSkeletonSkin(Engine::Name skin) {
    // The look belongs to the first renderer found; the others keep theirs.
    if (!renderers.empty()) renderers.front()->SetSprite(skin);
}

void FlyingObject::SetColor(Engine::Color color) {
    for (Engine::SpriteRenderer* renderer : renderers) renderer->SetColor(color);
    for (auto* trail : Object().GetAllInChildren<Engine::ParticleSystem>(true)) trail->SetColor(color);
}

ArcMotion* FlyingObject::Arc() const { return Object().GetInChildren<ArcMotion>(true); }

}  // namespace Rivoze::Source::Match3
