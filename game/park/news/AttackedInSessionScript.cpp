#include "game/park/news/AttackedInSessionScript.h"

#include "engine/async/Waits.h"
#include "game/sound/Sfx.h"

namespace Game {

void AttackedInSessionScript::TriggerAttackedSequence(const Visit& attack, OwnSection& section) {
    opponentLabel->SetText("attacked_title", attack.action.playerName);
    opponentImage->Show(attack.action.Picture());
    Start(AttackedSequence(attack, Engine::Handle(section)));
}

Engine::Routine AttackedInSessionScript::AttackedSequence(Visit attack, Engine::Handle<OwnSection> section) {
    const bool isBlocked = attack.action.type == NewsFeedActionType::ATTACK_FAILED;
    SectionView& park = section->View();
    constexpr Engine::Vec2 place{0, 260};
    constexpr float nearer = 1.42f, secondsToGetThere = 0.7f;
    park.LookAt(attack.item, place, nearer, secondsToGetThere);
    co_await Engine::Seconds(secondsToGetThere);

    blow->Object().SetPosition(park.PlotAt(attack.item).TapArea().Object().Position());
    blow->Object().SetActive(true);
    co_await Engine::Seconds(0.9);
    co_await blow->Fall(isBlocked);
    section->Get<Engine::Animator>()->Play(isBlocked ? "Trembles" : "Shakes");
    if (!isBlocked) section->ShowHit(attack.item);
    co_await Engine::Seconds(0.8);

    PlaySFX(isBlocked ? "sfx_ui_attacked_blocked_banner_start" : "sfx_ui_attacked_success_banner_start");
    Get<Engine::Animator>()->Play("Ends");
    result->Say(isBlocked ? "attack_blocked_message" : "shut_down_attraction", attack.action.playerName);
}

}  // namespace Game
