#pragma once

#include <vector>

#include "engine/draw/Sprites.h"
#include "engine/scene/Templates.h"
#include "engine/ui/ScrollView.h"
#include "game/park/building/SectionIconElement.h"
#include "game/park/pages/HomePage.h"

namespace Game {

// The way through all parks, from the first to the last, and where the player is on it.
class ParkMapScreen : public Engine::Component {
public:
    static auto Fields() {
        using Self = ParkMapScreen;
        return Engine::Members<&Self::scroll, &Self::stars, &Self::parkIcon, &Self::row, &Self::singleRow,
                               &Self::section, &Self::currentSection, &Self::lockedSection, &Self::topButton,
                               &Self::bottomButton>();
    }
    static auto Operations() { return Engine::Members<&ParkMapScreen::GoBack, &ParkMapScreen::Explain>(); }

    // The player comes from this section, which is complete now: the map opens there.
    void ComeFrom(Rules::ParkPlace from) { comingFrom = from; }
    // It shows the next one. A tap ends that.
    Engine::Routine LeadOn();
    // To the player's section.
    void GoBack();
    // What finished sections bring.
    void Explain();

    void WhenEnabled() override;
    void EveryFrame() override;
    void WhenDisabled() override;

private:
    Engine::Routine ShowWayOn();
    void Lay();
    void AddPark(int park);
    // Side by side on one stretch of the way. Wider ones stand alone.
    void AddRow(int park, int firstSection, int count);
    SectionIconElement& AddSection(Engine::SceneObject& place, Rules::ParkPlace at);
    // How far up it lies from the middle of the screen, in screens.
    float WayTo(const SectionIconElement& element) const;
    void ScrollToCenter(const SectionIconElement& element, float seconds);
    void Build();

    Engine::Handle<Engine::ScrollView> scroll;
    Engine::Handle<Engine::Label> stars;
    // They lead back to the player's section when it is out of sight.
    Engine::Handle<Engine::SceneObject> topButton, bottomButton;
    // A park's name, a stretch of the way, and the sections on it.
    std::string parkIcon;
    Engine::Template<Engine::Image> row, singleRow;
    Engine::Template<SectionIconElement> section, currentSection, lockedSection;

    // All that the map shows, in memory as long as it is seen.
    std::shared_ptr<const Engine::Sprites::Bundle> pictures;
    // As the parks were when the player came.
    bool isLaid = false;
    std::optional<Rules::ParkPlace> comingFrom;
    Engine::Handle<SectionIconElement> current, previous;
};

}  // namespace Game
