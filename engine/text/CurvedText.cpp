#include "engine/text/CurvedText.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/text/HasTextLayout.h"
#include "engine/text/TextLayout.h"

namespace Engine {

TextLayout* CurvedText::Text() const {
    const SceneObject& shown = textComponent ? *textComponent : Object();
    const auto* text = shown.Get<HasTextLayout>();
    return text ? &text->Layout() : nullptr;
}

void CurvedText::FindExtents() {
    deNom = 1;
    const TextLayout* text = Text();
    if (!text || text->Glyphs().empty()) return;
    float xMax = xMin = text->Glyphs().front().area.x;
    for (const TextLayout::Glyph& glyph : text->Glyphs()) {
        xMin = std::min(xMin, glyph.area.x);
        xMax = std::max(xMax, glyph.area.Right());
    }
    if (xMax - xMin > 0.0001f) {
        deNom = xMax - xMin;
    } else {
        LogError("Error finding extents");
    }
}

void CurvedText::UpdateText() {
    TextLayout* text = Text();
    if (!text) return;
    const auto time = static_cast<float>(Clock::Current().ScaledSeconds());
    const auto lift = [&](float x) {
        const float t = (x - xMin) / deNom;
        const float arch = baseAmplitude * std::sin(pi * t);
        if (staticUpdate) return arch;
        return arch + waveAmplitude * std::sin(pi * (time * waveFrequency + t * wavePeriod));
    };
    for (TextLayout::Glyph& glyph : text->Glyphs()) {
        const Rect& flat = glyph.area;
        const float left = lift(flat.x), right = lift(flat.Right());
        glyph.corners = {Vec2{flat.x, flat.y + left},
                         {flat.x, flat.Top() + left},
                         {flat.Right(), flat.Top() + right},
                         {flat.Right(), flat.y + right}};
    }
}

}  // namespace Engine
