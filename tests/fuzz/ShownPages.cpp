#include <cstddef>
#include <cstdint>

#include "engine/core/Clock.h"
#include "liveops/html/container/HtmlInput.h"
#include "liveops/html/container/SelectionHandler.h"
#include "liveops/html/dom/HtmlWriter.h"
#include "tests/support/ShownPage.h"

namespace {

using namespace Tests::Html;

// Presses everywhere, and finds nothing to hold on to.
class Hand : public RControl {
public:
    bool LeftMouseButton() const override { return true; }
    bool RightMouseButton() const override { return false; }
    RPoint MouseLocation() const override { return {}; }
    void SetCursorDefault() override {}
    void SetCursorHand() override {}
    void SetCursorIBeam() override {}
    void DoDragDropCopy(const RClipboardData&) override {}
    TextFit MeasureString(std::string_view text, const RFont& font, double maxWidth) override {
        return Tests::PageRecorder().MeasureString(text, font, maxWidth);
    }
    void ShowContextMenu(RContextMenu, RPoint) override {}
    void Invalidate() override {}
};

}  // namespace

// Whatever comes as a page can be shown, clicked, selected and copied.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const Engine::Clock clock(Engine::Clock::Source::Hand);
    Tests::ShownPage shown({reinterpret_cast<const char*>(data), size}, static_cast<double>(size % 7 * 100));
    HtmlContainerInt& page = shown.page;
    if (page.Root() == nullptr) return 0;
    HtmlInput input(page);
    Hand hand;
    input.HandleMouseDown(hand, {10, 10});
    input.HandleMouseMove(hand, {200, 120});
    input.HandleMouseUp(hand, {200, 120}, {true});
    page.Selection()->GetSelectedHtml();
    page.GetLinks();
    input.HandleKeyDown(hand, {true, true, true});
    page.GetHtml(HtmlGenerationStyle::InHeader);
    return 0;
}
