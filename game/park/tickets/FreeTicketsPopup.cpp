#include "game/park/tickets/FreeTicketsPopup.h"

#include <algorithm>

#include "engine/async/Waits.h"
#include "engine/ui/motion/Motion.h"
#include "game/park/building/ParkNames.h"
#include "game/park/gains/Gains.h"
#include "game/park/tickets/FreeTickets.h"
#include "game/scenes/BaseScene.h"
#include "game/sound/Sfx.h"
#include "game/state/AllBuilt.h"
#include "game/state/GlobalManager.h"
#include "game/state/LeaguesDivisionsData.h"
#include "game/ui/GenericToast.h"
#include "game/ui/LoadingWheel.h"
#include "protocol/reward.pb.h"

namespace Game {

void FreeTicketsPopup::WhenCreated() {
    Popup::WhenCreated();
    const FreeTicketParts parts = FreeTickets::Instance().Parts();
    AddSections();
    AddBonus("battle_pass", "things/battle-pass", parts.bonuses.pass, parts.fromPass);
    if (const Division* division = LeaguesDivisionsData::Instance().Own())
        AddBonus("league", division->badge, parts.bonuses.league, parts.fromLeague);
    nextArea->SetActive(!HasBuiltAll());
    FitAround(static_cast<int>(
        std::ranges::count_if(rows->Children(), [](const auto& row) { return row->IsActiveSelf(); })));
    office->ShowTickets(parts.fromOffice);
    level->SetTokens(GlobalManager::Instance().playerData.matchLevel.Get());
    days->SetTokens(parts.days);
    percentage->SetText("+" + std::to_string(parts.percentage) + "%");
    extra->SetText("+" + NumberText(parts.fromDays));
    total->SetText(NumberText(parts.Total()));
    UpdateState();
}

void FreeTicketsPopup::AddSections() {
    const auto& sections = GlobalManager::Instance().playerData.completedSections.Get();
    if (sections.empty()) return;
    auto opened = Engine::Sprites::Current().Open("attractions/Map");
    if (opened) pictures = *opened;
    for (const CompletedSectionInfo& section : sections) {
        TicketSource& row = source.Make(rows.Get());
        // Below the office and what is still to be built.
        row.Object().SetSiblingIndex(2);
        row.name->SetText(ParkNames::Section({.name = section.name}));
        if (pictures) row.icon->SetSprite("Map/" + section.name);
        row.ShowTickets(section.ticketHarvest);
        newest = row;
    }
}

void FreeTicketsPopup::AddBonus(const std::string& nameKey, Engine::Name picture, int percentage,
                                int tickets) {
    if (tickets == 0) return;
    TicketSource& row = bonus.Make(rows.Get());
    row.Object().SetSiblingIndex(1);
    row.icon->SetSprite(picture);
    row.name->SetText(nameKey);
    row.ShowPercentage(percentage);
    row.ShowTickets(tickets);
}

void FreeTicketsPopup::ShowNewSection() {
    BaseScene::CurrentScene->OpenPopup<FreeTicketsPopup>(
        "park/FreeTicketsInfo", [](FreeTicketsPopup& list) { list.Start(list.Unlock()); });
}

Engine::Routine FreeTicketsPopup::Unlock() {
    if (!newest) co_return;
    Engine::Image& icon = *newest->icon;
    const Engine::Name picture = icon.GetSprite();
    icon.SetSprite("ui/lock");
    co_await Engine::Seconds(1);
    PlaySFX("sfx_mot_chest_open");
    icon.SetSprite(picture);
    Engine::Motion::Appear(icon.Object());
    co_await Engine::Seconds(2);
    Close();
}

void FreeTicketsPopup::FitAround(int sources) {
    constexpr int room = 4;
    // More are scrolled, and a part of the next one says so.
    constexpr float rowHeight = 140, most = 4.5f;
    panel->SetHeight(panel->Size().y + (std::min(static_cast<float>(sources), most) - room) * rowHeight);
}

void FreeTicketsPopup::UpdateState() {
    const FreeTickets& tickets = FreeTickets::Instance();
    const bool areReady = tickets.AreReady();
    collectButton->SetActive(areReady);
    timerGroup->SetActive(!areReady);
    if (!areReady) timer->Setup(tickets.readyAt.Get(), [this] { UpdateState(); });
}

void FreeTicketsPopup::Collect() { Start(Fetch()); }

Engine::Routine FreeTicketsPopup::Fetch() {
    const Engine::Task<Engine::Result<FreeTicketParts>> collecting = FreeTickets::Instance().Collect();
    LoadingWheel::ShowDuring(collecting);
    const Engine::Result<FreeTicketParts> collected = co_await collecting;
    if (!collected) {
        if (FreeTickets::Instance().AreReady()) GenericToast::TellFailure();
        co_return UpdateState();
    }
    PlaySFX("sfx_ui_btn_collect_money");
    Gains::Collect(protos::AWARD_TICKETS, collectButton->Position());
    Close();
}

}  // namespace Game
