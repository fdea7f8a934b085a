/*
 * Writes a tree of boxes back as markup, or as an indented listing that shows how the page was
 * understood. Writer does all its work in the constructor: for a selection it first walks the tree
 * to find the boxes to keep, then Write goes down the tree and puts start tag, words, children and
 * end tag of each box into one string. Two rule finders are entered and left along with the
 * elements, so that the looks of the element being written can be asked for. The style decides
 * whether the sheets come out as one head block, spread into style attributes, or not at all.
 */
#include "liveops/html/dom/HtmlWriter.h"

#include <algorithm>
#include <optional>
#include <ranges>
#include <unordered_set>
#include <vector>

#include "liveops/html/css/CssData.h"
#include "liveops/html/css/CssParser.h"
#include "liveops/html/css/CssPropertyFacts.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/dom/SelectedText.h"
#include "liveops/html/style/RuleFinder.h"
#include "liveops/html/text/Entities.h"
#include "liveops/html/text/Letters.h"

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
    // Returns whether the box or anything in it has a selected word. Such boxes go into the set on
    // the way back up, so the ancestors of a selected word are kept too. The others wait in
    // passed: the next selected word moves them into the set, and those still waiting at the end
    // are left out. With siblings a, b, c, d and words selected in a and c, b is kept and d is
    // not.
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
        // Goes down while exactly one child is kept, as the whole selection then lies in that
        // child. For a word selected in a p within a div, it ends at the text box, with p as the
        // innermost element.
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
        // An element with nothing but text in it is too narrow, so the nearest element around
        // takes its place: in the example above, the div. If there is none, the innermost stays.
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

// "div > p b:hover"
std::string SelectorOf(const CssBlock& block) {
    std::string selector;
    // The surrounding items are stored from the nearest outward, hence the reversal: for the
    // example they are p and then div, and div carries directParent.
    for (const CssBlockSelectorItem& around : block.selectors | std::views::reverse) {
        selector += around.elementClass + (around.directParent ? " > " : " ");
    }
    return selector + block.elementClass + (block.hover ? ":hover" : "");
}

// Sheets and scripts stand in a page as they are, for nothing in them is markup.
bool HoldsRawText(const CssBox& box) { return box.IsNamed("style") || box.IsNamed("script"); }

class Writer {
public:
    Writer(const CssBox& root, const CssData& styles, HtmlGenerationStyle style, bool onlySelected)
        : styles(styles),
          style(style) {
        if (onlySelected) selection.emplace(root);
        const auto isWholePage = [](const auto& child) { return child->IsNamed("html"); };
        // Only for a page without an html element at the top; otherwise Write puts the sheets
        // right behind the html start tag.
        if (style == HtmlGenerationStyle::InHeader && std::ranges::none_of(root.Boxes(), isWholePage))
            WriteStylesheet();
        Write(root);
    }

    std::string html;

private:
    void Write(const CssBox& box) {
        const HtmlTag* tag = box.Tag();
        // Returns before the finders are entered, so that each Enter below still has its Leave.
        // With nothing selected, this already ends at the root.
        if (selection && !selection->Contains(box)) return;
        const bool isFragment = selection && &selection->Fragment() == &box;
        if (tag != nullptr) {
            // WriteTag asks both finders for the rules of this element, so they must be entered
            // before it.
            pageRules.Enter(box);
            usualRules.Enter(box);
            WriteTag(box);
        }
        // These two comments mark the copied part in the HTML format of the Windows clipboard.
        if (isFragment) html += "<!--StartFragment-->";
        if (style == HtmlGenerationStyle::InHeader && box.IsNamed("html")) WriteStylesheet();
        WriteWords(box);
        for (const auto& child : box.Boxes()) Write(*child);
        if (isFragment) html += "<!--EndFragment-->";
        if (tag == nullptr) return;
        // An element without content gets no end tag, but it was entered like the others and has
        // to be left below.
        if (!tag->IsSingle()) html += "</" + tag->Name() + ">";
        pageRules.Leave();
        usualRules.Leave();
    }

