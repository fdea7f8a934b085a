/*
 * Each frame it looks for a changed number of cards, follows the finger and runs a timer. All
 * three lead to FocusOnIndex, which scrolls to a card, frames it and fills its dot. Setup has to
 * make the dots first, as FocusOnIndex takes one for each card.
 */
#include "game/store/ScrollRectCentralizer.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/ui/UIExtensions.h"

namespace Game {

using Engine::SceneObject;

void ScrollRectCentralizer::Setup() {
    knownCards = Cards();
    const auto& shown = dots->Children();
    // Dots are added but not destroyed: when cards go, the spare ones are hidden below, and a
    // single card shows none.
    for (std::size_t i = shown.size(); i < static_cast<std::size_t>(Cards()); ++i) dot.Make(dots.Get());
    for (std::size_t i = 0; i < shown.size(); ++i)
        shown[i]->SetActive(Cards() > 1 && i < static_cast<std::size_t>(Cards()));
    FocusOnIndex(0);
}

void ScrollRectCentralizer::FocusOnIndex(int index) {
    // Any change of focus, by finger or by itself, gives the card its full time again.
    timer = 0;
    if (Cards() == 0) return;
    // A swipe beyond the first or last card stays on that card.
    focusedIndex = std::clamp(index, 0, Cards() - 1);
    SceneObject& card = *scroll->content->Object().Children()[focusedIndex];
    if (shownFrame) shownFrame->Object().Destroy();
    shownFrame = frame.Make(&card);
    // Below what else lies on it.
    shownFrame->Object().SetSiblingIndex(0);
    for (int i = 0; i < Cards(); ++i)
        dots->Children()[i]->Get<Engine::Image>()->SetSprite(i == focusedIndex ? "ui/pip-full"
                                                                               : "ui/pip-empty");
    Engine::UIExtensions::FocusOnItem(*scroll, *Engine::UiRect::Of(card));
}

void ScrollRectCentralizer::EveryFrame() {
    if (Cards() != knownCards) Setup();
    const bool isDragged = scroll->IsDragged();
    if (isDragged && !wasDragged) dragStart = scroll->NormalizedPosition().x;
    if (wasDragged && !isDragged) LetGo();
    wasDragged = isDragged;

    constexpr float secondsForEach = 3;
    timer = isDragged || !autoscroll ? 0 : timer + Engine::Clock::Current().DeltaSeconds();
    // After the last card comes the first: of three cards, index 2 leads to 0. Without cards the
    // divisor is 1 instead of 0.
    if (timer > secondsForEach) FocusOnIndex((focusedIndex + 1) % std::max(Cards(), 1));
}

void ScrollRectCentralizer::LetGo() {
    autoscroll = true;
    // In cards.
    const float way = (scroll->NormalizedPosition().x - dragStart) * static_cast<float>(Cards() - 1);
    constexpr float enough = 0.2f;
    FocusOnIndex(focusedIndex + (way > enough) - (way < -enough));
}

}  // namespace Game
