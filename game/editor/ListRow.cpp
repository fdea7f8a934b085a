/*
 * Fills, hides and unfolds one row of a list, whose details are folded away whenever it is hidden,
 * so that a row used again starts closed.
 */
#include "game/editor/ListRow.h"

namespace Rivoze::Source::Match3 {

void ListRow::WhenCreated() {
    // Each button can be named by a script.
    remove->Object().SetName("Remove" + Object().Name());
    open->Object().SetName("Open" + Object().Name());
    open->onClick.AddListener(Engine::Handle<ListRow>(this), [this] { ShowDetails(!isOpen); });
}

void ListRow::Show(Engine::Name newPicture, const std::string& text, int newAmount) {
    Object().SetActive(true);
    picture->SetSprite(newPicture);
    label->SetText(text);
    amount->Show(newAmount);
}

void ListRow::Hide() {
    Object().SetActive(false);
    ShowDetails(false);
}

void ListRow::ShowDetails(bool areShown) {
    isOpen = areShown;
    // The parent is switched, not the stepper alone, so whatever else lies under that parent goes
    // with it.
    for (const auto& detail : details) detail->Object().Parent()->SetActive(areShown);
}

}  // namespace Rivoze::Source::Match3
