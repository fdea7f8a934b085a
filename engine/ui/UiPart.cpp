/*
 * Ties a part to its object's rectangle, which is looked up once and then kept, and has that
 * rectangle collect its parts anew when one is enabled or disabled.
 */
#include "engine/ui/UiPart.h"

#include "engine/ui/Canvas.h"

namespace Engine {

UiRect& UiPart::FindRect() const {
    rect = &Object().GetOrAdd<UiRect>();
    return *rect;
}

Vec2 UiPart::FromScreen(Vec2 pixel) const {
    const Canvas* canvas = Object().GetInParents<Canvas>();
    // Outside a canvas the pixel goes back through the main camera's view.
    const Vec3 world = canvas ? canvas->ToWorld(pixel) : Camera::MainView().Inverse().Point(pixel);
    return Object().WorldPlacement().Inverse().Point(world).Flat();
}

void UiPart::WhenEnabled() { GetRect().FindParts(); }

void UiPart::WhenDisabled() { GetRect().FindParts(); }

}  // namespace Engine
