#include "game/ui/Rays.h"

namespace Game {

void Rays::Draw(const Engine::Brush& brush) const {
    const Engine::Rect area = GetRect().LocalRect();
    const Engine::Sprite& picture = Engine::Sprites::Current().Get(ray);
    const float length = area.width / 2, width = length * picture.size.y / picture.size.x;
    const Engine::Ink ink{color.WithAlpha(color.a * brush.opacity), additive};
    for (int i = 0; i < count; ++i) {
        const auto turn =
            Engine::Quaternion::FromEuler({0, 0, 360.0f * static_cast<float>(i) / static_cast<float>(count)});
        const Engine::Placement way = Engine::Placement::From(area.Center(), turn, {1, 1, 1});
        brush.list.AddPicture(Object().WorldPlacement() * way, {0, -width / 2, length, width}, picture, ink);
    }
}

}  // namespace Game
