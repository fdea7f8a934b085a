#include "game/park/section/SectionView.h"

#include <algorithm>

namespace Game {

void SectionView::Show(const Rules::SectionInfo& newSection, std::vector<Rules::Building> buildings) {
    section = newSection;
    if (section.sectionItems.empty()) {
        // Where there is nothing to build, everything is there.
        buildings.assign(plots.size(), {1, true});
        for (int i = 0; i < static_cast<int>(plots.size()); ++i) section.sectionItems.push_back({i, {{}}});
    }
    look = SectionLook::Load(section.name);
    ground->SetSprite(groundForAll.Empty() ? look->Ground() : groundForAll);
    for (std::size_t i = 0; i < plots.size(); ++i) {
        const bool isUsed = i < std::min(section.sectionItems.size(), buildings.size());
        plots[i]->Object().SetActive(isUsed);
        plots[i]->Signs().SetParent(signs.Get());
        plots[i]->Signs().SetActive(isUsed);
        if (isUsed) plots[i]->Show(look, section.sectionItems[i], buildings[i]);
    }
}

void SectionView::HideAttractions() {
    for (const Engine::Handle<Plot>& plot : plots) {
        plot->Object().SetActive(false);
        plot->Signs().SetActive(false);
    }
}

void SectionView::ShowBuilt(int item, const Rules::Building& building) {
    PlotAt(item).Build(section.sectionItems.at(static_cast<std::size_t>(item)), building);
}

void SectionView::ShowHit(int item, const Rules::Building& building) {
    PlotAt(item).Break(section.sectionItems.at(static_cast<std::size_t>(item)), building);
}

void SectionView::WhenTapped(std::function<void(int item)> action) {
    for (std::size_t i = 0; i < plots.size(); ++i) {
        Engine::Button& area = plots[i]->TapArea();
        area.Object().SetActive(true);
        area.onClick.RemoveAllListeners();
        area.onClick.AddListener([action, item = static_cast<int>(i)] { action(item); });
    }
}

void SectionView::LookAt(int item, Engine::Vec2 place, float size, float seconds) {
    Glide(place - PlotAt(item).Middle() * size, size, seconds);
}

void SectionView::Glide(Engine::Vec2 place, float size, float seconds) {
    // The ground always fills the screen.
    const Engine::Vec2 screen = Engine::UiRect::Of(*Object().Parent())->Size();
    const Engine::Vec2 room = (Engine::UiRect::Of(ground->Object())->Size() * size - screen) * 0.5f;
    place.x = std::clamp(place.x, std::min(0.0f, -room.x), std::max(0.0f, room.x));
    place.y = std::clamp(place.y, std::min(0.0f, -room.y), std::max(0.0f, room.y));
    const Engine::Vec3 oldPlace = land->LocalPosition(), oldSize = land->LocalScale();
    Engine::Tweens& tweens = Engine::Tweens::Current();
    tweens.Cancel(glide);
    const auto apply = [this, oldPlace, oldSize, place, size](float share) {
        land->SetLocalPosition(Engine::Mix(oldPlace, Engine::Vec3(place), share));
        land->SetLocalScale(Engine::Mix(oldSize, Engine::Vec3(size, size, 1), share));
    };
    glide = tweens.Value(0, 1, seconds, apply, this).Ease(Engine::Easing::InOutQuad);
}

}  // namespace Game
