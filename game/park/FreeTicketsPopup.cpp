#include "game/park/FreeTicketsPopup.h"

#include "engine/scene/Templates.h"
#include "game/park/FreeTickets.h"
#include "game/park/building/ParkNames.h"
#include "game/park/gains/Gains.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"
#include "game/utils/NumberLocalizationExtensions.h"
#include "protocol/reward.pb.h"

namespace Game {

using Vuderaz::Localization::LocalizedText;

namespace {

std::string Text(int number) {
    return Rivoze::Global::Scripts::Utils::NumberLocalizationExtensions::LocalizeIntegralNoDecimals(number);
}

void ShowTickets(Engine::SceneObject& row, int tickets) {
    row.Find("Tickets")->Get<Engine::Label>()->SetText("+" + Text(tickets));
}

}  // namespace

void FreeTicketsPopup::WhenCreated() {
    Popup::WhenCreated();
    const FreeTickets& tickets = FreeTickets::Instance();
    AddSections();
    ShowTickets(*office, tickets.FromOffice());
    office->Find("Detail")->Get<LocalizedText>()->SetText("level_number",
                                                          GlobalManager::Instance().GetLevelLoadNumber());
    days->SetText("day_number", tickets.Days());
    percentage->SetText("+" + std::to_string(tickets.DaysPercentage()) + "%");
    extra->SetText("+" + Text(tickets.FromDays()));
    total->SetText(Text(tickets.Amount()));
    UpdateState();
}

void FreeTicketsPopup::AddSections() {
    for (const CompletedSectionInfo& section : GlobalManager::Instance().playerData.completedSections.Get()) {
        Engine::SceneObject& row = Engine::Templates::Current().Make("park/TicketSource", rows.Get());
        // Below what is still to be built.
        row.SetSiblingIndex(1);
        row.Find("Name")->Get<LocalizedText>()->SetText(ParkNames::Section({.name = section.name}));
        ShowTickets(row, section.ticketHarvest);
    }
}

void FreeTicketsPopup::UpdateState() {
    const FreeTickets& tickets = FreeTickets::Instance();
    const bool areReady = tickets.AreReady();
    collectButton->SetActive(areReady);
    timerGroup->SetActive(!areReady);
    if (!areReady) timer->Setup(tickets.ReadyAt(), [this] { UpdateState(); });
}

void FreeTicketsPopup::Collect() { Start(Fetch()); }

Engine::Routine FreeTicketsPopup::Fetch() {
    const Engine::Task<Engine::Result<>> collecting = FreeTickets::Instance().Collect();
    const Engine::Result<> collected = co_await collecting;
    if (!collected) co_return UpdateState();
    PlaySFX("sfx_ui_btn_collect_money");
    Gains::Collect(protos::AWARD_TICKETS, collectButton->Position());
    Close();
}

}  // namespace Game
