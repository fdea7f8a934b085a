/*
 * Turns pixels into rays and points of the world into pixels, and hands the stage's bodies to the
 * draw list as one view. All three go by Reach, half the width and height seen at depth 1, so what
 * is drawn and what is pointed at agree. The area is reckoned anew from the screen's size each
 * time.
 */
#include "engine/draw/PerspectiveCamera.h"

#include <cmath>

#include "engine/draw/MeshRenderer.h"
#include "engine/frame/Screen.h"

namespace Engine {

Rect PerspectiveCamera::AreaOnScreen() const {
    const Vec2 size = Screen::Current().Size();
    return {area.x * size.x, area.y * size.y, area.width * size.x, area.height * size.y};
}

Vec2 PerspectiveCamera::Reach() const {
    // Divided by 360, not 180, for half the angle; its tangent is spread over half the reference
    // height in pixels.
    const float forOnePixel =
        std::tan(fieldOfView * pi / 360) / (Screen::reference.y / 2 * Screen::Current().Scale());
    return AreaOnScreen().Size() * (forOnePixel / 2);
}

PerspectiveCamera::Ray PerspectiveCamera::RayThrough(Vec2 pixel) const {
    const Rect onScreen = AreaOnScreen();
    const Vec2 share = (pixel - onScreen.Center()) * 2;
    const Vec2 reach = Reach();
    const Vec3 ahead{share.x / onScreen.width * reach.x, share.y / onScreen.height * reach.y, 1};
    const Vec3 way = Object().Rotation().Turn(ahead);
    return {Object().Position(), way * (1 / way.Length())};
}

Vec2 PerspectiveCamera::ToScreen(Vec3 world) const {
    // The way of RayThrough backwards. Dividing by the depth needs z above 0; what lies behind
    // would come out mirrored.
    const Vec3 ahead = Object().Rotation().Inverse().Turn(world - Object().Position());
    const Rect onScreen = AreaOnScreen();
    const Vec2 share = Vec2{ahead.x / ahead.z, ahead.y / ahead.z} / 2;
    const Vec2 reach = Reach();
    return onScreen.Center() + Vec2{share.x / reach.x * onScreen.width, share.y / reach.y * onScreen.height};
}

void PerspectiveCamera::Draw(DrawList& list) const {
    ModelView view;
    // The scale stays 1, so that of the object doesn't alter the view.
    view.worldToCamera = Placement::From(Object().Position(), Object().Rotation(), {1, 1, 1}).Inverse();
    view.reach = Reach();
    view.nearest = nearest;
    view.farthest = farthest;
    view.light = light * (1 / light.Length());
    for (const MeshRenderer* body : Stage::Current().Bodies()) view.models.push_back(body->Model());
    list.AddModels(AreaOnScreen(), std::move(view));
}

}  // namespace Engine
