#include "game/events/arcade/ArcadeWindow.h"

#include "engine/frame/Screen.h"
#include "engine/ui/Canvas.h"

namespace Game {

void ArcadeWindow::FirstFrame() {
    Fit();
    Engine::Screen::Current().resized.Subscribe(Engine::Handle<ArcadeWindow>(*this), [this] { Fit(); });
}

void ArcadeWindow::Fit() {
    const Engine::Canvas& canvas = *Object().GetInParents<Engine::Canvas>();
    const auto corners = GetRect().WorldCorners();
    const Engine::Vec2 screen = Engine::Screen::Current().Size();
    const Engine::Vec2 low = canvas.ToScreen(corners[0]), size = canvas.ToScreen(corners[2]) - low;
    camera->area = {low.x / screen.x, low.y / screen.y, size.x / screen.x, size.y / screen.y};
}

void ArcadeWindow::OnPointerDown(const Engine::PointerEvent& press) {
    const auto ray = camera->RayThrough(press.position);
    tapped(ray.from.x + ray.way.x * (slotAt - ray.from.z) / ray.way.z);
}

Engine::Vec3 ArcadeWindow::InInterface(Engine::Vec3 onTable) const {
    return Object().GetInParents<Engine::Canvas>()->ToWorld(camera->ToScreen(onTable));
}

}  // namespace Game
