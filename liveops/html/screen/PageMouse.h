#pragma once

#include <chrono>
#include <optional>

#include "engine/ui/PointerEvents.h"
#include "liveops/html/adapter/RControl.h"
#include "liveops/html/container/HtmlInput.h"
#include "liveops/html/screen/HtmlPage.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// For a page that is read at a desk: the mouse selects its texts instead of moving the page, opens a menu
// with its second button, and changes its shape over links. Keys copy what is selected. A finger still moves
// the page.
class PageMouse final : public Engine::Component,
                        public Engine::PressHandler,
                        public Engine::DragHandler,
                        public Engine::KeyHandler,
                        private RControl {
public:
    void WhenEnabled() override;
    void EveryFrame() override;
    void WhenDisabled() override;

    void OnPointerDown(const Engine::PointerEvent& event) override;
    void OnPointerUp(const Engine::PointerEvent& event) override;
    bool WantsDrag(Engine::Vec2) const override { return LeftMouseButton(); }
    void OnBeginDrag(const Engine::PointerEvent&) override {}
    void OnEndDrag(const Engine::PointerEvent&) override {}
    void OnStroke(const Engine::Input::Stroke& stroke) override;

private:
    bool LeftMouseButton() const override { return IsDown(Engine::PointerButton::Primary); }
    bool RightMouseButton() const override { return IsDown(Engine::PointerButton::Secondary); }
    RPoint MouseLocation() const override { return page->PlaceAt(position); }
    void SetCursorDefault() override;
    void SetCursorHand() override;
    void SetCursorIBeam() override;
    // There is nowhere to drop it.
    void DoDragDropCopy(const RClipboardData&) override {}
    TextFit MeasureString(std::string_view text, const RFont& font, double maxWidth) override;
    void ShowContextMenu(RContextMenu menu, RPoint location) override;
    // The screen is drawn in each frame.
    void Invalidate() override {}

    bool IsDown(Engine::PointerButton button) const;
    void CloseContextMenu();

    Engine::Handle<HtmlPage> page;
    std::optional<HtmlInput> input;
    Engine::Handle<Engine::SceneObject> menu;
    Engine::Vec2 position;
    bool isOver = false;
    std::optional<std::chrono::nanoseconds> lastPress;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
