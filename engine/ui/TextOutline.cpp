/*
 * Passes text, size and colour on to the optional copies before and behind a label, so that they
 * stay in step with it.
 */
#include "engine/ui/TextOutline.h"

namespace Engine {

void TextOutline::SetText(const std::string& newText) {
    if (foregroundAsset) foregroundAsset->SetText(newText);
    if (underlayAsset) {
        underlayAsset->SetText(newText);
        UpdateUnderlayPosition();
    }
    Label::SetText(newText);
}

void TextOutline::UpdateUnderlayPosition() {
    if (!underlayAsset) return;
    // The shadow's distance grows with the letters: a size of 40 puts it 4 lower.
    underlayAsset->GetRect().SetAnchoredPosition({0, -Style().size / 10});
    underlayAsset->SetColor(GetColor());
}

void TextOutline::SetColor(Color color) {
    if (underlayAsset) underlayAsset->SetColor(color);
    // With an edge, the colour goes to that and the letters keep theirs; without one, it goes to
    // the letters, matching what GetColor returns.
    if (!Style().edge) return Label::SetColor(color);
    TextStyle style = Style();
    style.edge = color;
    SetStyle(style);
}

void TextOutline::SetForegroundColor(Color color) {
    m_fgTextColor = color;
    if (underlayAsset) underlayAsset->SetColor(color);
}

void TextOutline::SetFontSize(int newFontSize) {
    const auto size = static_cast<float>(newFontSize);
    Label::SetFontSize(size);
    if (underlayAsset) underlayAsset->SetFontSize(size);
    if (foregroundAsset) foregroundAsset->SetFontSize(size);
}

}  // namespace Engine