    void WriteWords(const CssBox& box) {
        if (box.Text() && box.ParentBox() != nullptr && HoldsRawText(*box.ParentBox())) {
            // Written without encoding, as entities are not decoded inside a sheet or script. A
            // selection leaves such text out.
            if (!selection) html += box.Text()->Text();
            return;
        }
        // Text that gave no words still keeps its neighbours apart, so one blank stands for it.
        if (box.Words().empty() && box.Text() && !box.Text()->IsEmpty()) html += ' ';
        for (const CssRect& word : box.Words()) {
            if (word.IsImage()) continue;
            // SelectedPartOf adds the gaps beside a word itself; those further down are for
            // writing the whole page.
            if (selection) {
                if (word.selection != nullptr) html += EncodeHtml(SelectedPartOf(word));
                continue;
            }
            if (word.HasSpaceBefore()) html += ' ';
            html += EncodeHtml(word.Text());
            if (word.HasSpaceAfter()) html += ' ';
        }
    }

    void WriteTag(const CssBox& box) {
        const HtmlTag& tag = *box.Tag();
        const bool isInline = style == HtmlGenerationStyle::Inline;
        html += "<" + tag.Name();
        for (const auto& [name, value] : tag.Attributes()) {
            // Inline, what class and style bring about is gathered into the one style attribute
            // written below.
            if (!isInline || (name != "style" && name != "class")) WriteAttribute(name, value);
        }
        if (isInline) {
            std::string text;
            for (const auto& [property, value] : LooksOf(box)) {
                text += (text.empty() ? "" : " ") + std::string(FactsOf(property).name) + ": " + value + ";";
            }
            if (!text.empty()) WriteAttribute("style", text);
        }
        html += tag.IsSingle() ? "/>" : ">";
    }

    void WriteAttribute(std::string_view name, std::string_view value) {
        html += " " + std::string(name) + "=\"" + EncodeHtml(value) + "\"";
    }

    // What the page says for an element, but for what goes without saying.
    CssDeclarations LooksOf(const CssBox& box) const {
        // A declaration that only repeats the default sheet is dropped; for any other, the value
        // that the box holds is written, not the declared one, so several rules for one property
        // give one outcome. If the default is display: block, a page rule with display: block adds
        // nothing, while display: none puts in the display of the box.
        CssDeclarations usual, looks;
        usualRules.ForEachRule([&](const CssDeclarations& said) { usual.Merge(said); });
        const auto take = [&](const CssDeclarations& said) {
            for (const auto& [property, value] : said) {
                const std::string* known = usual.Find(property);
                const auto seen = box.Find(property);
                if (seen && (known == nullptr || *known != value)) looks.Set(property, *seen);
            }
        };
        pageRules.ForEachRule(take);
        if (const auto own = box.Tag()->Find("style")) take(CssParser::ParseDeclarations(*own));
        return looks;
    }

    void WriteStylesheet() {
        html += "<head>\n<style type=\"text/css\">\n";
        for (const std::string& elementClass : styles.Classes()) {
            for (const CssBlock& block : styles.GetCssBlock(elementClass)) {
                // Put together apart from html, so that a rule can still be dropped as a whole.
                std::string rule = SelectorOf(block) + " {";
                for (const auto& [property, value] : block.properties) {
                    rule += " " + std::string(FactsOf(property).name) + ": " + value + ";";
                }
                // A linked sheet could go on as markup here.
                if (FindIgnoringCase(rule, "</style") == rule.npos) html += rule + " }\n";
            }
        }
        html += "</style>\n</head>\n";
    }

    // Must stay before pageRules, whose initializer uses this reference: members are initialized
    // in the order of their declaration.
    const CssData& styles;
    HtmlGenerationStyle style;
    std::optional<SelectedBoxes> selection;
    RuleFinder pageRules{{&styles}}, usualRules{{CssData::Default().get()}};
};

}  // namespace

std::string GenerateHtml(const CssBox& root, const CssData& styles, HtmlGenerationStyle style,
                         bool onlySelected) {
    return Writer(root, styles, style, onlySelected).html;
}

std::string GenerateBoxTree(const CssBox& root) {
    std::string tree;
    // A lambda has no name to call itself by, so it is handed itself as the first argument. Each
    // level stands two blanks further in, and a box without children is closed on its own line.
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
