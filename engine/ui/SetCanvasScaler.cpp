/*
 * Weighs a canvas's scaler by the proportions of the current screen, whenever one of the two
 * components asks for it.
 */
#include "engine/ui/SetCanvasScaler.h"

#include "engine/frame/Screen.h"
#include "engine/ui/Canvas.h"

namespace Engine {
namespace {

void SetWeight(const Component& component, float onPhones, float onTablets) {
    // Upright, 1080 by 1920 gives 1.78, a phone; 1536 by 2048 gives 1.33, a tablet.
    const Vec2 size = Screen::Current().Size();
    if (CanvasScaler* canvasScaler = component.Get<CanvasScaler>())
        canvasScaler->SetWeight(size.y / size.x >= 1.5f ? onPhones : onTablets);
}

}  // namespace

void SetCanvasScalerByDevice::SetCanvasScaler() { SetWeight(*this, 0, 1); }

void SetCanvasScalerForSection::SetCanvasScaler() { SetWeight(*this, 1, 0.45f); }

}  // namespace Engine
