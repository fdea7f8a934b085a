#include "game/park/building/ParkMapScreen.h"

#include <algorithm>

#include "engine/core/Journal.h"
#include "engine/ui/Input.h"
#include "game/park/Park.h"
#include "game/state/GlobalManager.h"
#include "game/ui/GenericPopupWithText.h"
#include "game/ui/NumberText.h"
#include "localization/Localizer.h"

namespace Game {

namespace {

using Rules::ParkPlace;

const Rules::Parks& Parks() { return GlobalManager::Instance().rules.parks; }

}  // namespace

void ParkMapScreen::WhenEnabled() {
    auto opened = Engine::Sprites::Current().Open("attractions/Map");
    if (opened) {
        pictures = *opened;
    } else {
        Engine::LogError("The map has no pictures: " + Engine::Describe(opened.error()));
    }
    stars->SetText(NumberText(Park::Instance().Stars()));
}

void ParkMapScreen::WhenDisabled() {
    for (const auto& row : scroll->content->Object().Children()) row->Destroy();
    isLaid = false;
    pictures.reset();
}

void ParkMapScreen::Lay() {
    isLaid = true;
    current = previous = nullptr;
    for (int park = 0; park < std::min(Parks().Count(), Park::Instance().OpenParks()); ++park) AddPark(park);
    // Where nothing is left to build.
    AddPark(Parks().Count());
    const SectionIconElement* first = comingFrom && previous ? previous.Get() : current.Get();
    if (first) ScrollToCenter(*first, 0);
}

void ParkMapScreen::AddPark(int park) {
    const Rules::ParkInfo& info = Parks().ParkAt(park);
    // Its file is broken.
    if (info.sections.empty()) return;
    // The first park and its only section have the same name, and the last one stands for all.
    if (park > 0 && park < Parks().Count()) {
        Engine::SceneObject& header = Engine::Templates::Current().Make(parkIcon, &scroll->content->Object());
        header.GetInChildren<Vuderaz::Localization::LocalizedText>()->SetText(info.name);
    }
    const int sections = static_cast<int>(info.sections.size());
    const ParkPlace player = Park::Instance().Place();
    const auto standsAlone = [&](int section) { return ParkPlace{park, section} == player; };
    for (int section = 0; section < sections;) {
        const bool isPair = section + 1 < sections && !standsAlone(section) && !standsAlone(section + 1);
        AddRow(park, section, isPair ? 2 : 1);
        section += isPair ? 2 : 1;
    }
}

void ParkMapScreen::AddRow(int park, int firstSection, int count) {
    Engine::SceneObject& place = (count > 1 ? row : singleRow).Make(&scroll->content->Object()).Object();
    for (int section = firstSection; section < firstSection + count; ++section)
        AddSection(place, {park, section});
}

SectionIconElement& ParkMapScreen::AddSection(Engine::SceneObject& place, ParkPlace at) {
    const ParkPlace player = Park::Instance().Place();
    const bool isCurrent = at == player;
    const bool isBefore = std::pair(at.park, at.section) < std::pair(player.park, player.section);
    const auto& look = isCurrent ? currentSection : isBefore ? section : lockedSection;
    SectionIconElement& added = look.Make(&place);
    added.SetupWithSectionData(*Parks().SectionAt(at));
    const bool isNews = comingFrom && (isCurrent || at == comingFrom);
    using enum SectionIconState;
    added.SetState(isNews      ? isCurrent ? Locked : Current
                   : isCurrent ? Current
                   : isBefore  ? Done
                               : Locked,
                   Park::Instance().Stages());
    if (isCurrent) {
        current = added;
        added.WhenBuildPressed([this] { Build(); });
    }
    if (at == comingFrom) previous = added;
    return added;
}

float ParkMapScreen::WayTo(const SectionIconElement& element) const {
    const auto corners = Engine::UiRect::Of(element.Object())->WorldCorners();
    const auto view = scroll->View().WorldCorners();
    return (corners[0].y + corners[1].y - view[0].y - view[1].y) / 2 / (view[1].y - view[0].y);
}

void ParkMapScreen::ScrollToCenter(const SectionIconElement& element, float seconds) {
    const float hidden = scroll->HiddenSize().y;
    if (hidden <= 0) return;
    const float way = WayTo(element) * scroll->View().Size().y;
    const Engine::Vec2 position{0, Engine::Clamp01(scroll->NormalizedPosition().y + way / hidden)};
    seconds > 0 ? scroll->ScrollTo(position, seconds, Engine::Easing::InOutQuad)
                : scroll->SetNormalizedPosition(position);
}

void ParkMapScreen::EveryFrame() {
    if (!isLaid) Lay();
    constexpr float outOfSight = 0.6f;
    const float way = current && !comingFrom ? WayTo(*current) : 0;
    topButton->SetActive(way > outOfSight);
    bottomButton->SetActive(way < -outOfSight);
}

void ParkMapScreen::GoBack() {
    if (current) ScrollToCenter(*current, 0.5f);
}

void ParkMapScreen::Explain() {
    using Vuderaz::Localization::Localizer;
    GenericPopupWithText::Tell(Localizer::Localize("park_rewards"),
                               Localizer::Localize("complete_park_sections"));
}

Engine::Routine ParkMapScreen::LeadOn() {
    Engine::RoutineHandle showing = Start(ShowWayOn());
    do co_await Engine::NextFrame();
    while (showing.IsRunning() && !Engine::Input::Current().PressBegan());
    showing.Stop();
    comingFrom.reset();
}

Engine::Routine ParkMapScreen::ShowWayOn() {
    co_await Engine::Seconds(0.3);
    if (previous) previous->Celebrate(SectionIconState::Done);
    co_await Engine::Seconds(1.3);
    if (current) {
        ScrollToCenter(*current, 0.8f);
        co_await Engine::Seconds(1);
        current->Celebrate(SectionIconState::Current);
        co_await Engine::Seconds(2);
    }
}

void ParkMapScreen::Build() {
    HomePage& page = *Get<HomePage>();
    page.Leave();
    page.OpenDialog("park/BuildMenu");
}

}  // namespace Game
