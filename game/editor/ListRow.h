#pragma once

#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/editor/Stepper.h"

namespace Rivoze::Source::Match3 {

// A thing, how much there is of it, and a way to take it out of its list. What is rarely changed lies below
// and is seen when the row is touched.
class ListRow : public Engine::Component {
public:
    static auto Fields() {
        using Self = ListRow;
        return Engine::Members<&Self::picture, &Self::label, &Self::amount, &Self::remove, &Self::open,
                               &Self::details>();
    }

    void Show(Engine::Name newPicture, const std::string& text, int newAmount);
    void Hide();

    Engine::Handle<Stepper> amount;
    Engine::Handle<Engine::Button> remove;
    std::vector<Engine::Handle<Stepper>> details;

    void WhenCreated() override;

private:
    void ShowDetails(bool areShown);

    Engine::Handle<Engine::Image> picture;
    Engine::Handle<Engine::Label> label;
    Engine::Handle<Engine::Button> open;
    bool isOpen = false;
};

}  // namespace Rivoze::Source::Match3
