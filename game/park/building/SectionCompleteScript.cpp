#include "game/park/building/SectionCompleteScript.h"

#include <functional>

#include "engine/core/Clock.h"
#include "engine/core/Journal.h"
#include "engine/ui/Input.h"
#include "game/park/HomeSequence.h"
#include "game/park/Park.h"
#include "game/park/gains/Gains.h"
#include "game/scenes/BaseScene.h"

namespace Game {

namespace {

Engine::Routine SecondsUnless(double seconds, std::function<bool()> isEnough) {
    const double end = Engine::Clock::Current().ScaledSeconds() + seconds;
    do co_await Engine::NextFrame();
    while (Engine::Clock::Current().ScaledSeconds() < end && !isEnough());
}

}  // namespace

bool SectionCompleteScript::IsDue() const { return Park::Instance().IsSectionCompleted(); }

Engine::Routine SectionCompleteScript::Show() {
    // The last stage is seen first, in the menu that has built it.
    PopupStack& dialogs = BaseScene::CurrentScene->Popups();
    co_await SecondsUnless(2, [&] { return !dialogs.AnyPopupOpen(); });
    while (dialogs.AnyPopupOpen()) {
        dialogs.CloseTopPopup();
        co_await Engine::Seconds(0.3);
    }
    // Somebody may have come by meanwhile.
    if (!Park::Instance().IsSectionCompleted()) co_return;
    host->Object().SetActive(false);
    const Rules::ParkPlace finished = Park::Instance().Place();
    co_await ShowChest();
    const bool hasMovedOn = Park::Instance().Place() != finished;
    if (hasMovedOn) {
        co_await ShowWayOn(finished);
    }
    host->Object().SetActive(true);
    if (!hasMovedOn) co_return;
    const Rules::SectionInfo& next = Park::Instance().Section();
    // Whose file is broken has no name either, and is no end.
    if (!next.name.empty()) Start(Ask(next.sectionItems.empty() ? "end_of_content" : "section_begins"));
}

// What the last level has brought may have waited while the player built, and flies first.
Engine::Routine SectionCompleteScript::Ask(std::string question) {
    const HomeSequence& home = *Object().GetInParents<HomeSequence>();
    while (home.Current()) co_await Engine::NextFrame();
    host->Say(question);
}

Engine::Routine SectionCompleteScript::ShowChest() {
    const Engine::Handle<SectionCompleteChest> chest =
        BaseScene::CurrentScene->OpenPopup<SectionCompleteChest>("park/SectionComplete");
    if (!chest) co_return;
    controls->SetActive(false);
    chest->onClose.AddListener([this, chest] { CollectAwards(*chest); });
    co_await Popup::UntilClosed(chest);
    // By then all has landed. Who taps is in a hurry.
    co_await SecondsUnless(2, [] { return Engine::Input::Current().PressBegan(); });
    MoveOn();
}

void SectionCompleteScript::MoveOn() {
    if (!Park::Instance().IsSectionCompleted()) return;
    if (const auto movedOn = Park::Instance().MoveOn(); !movedOn)
        Engine::LogError("The park stays where it is: " + Engine::Describe(movedOn.error()));
}

void SectionCompleteScript::CollectAwards(const SectionCompleteChest& chest) {
    controls->SetActive(true);
    // They fly to where home keeps them. The first to land books them all.
    for (const RewardCard* card : chest.Awards())
        Gains::Show(card->Kind(), card->Amount(), card->Object().Position(), MoveOn);
}

Engine::Routine SectionCompleteScript::ShowWayOn(Rules::ParkPlace from) {
    map->ComeFrom(from);
    map->Get<HomePage>()->Open();
    // The map hides how the park changes.
    co_await Engine::Seconds(0.4);
    section->Show();
    co_await map->LeadOn();
    map->Get<HomePage>()->Leave();
    co_await Engine::Seconds(0.4);
}

}  // namespace Game
