#pragma once

#include <memory>
#include <string>

#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/UiRect.h"
#include "liveops/html/container/HtmlContainerInt.h"
#include "liveops/html/screen/ScreenAdapter.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// A page on the screen. It fills its rectangle's width, and is as high as what it says if the rectangle takes
// that over. Its links can be tapped: within a ScrollView those to its own places move the page there, and
// what has a fixed place stays still in that view.
class HtmlPage : public Engine::Graphic, public Engine::HasContentSize, public Engine::ClickHandler {
public:
    static auto Fields() {
        return Graphic::Fields() + Engine::Members<&HtmlPage::pageWidth, &HtmlPage::color>();
    }

    HtmlPage();

    // How many of its own pixels lie side by side.
    float pageWidth = 540;

    void SetHtml(std::string_view html, const std::filesystem::path& folder);
    HtmlContainerInt& Page() { return page; }

    // What it is seen through: its opacity counts.
    Engine::Color GetColor() const override { return color; }
    void SetColor(Engine::Color newColor) override { color = newColor; }
    float ContentWidth() const override { return pageWidth; }
    float ContentHeight(float width) const override;
    void Draw(const Engine::Brush& brush) const override;
    bool IsHit(Engine::Vec2 point) const override {
        return GetRect().LocalRect().Contains(point) || View().Contains(point);
    }
    void OnPointerClick(const Engine::PointerEvent& event) override;

    // Where a pixel of the screen lies in the view that shows the page.
    RPoint PlaceAt(Engine::Vec2 pixel) const;

private:
    float Scale() const { return GetRect().LocalRect().width / pageWidth; }
    // What it is seen through, in the object's space.
    Engine::Rect View() const;
    void SetView(const Engine::Rect& window) const;
    void ScrollTo(RPoint place) const;
    void LayOut() const;

    Engine::Color color;
    ScreenAdapter adapter;
    mutable HtmlContainerInt page;
    mutable bool needsLayout = true;
};

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
