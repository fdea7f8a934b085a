#include "game/ui/StarRow.h"

namespace Game {

void StarRow::Show(int newEarned, int newCount) {
    earned = newEarned;
    count = newCount;
    ContentChanged();
}

void StarRow::Draw(const Engine::Brush& brush) const {
    const Engine::Rect area = GetRect().LocalRect();
    const float left = area.Center().x - ContentWidth() / 2;
    const float bottom = area.Center().y - height / 2;
    for (int i = 0; i < count; ++i) {
        const Engine::Name picture = i < earned ? "ui/star-full" : "ui/star-empty";
        brush.list.AddPicture(Object().WorldPlacement(),
                              {left + static_cast<float>(i) * height, bottom, height, height},
                              Engine::Sprites::Current().Get(picture), {{1, 1, 1, brush.opacity}});
    }
}

}  // namespace Game
