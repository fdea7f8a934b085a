#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Name.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Rivoze::Source::Match3 {

// One of several things to choose: a button that shows whether it is chosen.
class Choice : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<Engine::Optional(&Choice::picture), &Choice::label, &Choice::mark,
                               &Choice::chosenColor>();
    }

    void Show(Engine::Name newPicture, const std::string& text);
    void Mark(bool isChosen);

private:
    // Either may be missing.
    Engine::Handle<Engine::Image> picture;
    Engine::Handle<Engine::Label> label;
    Engine::Handle<Engine::SceneObject> mark;
    // Of the letters, where the mark asks for another one.
    std::optional<Engine::Color> chosenColor, color;
};

// A row or a grid of them, made as they are offered.
class Choices : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&Choices::choice>(); }

    struct Offer {
        std::string name;  // of its object, for whoever presses by names
        Engine::Name picture;
        std::string label;
        friend bool operator==(const Offer&, const Offer&) = default;
    };
    void Show(std::vector<Offer> newOffers);
    void Mark(const std::function<bool(int at)>& isChosen);
    void Mark(int at) {
        Mark([at](int other) { return at == other; });
    }

    Engine::Event<int> pressed;

private:
    Engine::Template<Choice> choice;
    std::vector<Offer> offers;
    std::vector<Engine::Handle<Choice>> shown;
};

}  // namespace Rivoze::Source::Match3
