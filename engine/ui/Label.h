#pragma once

#include <optional>
#include <string>

#include "engine/text/HasTextLayout.h"
#include "engine/text/TextStyles.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// A text set within its object's rectangle, with marks as TextLayout knows them.
class Label : public Graphic, public HasContentSize, public HasTextLayout {
public:
    static auto Fields() { return Graphic::Fields() + Members<&Label::text, &Label::style>(); }

    const std::string& Text() const { return text; }
    void SetText(const std::string& newText) override;

    const TextStyle& Style() const { return style; }
    void SetStyle(const TextStyle& newStyle);
    void SetFontSize(float size);

    // Of the letters. Its opacity holds for their edge as well.
    Color GetColor() const override { return style.color; }
    void SetColor(Color color) override;

    // Draws the letters' edge in another colour for a while; none leaves their own.
    void WearEdge(std::optional<Color> color);

    TextLayout& Layout() const override;

    float ContentWidth() const override;
    float ContentHeight(float width) const override;
    void Draw(const Brush& brush) const override;

private:
    TextStyle ShownStyle() const;
    void TextChanged();

    std::string text;
    LabelStyle style;
    std::optional<Color> wornEdge;
    mutable std::optional<TextLayout> layout;
    mutable Rect laidIn;
    mutable bool laidRightToLeft = false;
};

}  // namespace Engine
