#pragma once

#include <vector>

#include "engine/draw/Sprites.h"
#include "engine/scene/Templates.h"
#include "engine/ui/ScrollView.h"
#include "game/park/building/SectionIconElement.h"
#include "game/scenes/Popup.h"

namespace Game {

// The way through all parks, from the first to the last, and where the player is on it.
class ParkMapScreen : public Popup {
public:
    static auto Fields() {
        using Self = ParkMapScreen;
        return Popup::Fields() + Engine::Members<&Self::scroll, &Self::stars, &Self::parkIcon, &Self::row,
                                                 &Self::singleRow, &Self::section, &Self::currentSection>();
    }

    // The player comes from this section, which is complete now. The map leads on to the next one, and
    // closes.
    void ShowTransition(Rules::ParkPlace from) { comingFrom = from; }
    // Closes the map and opens the build menu.
    void Build();

    bool RequiresBackgroundPanelBlock() const override { return false; }
    void WhenCreated() override;
    void FirstFrame() override;

private:
    void AddPark(int park);
    // Side by side on one stretch of the way. Wider ones stand alone.
    void AddRow(int park, int firstSection, int count);
    SectionIconElement& AddSection(Engine::SceneObject& place, Rules::ParkPlace at);
    void ScrollToCenter(const SectionIconElement& element, float seconds);
    Engine::Routine LeadOn();

    Engine::Handle<Engine::ScrollView> scroll;
    Engine::Handle<Engine::Label> stars;
    // A park's name, a stretch of the way, and the sections on it.
    std::string parkIcon;
    Engine::Template<Engine::Image> row, singleRow;
    Engine::Template<SectionIconElement> section, currentSection;

    // All that the map shows, in memory as long as it is open.
    std::shared_ptr<const Engine::Sprites::Bundle> pictures;
    std::optional<Rules::ParkPlace> comingFrom;
    Engine::Handle<SectionIconElement> current, previous;
};

}  // namespace Game
