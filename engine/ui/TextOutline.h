#pragma once

#include "engine/ui/Label.h"

namespace Engine {

// A text whose colour is that of its edge. It may have copies before and behind it.
// Promised to other programs.
class TextOutline : public Label {
public:
    static auto Fields() {
        return Label::Fields() + Members<&TextOutline::foregroundAsset, &TextOutline::underlayAsset>();
    }

    void SetText(const std::string& newText) override;

    Color GetColor() const override { return Style().edge.value_or(Label::GetColor()); }
    void SetColor(Color color) override;
    Color ForegroundColor() const { return m_fgTextColor; }
    void SetForegroundColor(Color color);

    void SetFontSize(int newFontSize);
    // Puts the copy behind a little lower, as a shadow.
    void UpdateUnderlayPosition();

private:
    Handle<Label> foregroundAsset, underlayAsset;
    Color m_fgTextColor{0.29f, 0.47f, 1, 1};
};

}  // namespace Engine
