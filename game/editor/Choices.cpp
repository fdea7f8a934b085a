/*
 * Makes a button for each thing offered and reports a press by its index. A press marks nothing by
 * itself: whoever listens decides what is chosen and calls Mark, also after new buttons were made.
 */
#include "game/editor/Choices.h"

#include "engine/ui/Button.h"

namespace Rivoze::Source::Match3 {

void Choice::Show(Engine::Name newPicture, const std::string& text) {
    if (picture) {
        picture->Object().SetActive(!newPicture.Empty());
        picture->SetSprite(newPicture);
    }
    if (label) label->SetText(text);
}

void Choice::Mark(bool isChosen) {
    mark->SetActive(isChosen);
    if (!label || !chosenColor) return;
    // Kept before the first change, as the label's own colour couldn't be read back later.
    if (!color) color = label->GetColor();
    label->SetColor(isChosen ? *chosenColor : *color);
}

void Choices::Show(std::vector<Offer> newOffers) {
    // The same offers keep their buttons, so showing them at every refresh costs little.
    if (offers == newOffers) return;
    offers = std::move(newOffers);
    for (const auto& old : shown) old->Object().Destroy();
    // Hidden too, so that they don't stand beside the new ones.
    for (const auto& old : shown) old->Object().SetActive(false);
    shown.clear();
    for (const Offer& offer : offers) {
        const int at = static_cast<int>(shown.size());
        Choice& made = choice.Make(&Object());
        made.Object().SetName(offer.name);
        made.Show(offer.picture, offer.label);
        made.Get<Engine::Button>()->onClick.AddListener(Engine::Handle<Choices>(this),
                                                        [this, at] { pressed(at); });
        shown.emplace_back(made);
    }
}

void Choices::Mark(const std::function<bool(int)>& isChosen) {
    for (std::size_t i = 0; i < shown.size(); ++i) shown[i]->Mark(isChosen(static_cast<int>(i)));
}

}  // namespace Rivoze::Source::Match3
