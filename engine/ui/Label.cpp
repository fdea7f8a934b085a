/*
 * Holds a text with its style and lays out the letters only when they are needed. A change of
 * text, style or size drops the kept layout and reports the new content; Layout builds it again at
 * the next call, also when the rectangle or the reading direction has changed. Opacity stays out
 * of the layout and is applied in Draw.
 */
#include "engine/ui/Label.h"

#include <cmath>

namespace Engine {

void Label::SetText(const std::string& newText) {
    if (text == newText) return;
    text = newText;
    TextChanged();
}

void Label::SetStyle(const TextStyle& newStyle) {
    // Assigns only the TextStyle part and leaves whatever else LabelStyle holds.
    static_cast<TextStyle&>(style) = newStyle;
    TextChanged();
}

void Label::SetFontSize(float size) {
    style.size = size;
    TextChanged();
}

void Label::TextChanged() {
    layout.reset();
    ContentChanged();
}

void Label::SetColor(Color color) {
    // A fade alone moves no letter.
    if (color.WithAlpha(1) != style.color.WithAlpha(1)) layout.reset();
    style.color = color;
}

void Label::WearEdge(std::optional<Color> color) {
    if (color == wornEdge) return;
    wornEdge = color;
    // Another edge colour changes no measure, so ContentChanged isn't called.
    layout.reset();
}

TextStyle Label::ShownStyle() const {
    TextStyle shown = style;
    if (wornEdge && shown.edge) shown.edge = wornEdge;
    // Draw multiplies the opacity in; left here, it would count twice, and 0.5 would show as 0.25.
    shown.color.a = 1;
    shown.rightToLeft = TextStyles::Current().isRightToLeft;
    if (shown.rightToLeft && shown.align != TextAlign::Center)
        shown.align = shown.align == TextAlign::Left ? TextAlign::Right : TextAlign::Left;
    return shown;
}

TextLayout& Label::Layout() const {
    const Rect area = GetRect().LocalRect();
    const bool isRightToLeft = TextStyles::Current().isRightToLeft;
    if (!layout || laidIn != area || laidRightToLeft != isRightToLeft) {
        layout.emplace(text, ShownStyle(), area);
        laidIn = area;
        laidRightToLeft = isRightToLeft;
    }
    return *layout;
}

// Whole units, so that a box of just this width doesn't break the line for want of a hair.
float Label::ContentWidth() const { return std::ceil(TextLayout::Measure(text, ShownStyle()).x); }

float Label::ContentHeight(float width) const {
    constexpr float endless = 1e5f;
    // Breaks the text at the given width in a box too high to matter, then takes the height it
    // came to.
    return std::ceil(TextLayout(text, ShownStyle(), {0, 0, width, endless}).Size().y);
}

void Label::Draw(const Brush& brush) const {
    if (text.empty()) return;
    Layout().Draw(brush.list, Object().WorldPlacement(), {1, 1, 1, style.color.a * brush.opacity});
}

}  // namespace Engine
