/*
 * Measures text with a fixed table of letter widths and notes down drawing calls instead of
 * carrying them out. The adapter creates MeasuredFont objects, and the recorder casts the fonts it
 * is given back to that type, so the two belong together. Each drawing call is reduced to a kind,
 * an area and a color and ends in Add, which keeps the texts of all marks in one string.
 */
#include "tests/support/PageRecorder.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Tests {
namespace {

using namespace Html;

// clang-format off
// From the blank to the tilde, in 2048ths of the font's size.
constexpr std::array<std::array<int, 95>, 2> letterWidths{{
    {651, 821, 942, 1716, 1303, 1946, 1597, 563, 799, 799, 1024, 1716, 651, 739, 651, 690, 1303, 1303, 1303,
     1303, 1303, 1303, 1303, 1303, 1303, 1303, 690, 690, 1716, 1716, 1716, 1087, 2048, 1401, 1405, 1430, 1577, 1294,
     1178, 1587, 1540, 604, 604, 1343, 1141, 1767, 1532, 1612, 1235, 1612, 1423, 1300, 1251, 1499, 1401, 2025, 1403,
     1251, 1403, 799, 690, 799, 1716, 1024, 1024, 1255, 1300, 1126, 1300, 1260, 721, 1300, 1298, 569, 569, 1186,
     569, 1995, 1298, 1253, 1300, 1300, 842, 1067, 803, 1298, 1212, 1675, 1212, 1212, 1075, 1303, 690, 1303, 1716},
    {713, 934, 1067, 1716, 1425, 2052, 1786, 627, 936, 936, 1071, 1716, 778, 850, 778, 748, 1425, 1425, 1425,
     1425, 1425, 1425, 1425, 1425, 1425, 1425, 819, 819, 1716, 1716, 1716, 1188, 2048, 1585, 1561, 1503, 1700, 1399,
     1399, 1681, 1714, 762, 762, 1587, 1305, 2038, 1714, 1741, 1501, 1741, 1577, 1475, 1397, 1663, 1585, 2259, 1579,
     1483, 1485, 936, 748, 936, 1716, 1024, 1024, 1382, 1466, 1214, 1466, 1389, 891, 1466, 1458, 702, 702, 1362,
     702, 2134, 1458, 1407, 1466, 1466, 1010, 1219, 979, 1458, 1335, 1892, 1321, 1335, 1192, 1458, 748, 1458, 1716}}};
// clang-format on
constexpr double unitsPerEm = 2048, ascent = 1901, descent = 483, pixelsPerPoint = 4.0 / 3;

// Turns a size in points into pixels. At 12 points the letters are 16 pixels high, so scale is 16
// / 2048 and a regular n is 1298 / 128 = 10.14 wide. The ascent is 14.85, rounded to 15, the
// descent 3.77, rounded to 4, and the height their sum, 19.
class MeasuredFont : public RFont {
public:
    MeasuredFont(double size, RFontStyle style)
        : size(size),
          scale(size * pixelsPerPoint / unitsPerEm),
          widths(letterWidths[Has(style, RFontStyle::Bold)]) {}

    double Size() const override { return size; }
    double Ascent() const override { return std::round(ascent * scale); }
    double Height() const override { return Ascent() + std::round(descent * scale); }
    double UnderlineOffset() const override { return Ascent() + 1; }
    double LeftPadding() const override { return 0; }
    double GetWhitespaceWidth(RGraphics&) const override { return widths[0] * scale; }

    // Works on single bytes of UTF-8. The first byte of a longer letter counts as an n and the
    // bytes after it as nothing, so the two bytes of an é are one n wide together. The cast
    // matters because char may be signed, and such bytes would then be negative.
    double WidthOf(char byte) const {
        const auto letter = static_cast<unsigned char>(byte);
        if (letter >= 0x80 && letter < 0xC0) return 0;  // goes on with a letter
        const bool isKnown = letter >= ' ' && letter <= '~';
        return widths[(isKnown ? letter : 'n') - ' '] * scale;
    }

private:
    double size, scale;
    // Refers to the table, which lives as long as the program, so no font carries a copy.
    const std::array<int, 95>& widths;
};

struct SizedImage : RImage {
    SizedImage(double width, double height) : width(width), height(height) {}
    double Width() const override { return width; }
    double Height() const override { return height; }

