#include "liveops/html/dom/CssRect.h"

#include "liveops/html/dom/CssBox.h"
#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

bool CssRect::IsSpaces() const { return !IsImage() && IsWhiteSpace(text); }

// A picture has a gap of its own; a word only where white space follows.
double CssRect::ActualWordSpacing() const {
    return hasSpaceAfter || IsImage() ? owner->ActualWordSpacing() : 0;
}

double CssRect::LeftGlyphPadding() const { return owner->ActualFont().LeftPadding(); }

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
