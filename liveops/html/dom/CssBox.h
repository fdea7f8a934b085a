#pragma once

#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "liveops/html/dom/CssRect.h"
#include "liveops/html/layout/BoxLayoutState.h"
#include "liveops/html/style/CssBoxProperties.h"
#include "liveops/html/text/HtmlTag.h"
#include "liveops/html/text/SubString.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

struct Painting;

// A box of a page: an element, or without a tag a run of text or what the page needs between elements. Boxes
// own those within them; the outermost has neither parent nor tag.
class CssBox : public CssBoxProperties {
public:
    using Children = std::vector<std::unique_ptr<CssBox>>;

    // Without a parent: the outermost box of a page, or one that lies beside the tree. Without a page it
    // begins one of its own.
    explicit CssBox(std::shared_ptr<PageContext> page = nullptr, std::optional<HtmlTag> tag = {});
    CssBox(const CssBox&) = delete;
    CssBox& operator=(const CssBox&) = delete;

    // An element, of the kind that its name asks for, as the last within its parent. It inherits nothing yet.
    static CssBox& CreateBox(HtmlTag tag, CssBox& parent);
    // A box without a tag, as the last within its parent, whose style it has.
    static CssBox& CreateBox(CssBox& parent);
    // The outermost box of a page.
    static std::unique_ptr<CssBox> CreateBlock(std::shared_ptr<PageContext> page = nullptr);

    CssBox* ParentBox() const { return parent; }
    const Children& Boxes() const { return boxes; }
    const HtmlTag* Tag() const { return tag ? &*tag : nullptr; }

    // Removes those of which `unwanted(box)` says so.
    template <class Unwanted>
    void RemoveBoxes(Unwanted&& unwanted) {
        std::erase_if(boxes, [&](const std::unique_ptr<CssBox>& box) { return unwanted(*box); });
    }

    // A program may change a page; it looks so after the next layout. These throw std::invalid_argument for
    // what would be no tree, and leave everything as it was.

    // Moves the box behind all others within another one.
    void SetParentBox(CssBox& newParent);
    // Moves it in front of one of those beside it.
    void SetBeforeBox(const CssBox& before);
    // All within another box moves behind all within this one.
    void SetAllBoxes(CssBox& fromBox);

    // What the box says, as the page writes it; none for elements.
    const std::optional<SubString>& Text() const { return text; }
    void SetText(SubString newText);
    // Cuts the text into words, as the box's white-space asks for. Pointers to them hold until the next time.
    void ParseToWords();
    std::vector<CssRect>& Words() { return words; }
    const std::vector<CssRect>& Words() const { return words; }
    // Throws std::out_of_range when there is none.
    CssRect& FirstWord() { return words.at(0); }

    // Empty where the element doesn't write it, or there is none.
    std::string_view GetAttribute(std::string_view attribute, std::string_view otherwise = {}) const;
    std::string_view Src() const { return GetAttribute("src"); }
    // What a button of an offer does.
    std::string_view DataCTA() const { return GetAttribute("data-cta"); }
    bool Disabled() const { return tag && tag->HasAttribute("disabled"); }
    virtual std::string_view HrefLink() const { return GetAttribute("href"); }
    virtual bool IsClickable() const;
    virtual bool IsVideo() const { return false; }

    bool IsNamed(std::string_view tagName) const { return tag && tag->Name() == tagName; }
    bool IsBrElement() const { return IsNamed("br"); }
    bool IsInline() const;
    // It, or a box around it, has a fixed place on the screen.
    bool IsFixed() const;
    bool IsImage() const { return words.size() == 1 && words[0].IsImage(); }
    bool IsSpaceOrEmpty() const;
    HtmlContainerInt* HtmlContainer() const { return Page()->container; }

    // What differs between kinds of boxes; layout/ and paint/ have what most do.
    virtual void PerformLayoutImp(RGraphics& graphics);
    virtual void MeasureWordsSize(RGraphics& graphics);
    virtual void PaintImp(const Painting& painting);

    BoxLayoutState layout;

protected:
    const CssBoxProperties* GetParent() const override { return parent; }

private:
    CssBox& Add(std::unique_ptr<CssBox> child);
    bool IsWithin(const CssBox& other) const;

    CssBox* parent = nullptr;
    std::optional<HtmlTag> tag;
    std::optional<SubString> text;
    std::vector<CssRect> words;
    Children boxes;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