    double width, height;
};

// A brush that holds something other than a plain color is recorded with the default color.
RColor ColorOf(const RBrush& brush) {
    const RColor* color = std::get_if<RColor>(&brush);
    return color != nullptr ? *color : RColor();
}

// Needs at least one point. It starts from the first one and not from an empty area, which would
// pull in the origin: (5, 5) and (9, 7) give an area at 5, 5 that is 4 wide and 2 high.
RRect Around(std::span<const RPoint> points) {
    RRect area{points.front().x, points.front().y};
    for (const RPoint point : points) area = RRect::Union(area, {point.x, point.y});
    return area;
}

}  // namespace

MeasuringAdapter::MeasuringAdapter() { Fonts().AddFontFamily("DejaVu Sans"); }

// The family is ignored, so whatever a page asks for is measured alike; only size and bold make a
// difference.
RFontPtr MeasuringAdapter::CreateFont(std::string_view, double size, RFontStyle style) {
    return std::make_shared<MeasuredFont>(size, style);
}

// As a PNG tells it.
RAdapter::ImageReader MeasuringAdapter::GetImageReader() const {
    return [](std::span<const std::uint8_t> bytes) -> RImagePtr {
        if (bytes.size() < 24 || bytes[1] != 'P') return nullptr;
        // Width and height are four bytes each, highest first, at 16 and 20, which is why 24 bytes
        // must be there. Only the lower two are read, enough for sizes up to 65535: 0, 0, 1, 44
        // gives 256 + 44 = 300.
        const auto number = [&](std::size_t at) { return bytes[at + 2] * 256.0 + bytes[at + 3]; };
        return std::make_shared<SizedImage>(number(16), number(20));
    };
}

RSize PageRecorder::MeasureString(std::string_view text, const RFont& font) {
    // The cast isn't checked, so the font must come from MeasuringAdapter.
    const auto& measured = static_cast<const MeasuredFont&>(font);
    double width = 0;
    for (const char byte : text) width += measured.WidthOf(byte);
    return {width, font.Height()};
}

TextFit PageRecorder::MeasureString(std::string_view text, const RFont& font, double maxWidth) {
    const auto& measured = static_cast<const MeasuredFont&>(font);
    TextFit fit;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const double width = measured.WidthOf(text[i]);
        // Bytes without a width never end the loop, so a letter of several bytes is taken whole or
        // not at all. For "nnn" at 12 points and a maxWidth of 25, two letters take 20.28 and the
        // third would make it 30.42, so the fit is 2 bytes.
        if (width > 0 && fit.width + width > maxWidth) break;
        fit = {i + 1, fit.width + width};
    }
    return fit;
}

// Marks keep offsets and not views, since the string may move as it grows. If "ab" is followed by
// "cde", the second mark goes from 2 to 5.
void PageRecorder::Add(Kind kind, const RRect& area, RColor color, std::string_view text) {
    const auto begin = static_cast<std::uint32_t>(texts.size());
    texts += text;
    marks.push_back({kind, area, color, begin, static_cast<std::uint32_t>(texts.size())});
}

void PageRecorder::DrawString(std::string_view text, const RFont&, RColor color, RPoint point, RSize size,
                              bool) {
    Add(Kind::Text, RRect::From(point, size), color, text);
}
void PageRecorder::DrawLine(const RPen& pen, RPoint from, RPoint to) {
    Add(Kind::Line, RRect::FromLTRB(from.x, from.y, to.x, to.y), pen.color);
}
void PageRecorder::DrawRectangle(const RPen& pen, const RRect& area) { Add(Kind::Frame, area, pen.color); }
void PageRecorder::DrawRectangle(const RBrush& brush, const RRect& area) {
    Add(Kind::Fill, area, ColorOf(brush));
}
void PageRecorder::DrawImage(const RImagePtr&, const RRect& area, const RRect&) {
    Add(Kind::Image, area, {});
}
void PageRecorder::DrawPath(const RPen& pen, const RGraphicsPath& path, bool) {
    // Only the box around the flattened path is kept; the width of the pen isn't added.
    Add(Kind::Shape, Around(path.Flatten()), pen.color);
}
void PageRecorder::DrawPath(const RBrush& brush, const RGraphicsPath& path, bool) {
    Add(Kind::Shape, Around(path.Flatten()), ColorOf(brush));
}
void PageRecorder::DrawPolygon(const RBrush& brush, std::span<const RPoint> points) {
    Add(Kind::Shape, Around(points), ColorOf(brush));
}

}  // namespace Tests
