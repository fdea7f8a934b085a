/*
 * Fits the camera to the board in two steps. Frame measures the played cells and sets how much of
 * the world is seen; Place then moves the camera, so that the board sits in the room between the
 * screen's upper and lower parts. A resized screen needs only Place, which works from the middle
 * and height that Frame left.
 */
#include "game/match3/board/BoardCamera.h"

#include <algorithm>

#include "engine/draw/CameraShake.h"
#include "engine/draw/Stage.h"
#include "engine/frame/Screen.h"
#include "game/match3/board/BoardGrid.h"

namespace Rivoze::Source::Match3 {

using Engine::Screen;

void BoardCamera::Frame(const BoardGrid& grid) {
    // Starts inside out, so that the first played cell sets both ends. If there is none, high
    // stays at -1 and the camera is left alone.
    Coord low{grid.Width(), grid.Height()}, high{-1, -1};
    for (int y = 0; y < grid.Height(); ++y) {
        for (int x = 0; x < grid.Width(); ++x) {
            if (grid.IsOpen(x, y)) continue;
            low = {std::min(low.x, x), std::min(low.y, y)};
            high = {std::max(high.x, x), std::max(high.y, y)};
        }
    }
    if (high.x < 0) return;
    const auto columns = static_cast<float>(high.x - low.x + 1),
               rows = static_cast<float>(high.y - low.y + 1);
    // With the default room, 9 columns and 9 rows allow 116.9 and 142.7, so cells are 116.9 large.
    // For 6 by 6 the limit of 128 decides.
    const float cell = std::min({largestCell, room.x / columns, room.y / rows});
    Get<Engine::Camera>()->height = Screen::reference.y * BoardGrid::tileW / cell;
    const Engine::Vec3 first = grid.GetTilePosition(low.x, low.y),
                       last = grid.GetTilePosition(high.x, high.y);
    middle = ((first + last) * 0.5f).Flat();
    Place();
}

void BoardCamera::Place() {
    const Screen& screen = Screen::Current();
    const float height = Get<Engine::Camera>()->height, unit = height / Screen::reference.y;
    const Engine::Vec2 safeMiddle = (screen.SafeArea().Center() - screen.Size() / 2) / screen.Scale();
    // With 290 above and 330 below, the room's middle lies 20 higher than that of the safe area.
    const Engine::Vec2 onScreen = safeMiddle + Engine::Vec2{0, (below - above) / 2};
    if (auto* shake = Get<Engine::CameraShake>()) shake->Stop();
    // The camera moves the opposite way: down, for the board to appear higher.
    const Engine::Vec2 place = middle - onScreen * unit;
    Object().SetPosition({place.x, place.y, Object().Position().z});
    // Pictures are drawn for a height of 19.2.
    const float scale = height / Engine::Camera().height;
    if (background) background->SetLocalScale({scale, scale, 1});
    const float upperEdge = (screen.SafeArea().Top() - screen.Size().y / 2) / screen.Scale() - above;
    top = place.y + upperEdge * unit;
    const float lowerEdge = (screen.SafeArea().y - screen.Size().y / 2) / screen.Scale() + below;
    bottom = place.y + lowerEdge * unit;
    const Engine::Vec2 lowerRight{screen.SafeArea().Right(), screen.SafeArea().y};
    corner = place + (lowerRight - screen.Size() / 2) / screen.Scale() * unit;
    // Last, so that listeners read the new Top, Bottom and Corner.
    framed();
}

void BoardCamera::WhenEnabled() {
    screenResized = Screen::Current().resized.Subscribe([this] { Place(); });
}

// The subscription holds this component's pointer and must not outlast it.
void BoardCamera::WhenDisabled() { Screen::Current().resized.Unsubscribe(screenResized); }

}  // namespace Rivoze::Source::Match3
