#pragma once

#include "engine/scene/Templates.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Spotlight.h"
#include "engine/ui/motion/FillingBar.h"
#include "game/events/season/SeasonMilestone.h"
#include "game/level/lessons/LessonFinger.h"
#include "game/scenes/Popup.h"
#include "game/ui/GenericTimer.h"
#include "localization/LocalizedText.h"

namespace Game {

// The season's milestones, one below the other, with their gifts. It goes on from where the player saw it
// last.
class SeasonPassPopup : public Popup {
public:
    static auto Fields() {
        using Self = SeasonPassPopup;
        return Popup::Fields() +
               Engine::Members<&Self::timer, &Self::from, &Self::to, &Self::way, &Self::wayText,
                               &Self::active, &Self::activateButton, &Self::list, &Self::milestones,
                               &Self::rowTemplate, &Self::track, &Self::lastPrize, &Self::lastText,
                               &Self::lastLock, &Self::lesson, &Self::finger, &Self::infoButton>();
    }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&SeasonPassPopup::Explain, &SeasonPassPopup::Activate>();
    }

    // How it works.
    void Explain();
    // Offers the pass.
    void Activate();

    void FirstFrame() override;
    // It closes with its season.
    void EveryFrame() override;

private:
    void LayTrack(const SeasonPass::Place& place);
    void ShowLastPrize();
    // As far as the pass has to do with it.
    void ShowPass();
    // The way to the next milestone, at its beginning.
    void ShowWay(const SeasonPass::Place& place);
    void ShowRow(int milestone, bool isReached) {
        if (static_cast<std::size_t>(milestone) < rows.size())
            rows[static_cast<std::size_t>(milestone)]->Show(isReached);
    }
    // Where the list stands to show one of them.
    Engine::Vec2 PlaceInList(int milestone) const;
    Engine::Routine GoOn(int before);

    std::string run;
    Engine::Handle<GenericTimer> timer;
    // The way from the last milestone to the next one.
    Engine::Handle<SeasonBadge> from, to;
    Engine::Handle<Engine::FillingBar> way;
    Engine::Handle<Engine::Label> wayText;
    // One of them is there: the second once the pass is bought.
    Engine::Handle<Engine::SceneObject> activateButton, active;

    Engine::Handle<Engine::ScrollView> list;
    Engine::Handle<Engine::SceneObject> milestones;
    Engine::Template<SeasonMilestone> rowTemplate;
    std::vector<SeasonMilestone*> rows;
    // Runs down beside all milestones.
    Engine::Handle<Engine::FillingBar> track;
    // At its end the last gift is seen once more.
    Engine::Handle<Engine::Image> lastPrize;
    Engine::Handle<Vuderaz::Localization::LocalizedText> lastText;
    Engine::Handle<Engine::SceneObject> lastLock;

    // The first time.
    Engine::Handle<Engine::Spotlight> lesson;
    Engine::Handle<Rivoze::Source::Match3::LessonFinger> finger;
    Engine::Handle<Engine::SceneObject> infoButton;
};

}  // namespace Game
