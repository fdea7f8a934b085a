/*
 * Builds a context menu out of scene objects: a layer on top of everything, a button that fills it
 * and closes the menu, and on it a card with one row per item. The caller gets the outermost
 * object, and destroying that removes the whole menu.
 */
#include "liveops/html/screen/PageMenu.h"

#include <algorithm>
#include <limits>

#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

using namespace Engine;

constexpr float width = 520, rowHeight = 84, margin = 32, rim = 20, lineHeight = 3;
constexpr Color ink{0.25f, 0.18f, 0.12f}, paleInk{0.25f, 0.18f, 0.12f, 0.4f}, line{0.85f, 0.82f, 0.78f};

// Sets the upper left corner of an object at a distance from the given corner of its parent.
// Negative y goes down.
UiRect& Place(SceneObject& object, Spot corner, Vec2 at, Vec2 size) {
    auto& rect = object.Add<UiRect>();
    rect.SetAnchor(corner);
    rect.SetPivot({0, 1});
    rect.SetSize(size);
    rect.SetAnchoredPosition(at);
    return rect;
}

}  // namespace

SceneObject& OpenPageMenu(const RContextMenu& menu, Vec2 pixel) {
    SceneObject& screen = World::Current().Create("PageMenu");
    screen.Add<Canvas>().layer = std::numeric_limits<int>::max();
    // Holds a handle rather than a reference, so a call after the menu is gone does nothing.
    const auto close = [shown = Handle<SceneObject>(screen)] {
        if (shown) shown->Destroy();
    };
    SceneObject& beside = screen.AddChild("Beside");
    auto& all = beside.Add<UiRect>();
    all.Fill();
    auto& ground = beside.Add<Button>();
    ground.onClick.AddListener(close);

    // Three items give 3 * 84 + 2 * 20 = 292.
    const float height = rowHeight * static_cast<float>(menu.items.size()) + 2 * rim;
    const Rect room = all.LocalRect();
    const Vec2 wanted = ground.FromScreen(pixel) - Vec2{room.x, room.y};
    // Keeps the card on the screen at the right and at the bottom. In a room 1000 wide x ends at
    // 480, and a press at a height of 100 lifts the top of a card 292 high to 292. In a room
    // narrower than the card the inner max keeps the clamp's bounds in order.
    const Vec2 at{std::clamp(wanted.x, 0.0f, std::max(0.0f, room.width - width)), std::max(wanted.y, height)};
    SceneObject& paper = beside.AddChild("Paper");
    Place(paper, {0, 0}, at, {width, height});
    paper.Add<Image>().SetSprite("ui/card");

    float top = -rim;
    for (const RContextMenu::Item& item : menu.items) {
        SceneObject& row = paper.AddChild(item.text);
        Place(row, {0, 1}, {0, top}, {width, rowHeight});
        auto& button = row.Add<Button>();
        button.SetInteractable(item.enabled);
        // The action is copied, as the menu passed in may be gone by the time of the press.
        button.onClick.AddListener([close, choose = item.onClick] {
            close();
            choose();
        });
        SceneObject& text = row.AddChild("Text");
        Place(text, {0, 1}, {margin, 0}, {width - 2 * margin, rowHeight});
        auto& label = text.Add<Label>();
        label.SetStyle({.size = 38, .color = item.enabled ? ink : paleInk, .align = TextAlign::Left});
        label.SetText(item.text);
        // The parting line lies at the upper edge of the row that begins the group.
        if (item.beginsGroup) {
            SceneObject& parting = row.AddChild("Line");
            Place(parting, {0, 1}, {margin, 0}, {width - 2 * margin, lineHeight});
            parting.Add<Image>().SetColor(line);
        }
        top -= rowHeight;
    }
    return screen;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
