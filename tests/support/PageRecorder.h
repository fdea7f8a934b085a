/*
 * Lets a page be laid out and painted without a screen, and keeps what was painted for a test to
 * look at. MeasuringAdapter hands out the fonts and images, and PageRecorder is the surface that
 * measures with these fonts and collects one Mark for each drawing call. A mark is only complete
 * together with its recorder, which holds the text.
 */
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "liveops/html/adapter/RAdapter.h"
#include "liveops/html/adapter/RGraphics.h"

namespace Tests {

namespace Html = VUV::Liveops::DynamicRenderer::HtmlParser;

// Letters as wide as those of DejaVu Sans, of which nothing is drawn, and pictures of which only the size
// counts. So pages come out alike everywhere. Latin letters are exact, all others are as wide as an n.
class MeasuringAdapter : public Html::RAdapter {
public:
    MeasuringAdapter();

    Html::RFontPtr CreateFont(std::string_view family, double size, Html::RFontStyle style) override;
    ImageReader GetImageReader() const override;
    void SetToClipboard(const Html::RClipboardData& selection) override { clipboard = selection; }
    using RAdapter::SetToClipboard;

    // Empty until something is copied; after that it holds the latest selection.
    std::optional<Html::RClipboardData> clipboard;
};

// Remembers what was drawn, in order, and where.
class PageRecorder : public Html::RGraphics {
public:
    // A rectangle drawn with a pen is a Frame, one drawn with a brush a Fill. Paths and polygons
    // are both a Shape.
    enum class Kind { Text, Fill, Line, Frame, Image, Shape };
    struct Mark {
        Kind kind;
        Html::RRect area;
        Html::RColor color;
        // Offsets into the recorder's texts, the end not included. They are equal for marks
        // without text.
        std::uint32_t textBegin, textEnd;
    };

    explicit PageRecorder(Html::RRect initialClip = {0, 0, 100'000, 100'000}) : RGraphics(initialClip) {}

    Html::RSize MeasureString(std::string_view text, const Html::RFont& font) override;
    Html::TextFit MeasureString(std::string_view text, const Html::RFont& font, double maxWidth) override;
    void DrawString(std::string_view text, const Html::RFont& font, Html::RColor color, Html::RPoint point,
                    Html::RSize size, bool rightToLeft) override;
    void DrawLine(const Html::RPen& pen, Html::RPoint from, Html::RPoint to) override;
    void DrawRectangle(const Html::RPen& pen, const Html::RRect& area) override;
    void DrawRectangle(const Html::RBrush& brush, const Html::RRect& area) override;
    void DrawImage(const Html::RImagePtr& image, const Html::RRect& area, const Html::RRect& part) override;
    void DrawPath(const Html::RPen& pen, const Html::RGraphicsPath& path, bool smooth) override;
    void DrawPath(const Html::RBrush& brush, const Html::RGraphicsPath& path, bool smooth) override;
    void DrawPolygon(const Html::RBrush& brush, std::span<const Html::RPoint> points) override;
    using RGraphics::DrawImage;

    // Both must go together, because the offsets in marks count from the start of texts.
    void Clear() {
        marks.clear();
        texts.clear();
    }

    std::vector<Mark> marks;
    // The view holds only until the next drawing call or Clear, and the mark must come from this
    // recorder.
    std::string_view TextOf(const Mark& mark) const {
        return std::string_view(texts).substr(mark.textBegin, mark.textEnd - mark.textBegin);
    }

protected:
    // Clips aren't applied to marks, which keep the full area they were drawn with.
    void SetClip(const Clip&) override {}

private:
    void Add(Kind kind, const Html::RRect& area, Html::RColor color, std::string_view text = {});

    std::string texts;
};

}  // namespace Tests
