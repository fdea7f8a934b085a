#pragma once

#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/editor/Stepper.h"

namespace Rivoze::Source::Match3 {

// A thing, how much there is of it, and a way to take it out of its list.
class ListRow : public Engine::Component {
public:
    static auto Fields() {
        using Self = ListRow;
        return Engine::Members<&Self::picture, &Self::label, &Self::amount, &Self::remove>();
    }

    void Show(Engine::Name newPicture, const std::string& text, int newAmount);

    void WhenCreated() override;

    Engine::Handle<Stepper> amount;
    Engine::Handle<Engine::Button> remove;

private:
    Engine::Handle<Engine::Image> picture;
    Engine::Handle<Engine::Label> label;
};

// Each button can be named by a script.
inline void ListRow::WhenCreated() { remove->Object().SetName("Remove" + Object().Name()); }

inline void ListRow::Show(Engine::Name newPicture, const std::string& text, int newAmount) {
    picture->SetSprite(newPicture);
    label->SetText(text);
    amount->Show(newAmount);
}

}  // namespace Rivoze::Source::Match3
