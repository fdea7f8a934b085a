#pragma once

#include "game/park/news/Visit.h"
#include "game/park/section/Blow.h"
#include "game/park/section/OwnSection.h"
#include "game/scenes/Popup.h"
#include "game/ui/HostBubble.h"
#include "game/ui/PlayerPicture.h"

namespace Game {

// Somebody attacks the player's park, who sees how it ends.
class AttackedInSessionScript : public Popup {
public:
    static auto Fields() {
        using Self = AttackedInSessionScript;
        return Popup::Fields() +
               Engine::Members<&Self::opponentLabel, &Self::opponentImage, &Self::blow, &Self::result>();
    }

    // It is booked already.
    void TriggerAttackedSequence(const Visit& attack, OwnSection& section);

    // The park is to be seen.
    bool RequiresBackgroundPanelBlock() const override { return false; }

private:
    Engine::Routine AttackedSequence(Visit attack, Engine::Handle<OwnSection> section);

    Engine::Handle<Vuderaz::Localization::LocalizedText> opponentLabel;
    Engine::Handle<PlayerPicture> opponentImage;
    Engine::Handle<Blow> blow;
    // The host, who tells what came of it, and the way on.
    Engine::Handle<HostBubble> result;
};

}  // namespace Game
