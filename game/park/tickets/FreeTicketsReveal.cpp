#include "game/park/tickets/FreeTicketsReveal.h"

#include <algorithm>
#include <array>

#include "engine/core/Clock.h"
#include "engine/ui/Input.h"
#include "engine/ui/motion/Motion.h"
#include "game/park/gains/Gains.h"
#include "game/scenes/BaseScene.h"
#include "game/sound/Sfx.h"
#include "protocol/reward.pb.h"

namespace Game {

void FreeTicketsReveal::Reveal(const FreeTicketParts& tickets) {
    PlaySFX("sfx_ui_btn_collect_money");
    BaseScene::CurrentScene->OpenPopup<FreeTicketsReveal>(
        "park/FreeTicketsReveal",
        [&tickets](FreeTicketsReveal& dialog) { dialog.Start(dialog.CountUp(tickets)); });
}

Engine::Routine FreeTicketsReveal::CountUp(FreeTicketParts tickets) {
    struct Part {
        TicketSource& row;
        int amount;
        float seconds;       // that it is looked at
        int percentage = 0;  // by which it raises the office's
    };
    const std::array parts{Part{*office, tickets.fromOffice, 1.7f},
                           Part{*sections, tickets.fromSections, 1.8f},
                           Part{*days, tickets.fromDays, 1, tickets.percentage},
                           Part{*pass, tickets.fromPass, 1, tickets.bonuses.pass},
                           Part{*league, tickets.fromLeague, 1, tickets.bonuses.league}};
    days->name->SetText("day_number", tickets.days);
    for (const Part& part : parts) part.row.Object().SetActive(false);
    // There is room for all of them.
    const auto missing = std::ranges::count(parts, 0, &Part::amount);
    panel->SetHeight(panel->Size().y -
                     static_cast<float>(missing) * Engine::UiRect::Of(office->Object())->Size().y);

    co_await Engine::Seconds(0.4);
    int total = 0;
    for (const Part& part : parts) {
        if (part.amount == 0) continue;
        part.row.ShowTickets(part.amount);
        if (part.percentage > 0) part.row.ShowPercentage(part.percentage);
        part.row.Object().SetActive(true);
        Engine::Motion::Appear(part.row.Object());
        prizeNumberText->Show(total += part.amount);
        co_await Pause(part.seconds);
    }
    Gains::Collect(protos::AWARD_TICKETS, prizeNumberText->Object().Position());
    Close();
}

Engine::Routine FreeTicketsReveal::Pause(float seconds) {
    const double end = Engine::Clock::Current().ScaledSeconds() + seconds;
    // The touch that ended the last one doesn't count again.
    do {
        co_await Engine::NextFrame();
    } while (Engine::Clock::Current().ScaledSeconds() < end && !Engine::Input::Current().PressBegan());
}

}  // namespace Game
