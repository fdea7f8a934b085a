#pragma once

#include <functional>
#include <vector>

#include "engine/animation/Tweens.h"
#include "engine/ui/Image.h"
#include "game/park/section/Plot.h"

namespace Game {

// Shows any section of any park as it stands, the player's own or another's.
class SectionView : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&SectionView::land, &SectionView::ground, &SectionView::groundForAll,
                               &SectionView::plots, &SectionView::signs>();
    }

    void Show(const Rules::SectionInfo& newSection, std::vector<Rules::Building> buildings);
    // Only the ground is there, until it is shown again.
    void HideAttractions();
    // One of its attractions was built or repaired, for all to see.
    void ShowBuilt(int item, const Rules::Building& building);
    // Or struck.
    void ShowHit(int item, const Rules::Building& building);

    // Taps on attractions go there from now on. Until then they take none.
    void WhenTapped(std::function<void(int item)> action);

    // --- For whoever points at something, or looks nearer

    Plot& PlotAt(int item) const { return *plots.at(static_cast<std::size_t>(item)); }
    // Holds the ground and all plots. In its middle it lies in the middle of the screen.
    Engine::SceneObject& Land() const { return *land; }
    // Brings the middle of an attraction to a place, given from the middle of the screen.
    void LookAt(int item, Engine::Vec2 place, float size, float seconds = 0.5f);
    void LookAtAll(float seconds = 0.5f) { Glide({}, 1, seconds); }

    const std::shared_ptr<const SectionLook>& Look() const { return look; }

private:
    void Glide(Engine::Vec2 place, float size, float seconds);

    Engine::Handle<Engine::SceneObject> land;
    Engine::Handle<Engine::Image> ground;
    // A picture that lies under every section here, in place of its own ground.
    Engine::Name groundForAll;
    std::vector<Engine::Handle<Plot>> plots;    // back to front
    Engine::Handle<Engine::SceneObject> signs;  // of all plots, so that no attraction hides its neighbour's

    Rules::SectionInfo section;
    std::shared_ptr<const SectionLook> look;
    Engine::TweenId glide;
};

}  // namespace Game
