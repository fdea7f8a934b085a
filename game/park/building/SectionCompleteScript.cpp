#include "game/park/building/SectionCompleteScript.h"

#include "engine/core/Journal.h"
#include "game/park/HomeSequence.h"
#include "game/park/Park.h"
#include "game/park/gains/Gains.h"
#include "game/scenes/BaseScene.h"

namespace Game {

bool SectionCompleteScript::IsDue() const { return Park::Instance().IsSectionCompleted(); }

Engine::Routine SectionCompleteScript::Show() {
    // The last stage is seen first.
    co_await Engine::Seconds(2);
    PopupStack& dialogs = BaseScene::CurrentScene->Popups();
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
    // By then all has landed and was counted.
    co_await Engine::Seconds(2);
}

void SectionCompleteScript::CollectAwards(const SectionCompleteChest& chest) {
    controls->SetActive(true);
    // They fly to where home keeps them. The first to land books them all, and the way on.
    std::function<void()> book = [] {
        if (const auto movedOn = Park::Instance().MoveOn(); !movedOn)
            Engine::LogError("The park stays where it is: " + Engine::Describe(movedOn.error()));
    };
    for (const RewardCard* card : chest.Awards())
        Gains::Show(card->Kind(), card->Amount(), card->Object().Position(), std::exchange(book, {}));
    if (book) book();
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
