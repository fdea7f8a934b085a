#pragma once

#include "engine/ui/Label.h"

namespace Rivoze::Source::Match3 {

// Lets the moves banner's animation warn with the colour of its text.
class LowMovesAnimHelper : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&LowMovesAnimHelper::defaultFontMaterial,
                               &LowMovesAnimHelper::lowMovesFontMaterial,
                               &LowMovesAnimHelper::textWithColor>();
    }
    static auto Operations() {
        return Engine::Members<&LowMovesAnimHelper::SetDefaultTextColor,
                               &LowMovesAnimHelper::SetLowMovesTextColor>();
    }

    Engine::LabelStyle defaultFontMaterial, lowMovesFontMaterial;
    Engine::Handle<Engine::Label> textWithColor;

    void SetDefaultTextColor() { Wear(defaultFontMaterial); }
    void SetLowMovesTextColor() { Wear(lowMovesFontMaterial); }

private:
    void Wear(const Engine::LabelStyle& style) {
        if (textWithColor) textWithColor->SetStyle(style);
    }
};

}  // namespace Rivoze::Source::Match3
