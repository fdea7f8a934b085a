#pragma once

#include "engine/draw/PerspectiveCamera.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/UiPart.h"

namespace Game {

// The machine's window in the interface: the camera shows the table there, and a tap on it drops a token.
class ArcadeWindow : public Engine::UiPart, public Engine::PressHandler {
public:
    static auto Fields() { return Engine::Members<&ArcadeWindow::camera, &ArcadeWindow::slotAt>(); }

    // With the place along the slot that lies behind the finger.
    Engine::Event<float> tapped;
    // Where a point of the table is seen, in the world of the interface.
    Engine::Vec3 InInterface(Engine::Vec3 onTable) const;

    bool IsHit(Engine::Vec2 point) const override { return GetRect().LocalRect().Contains(point); }
    void OnPointerDown(const Engine::PointerEvent& press) override;
    void OnPointerUp(const Engine::PointerEvent&) override {}

    void FirstFrame() override;

private:
    void Fit();

    Engine::Handle<Engine::PerspectiveCamera> camera;
    float slotAt = 0;  // along z
};

}  // namespace Game
