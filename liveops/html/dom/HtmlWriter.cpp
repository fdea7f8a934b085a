#include "liveops/html/dom/HtmlWriter.h"

#include <algorithm>
#include <optional>
#include <unordered_set>
#include <vector>

#include "liveops/html/css/CssData.h"
#include "liveops/html/css/CssParser.h"
#include "liveops/html/css/CssPropertyFacts.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/dom/SelectedText.h"
#include "liveops/html/text/Entities.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// The elements that hold selected words, and those that lie between two of them.
class SelectedBoxes {
public:
    explicit SelectedBoxes(const CssBox& root) : fragment(&root) {
        Collect(root);
        FindFragment(root);
    }

    bool Contains(const CssBox& box) const { return selected.contains(&box); }
    // The innermost element that holds all of them, and more than plain text.
    const CssBox& Fragment() const { return *fragment; }

private:
    bool Collect(const CssBox& box) {
        bool holdsSelected = false;
        for (const CssRect& word : box.Words()) holdsSelected = holdsSelected || word.selection != nullptr;
        if (holdsSelected) selected.insert(passed.begin(), passed.end());
        if (holdsSelected) passed.clear();
        for (const auto& child : box.Boxes()) {
            if (Collect(*child)) holdsSelected = true;
        }
        if (holdsSelected) selected.insert(&box);
        // What follows the first selected word may turn out to lie before the last.
        if (!holdsSelected && !selected.empty()) passed.push_back(&box);
        return holdsSelected;
    }

    void FindFragment(const CssBox& root) {
        const CssBox* innermost = &root;
        for (const CssBox* box = &root; box != nullptr;) {
            const CssBox* next = nullptr;
            int count = 0;
            for (const auto& child : box->Boxes()) {
                if (!Contains(*child)) continue;
                next = child.get();
                ++count;
            }
            box = count == 1 ? next : nullptr;
            if (box != nullptr && box->Tag() != nullptr) innermost = box;
        }
        fragment = innermost;
        const bool holdsElements = std::ranges::any_of(
            innermost->Boxes(), [](const auto& child) { return child->Tag() != nullptr; });
        if (holdsElements) return;
        for (const CssBox* around = innermost->ParentBox(); around != nullptr; around = around->ParentBox()) {
            if (around->Tag() != nullptr) {
                fragment = around;
                return;
            }
        }
    }

    std::unordered_set<const CssBox*> selected;
    std::vector<const CssBox*> passed;
    const CssBox* fragment;
};

class Writer {
public:
    Writer(const CssBox& root, const CssData& styles, HtmlGenerationStyle style, bool onlySelected)
        : styles(styles),
          style(style) {
        if (onlySelected) selection.emplace(root);
        Write(root);
    }

    std::string html;

private:
    void Write(const CssBox& box) {
        const HtmlTag* tag = box.Tag();
        if (selection && tag != nullptr && !selection->Contains(box)) return;
        const bool isFragment = selection && &selection->Fragment() == &box;
        if (tag != nullptr) WriteTag(*tag);
        if (isFragment) html += "<!--StartFragment-->";
        if (style == HtmlGenerationStyle::InHeader && box.IsNamed("html")) WriteStylesheet();
        WriteWords(box);
        for (const auto& child : box.Boxes()) Write(*child);
        if (isFragment) html += "<!--EndFragment-->";
        if (tag != nullptr && !tag->IsSingle()) html += "</" + tag->Name() + ">";
    }

    void WriteWords(const CssBox& box) {
        if (box.Words().empty() && !selection && box.Text() && !box.Text()->IsEmpty()) html += ' ';
        for (const CssRect& word : box.Words()) {
            if (word.IsImage()) continue;
            if (selection) {
                if (word.selection != nullptr) html += EncodeHtml(SelectedPartOf(word));
                continue;
            }
            if (word.HasSpaceBefore()) html += ' ';
            html += EncodeHtml(word.Text());
            if (word.HasSpaceAfter()) html += ' ';
        }
    }

    void WriteTag(const HtmlTag& tag) {
        const bool isInline = style == HtmlGenerationStyle::Inline;
        html += "<" + tag.Name();
        for (const auto& [name, value] : tag.Attributes()) {
            if (!isInline || (name != "style" && name != "class")) WriteAttribute(name, value);
        }
        if (isInline) {
            std::string text;
            for (const auto& [property, value] : LooksOf(tag)) {
                if (IsUsual(tag, property, value)) continue;
                text += (text.empty() ? "" : " ") + std::string(FactsOf(property).name) + ": " + value + ";";
            }
            if (!text.empty()) WriteAttribute("style", text);
        }
        html += tag.IsSingle() ? "/>" : ">";
    }

    void WriteAttribute(std::string_view name, std::string_view value) {
        html += " " + std::string(name) + "=\"" + EncodeHtml(value) + "\"";
    }

    CssDeclarations LooksOf(const HtmlTag& tag) const {
        CssDeclarations looks;
        const auto add = [&](const std::string& elementClass) {
            for (const CssBlock& block : styles.GetCssBlock(elementClass)) {
                if (block.selectors.empty() && !block.hover) looks.Merge(block.properties);
            }
        };
        add(tag.Name());
        if (const auto name = tag.Find("class")) add("." + std::string(*name));
        if (const auto own = tag.Find("style")) looks.Merge(CssParser::ParseDeclarations(*own));
        return looks;
    }

    static bool IsUsual(const HtmlTag& tag, CssProperty property, const std::string& value) {
        return std::ranges::any_of(CssData::Default()->GetCssBlock(tag.Name()), [&](const CssBlock& block) {
            const std::string* usual = block.properties.Find(property);
            return usual != nullptr && *usual == value;
        });
    }

    void WriteStylesheet() {
        html += "<head>\n<style type=\"text/css\">\n";
        for (const std::string& elementClass : styles.Classes()) {
            for (const CssBlock& block : styles.GetCssBlock(elementClass)) {
                if (!block.selectors.empty() || block.hover) continue;
                html += elementClass + " {";
                for (const auto& [property, value] : block.properties) {
                    html += " " + std::string(FactsOf(property).name) + ": " + value + ";";
                }
                html += " }\n";
            }
        }
        html += "</style>\n</head>\n";
    }

    const CssData& styles;
    HtmlGenerationStyle style;
    std::optional<SelectedBoxes> selection;
};

}  // namespace

std::string GenerateHtml(const CssBox& root, const CssData& styles, HtmlGenerationStyle style,
                         bool onlySelected) {
    return Writer(root, styles, style, onlySelected).html;
}

std::string GenerateBoxTree(const CssBox& root) {
    std::string tree;
    const auto write = [&](const auto& self, const CssBox& box, std::size_t indent) -> void {
        const std::string margin(2 * indent, ' '), display(box.Get(CssProperty::Display));
        tree += margin + "<" + display;
        if (box.Tag() != nullptr) tree += " element=\"" + std::string(box.Tag()->Name()) + "\"";
        if (!box.Words().empty()) tree += " words=\"" + std::to_string(box.Words().size()) + "\"";
        tree += box.Boxes().empty() ? "/>\r\n" : ">\r\n";
        for (const auto& child : box.Boxes()) self(self, *child, indent + 1);
        if (!box.Boxes().empty()) tree += margin + "</" + display + ">\r\n";
    };
    write(write, root, 0);
    return tree;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
