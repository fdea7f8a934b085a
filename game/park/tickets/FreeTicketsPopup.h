#pragma once

#include "engine/draw/Sprites.h"
#include "engine/scene/Templates.h"
#include "engine/ui/UiRect.h"
#include "game/park/tickets/TicketSource.h"
#include "game/scenes/Popup.h"
#include "game/ui/GenericTimer.h"

namespace Game {

// Tells what makes up the free tickets, and when the next ones are there.
class FreeTicketsPopup : public Popup {
public:
    static auto Fields() {
        using Self = FreeTicketsPopup;
        return Popup::Fields() +
               Engine::Members<&Self::panel, &Self::rows, &Self::office, &Self::level, &Self::nextArea,
                               &Self::source, &Self::bonus, &Self::days, &Self::percentage, &Self::extra,
                               &Self::total, &Self::timer, &Self::timerGroup, &Self::collectButton>();
    }
    static auto Operations() { return Popup::Operations() + Engine::Members<&FreeTicketsPopup::Collect>(); }

    void Collect();
    // Shows how the section that was finished last joins the list, and closes. Promised to other programs.
    static void ShowNewSection();

    void WhenCreated() override;

private:
    void AddSections();
    // What the office gives on top.
    void AddBonus(const std::string& nameKey, Engine::Name picture, int percentage, int tickets);
    // Those who have built little yet see no empty room.
    void FitAround(int sources);
    void UpdateState();
    Engine::Routine Fetch();
    Engine::Routine Unlock();

    Engine::Handle<Engine::UiRect> panel;
    // The office comes first, as it brings most; then the sections, the newest on top.
    Engine::Handle<Engine::SceneObject> rows;
    Engine::Handle<TicketSource> office, newest;
    Engine::Handle<Vuderaz::Localization::LocalizedText> level, days;  // the player's level is the office's
    Engine::Handle<Engine::SceneObject> nextArea;  // what it would bring, as long as there is one
    Engine::Template<TicketSource> source, bonus;
    Engine::Handle<Engine::Label> percentage, extra, total;
    Engine::Handle<GenericTimer> timer;
    Engine::Handle<Engine::SceneObject> timerGroup, collectButton;  // one of them is there
    // Of the sections, in memory as long as they are shown.
    std::shared_ptr<const Engine::Sprites::Bundle> pictures;
};

}  // namespace Game
