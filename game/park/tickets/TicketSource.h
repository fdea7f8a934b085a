#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/ui/NumberText.h"
#include "localization/LocalizedText.h"

namespace Game {

// A row that tells what brings free tickets, and how many.
class TicketSource : public Engine::Component {
public:
    static auto Fields() {
        using Self = TicketSource;
        return Engine::Members<&Self::icon, &Self::name, &Self::tickets,
                               Engine::Optional(&Self::percentage)>();
    }

    void ShowTickets(int number) { tickets->SetText("+" + NumberText(number)); }
    // By which it raises what the ticket office gives.
    void ShowPercentage(int number) { percentage->SetText("+" + std::to_string(number) + "%"); }

    Engine::Handle<Engine::Image> icon;
    Engine::Handle<Vuderaz::Localization::LocalizedText> name;

private:
    Engine::Handle<Engine::Label> tickets, percentage;
};

}  // namespace Game
