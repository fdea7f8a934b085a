#include "game/attack/OpponentScene.h"

#include <algorithm>
#include <utility>

#include "engine/core/Format.h"
#include "engine/core/Journal.h"
#include "engine/storage/AssetCatalog.h"
#include "game/attack/NextVisit.h"
#include "game/attack/RevengeFriendsPopup.h"
#include "game/park/HomeSequence.h"
#include "game/park/gains/Gains.h"
#include "game/park/profile/Profile.h"
#include "game/park/section/SectionDownload.h"
#include "game/scenes/Transition.h"
#include "game/sound/Sfx.h"
#include "game/state/FeatureNames.h"
#include "game/state/GlobalManager.h"
#include "game/state/PlayerBin.h"
#include "game/ui/GenericPopupWithText.h"
#include "game/ui/LoadingWheel.h"
#include "game/ui/NumberText.h"
#include "localization/Localizer.h"
#include "protocol/reward.pb.h"

namespace Game {

using Vuderaz::Localization::Localizer;

namespace {

// Bots of this device have no id.
bool IsSame(const Rival& one, const Rival& other) {
    return one.playerId == other.playerId && one.name == other.name;
}

// How many times the bin is full.
int AttackMultiplier() {
    const PlayerBin bin = PlayerBin::Of(FeatureNames::Attack, GlobalManager::Instance().playerData);
    return Rules::BinAwardInfo::CalculateAwards(bin.level.Get(), bin.waiting.Get(), bin.size.Get())
        .multiplier;
}

}  // namespace

void OpponentScene::Visit(Rival rival) {
    NextVisit::Instance().rival = std::move(rival);
    Transition::LoadLevelBehind("attack/OnTheWay", "AttackScene", 1);
}

void OpponentScene::WhenCreated() {
    BaseScene::WhenCreated();
    rival = std::exchange(NextVisit::Instance().rival, std::nullopt);
    if (!rival) return;
    ShowRival();
    ShowTargets();
}

void OpponentScene::FirstFrame() {
    if (!rival) return OnHomeClick();
    // The attack may have been made there.
    LeaveOnceElsewhere(*this, [this] { OnHomeClick(); });
    Start(AwaitSection());
    host->Say("attack_hint");
    // The first time there is enough to see.
    if (firstAttackComplete.Get() != 0) Start(LookForOthers());
    firstAttackComplete.Set(1);
}

void OpponentScene::ShowRival() {
    section->Show(rival->Section(), rival->buildings);
    opponentName->SetText("rival_park", rival->name);
    profileImage->Show(rival->picture);
    stars->SetText(NumberText(rival->stars));
    const int multiplier = AttackMultiplier();
    attackIcon->Object().Parent()->SetActive(multiplier > 1);
    attackIcon->SetText(Engine::Format("{0}x", multiplier));
}

Engine::Routine OpponentScene::AwaitSection() {
    const auto measuring =
        Engine::AssetCatalog::Current().DownloadSize({SectionDownload::KeyOf(rival->place)});
    if (co_await measuring == 0) co_return;
    section->HideAttractions();
    constexpr float patience = 3;
    const Engine::Task<bool> loading = SectionDownload::Await(rival->place, patience);
    LoadingWheel::ShowDuring(loading);
    const bool isThere = co_await loading;
    Rules::SectionInfo shown = rival->Section();
    if (!isThere) {
        Engine::Breadcrumb("Timeout reached - loading fallback section");
        // Looks like the first park, and stays so.
        shown.name = GlobalManager::Instance().rules.parks.SectionAt({0, 0})->name;
    }
    section->Show(shown, rival->buildings);
}

void OpponentScene::ShowTargets() {
    for (int item = 0; item < static_cast<int>(rival->buildings.size()); ++item) {
        const bool stands = rival->buildings[item].level > 0;
        targets.emplace_back(stands ? &target.Make(&section->PlotAt(item).Object()) : nullptr);
    }
    section->WhenTapped([this](int item) { OnAttackItemClicked(item); });
}

// --- Somebody else

Engine::Routine OpponentScene::LookForOthers() {
    const auto isHere = [this](const Rival& other) { return IsSame(other, *rival); };
    // Where few players live, the same one comes by again and again.
    constexpr int attempts = 5;
    for (int i = 0; i < attempts && !others.stranger; ++i) {
        const Engine::Result<OtherRivals> found = co_await AttackReferee::Instance().FindOtherRivals();
        if (!found) break;
        others = *found;
        if (others.stranger && isHere(*others.stranger)) others.stranger.reset();
    }
    std::erase_if(others.attackers, isHere);
    std::erase_if(others.friends, isHere);
    const bool isAnybodyThere = others.stranger || !others.attackers.empty() || !others.friends.empty();
    changeOpponentButton->SetActive(!attackHappened && isAnybodyThere);
}

void OpponentScene::OnRevengeButtonClicked() {
    OpenPopup<RevengeFriendsPopup>("attack/Rivals", [this](RevengeFriendsPopup& popup) {
        popup.Populate(others);
        popup.onChosen = [](const Rival& chosen) { Visit(chosen); };
    });
}

// --- The blow

void OpponentScene::OnAttackItemClicked(int item) {
    // Who has just chosen somebody else is on the way there.
    if (!targets.at(static_cast<std::size_t>(item)) || Transition::IsUnderWay()) return;
    if (std::exchange(attackHappened, true)) return;
    changeOpponentButton->SetActive(false);
    Start(AttackSequence(item));
}

Engine::Routine OpponentScene::AttackSequence(int item) {
    const auto striking = AttackReferee::Instance().Strike(*rival, item);
    PlaySFX("sfx_mot_duck_attack_transition");
    for (std::size_t i = 0; i < targets.size(); ++i) {
        if (targets[i]) targets[i]->Play(static_cast<int>(i) == item ? "Picked" : "Gone");
    }
    Get<Engine::Animator>()->Play("Strikes");
    constexpr Engine::Vec2 place{0, 320};
    constexpr float nearer = 1.42f, secondsToGetThere = 0.6f;
    section->LookAt(item, place, nearer, secondsToGetThere);
    co_await Engine::Seconds(secondsToGetThere);

    blow->Object().SetPosition(targets[item]->Object().Position());
    blow->Object().SetActive(true);
    blow->Aim();
    constexpr double patience = 6;
    const double latest = Engine::Clock::Current().ScaledSeconds() + patience;
    while (!striking.IsDone() && Engine::Clock::Current().ScaledSeconds() < latest)
        co_await Engine::NextFrame();
    const bool isAnswered = striking.IsDone() && striking.Get();
    if (!isAnswered) {
        // Nothing is lost: either the blow still gets there, or the bin is still full.
        auto* told = GenericPopupWithText::Tell(Localizer::Localize("connection_error_title"),
                                                Localizer::Localize("attack_waits"),
                                                {{.text = Localizer::Localize("continue")}});
        if (!told) co_return OnHomeClick();
        told->onClose.AddListener(Engine::Handle(*this), [this] { OnHomeClick(); });
        co_return;
    }

    const Rules::AttackResult result = *striking.Get();
    co_await blow->Fall(!result.success);
    section->Get<Engine::Animator>()->Play(result.success ? "Shakes" : "Trembles");
    if (result.success) {
        Rules::Building& struck = rival->buildings[item];
        struck.TakeHit();
        section->ShowHit(item, struck);
        section->PlotAt(item).ShowAttacker(Profile::Instance().PictureName());
    }
    co_await Engine::Seconds(0.7);
    ShowResult(result, item);
}

void OpponentScene::ShowResult(const Rules::AttackResult& result, int item) {
    Get<Engine::Animator>()->Play("Ends");
    resultFigure->Gesture(result.success ? "Victory" : "Nervous");
    resultHost->Say(result.success ? "successful_shutdown" : "blocked_shutdown", rival->name);
    PlaySFX(result.success ? "sfx_ui_attacked_success_banner_start" : "sfx_ui_attacked_blocked_banner_start");
    coins->Show(result.coinAward);
    // They are the player's already, and count when they are seen to land, here or at home.
    Gains::Collect(protos::AWARD_COINS, section->PlotAt(item).Object().Position());
}

void OpponentScene::OnHomeClick() { Transition::LoadLevel("BusinessScene", 0.8f); }

}  // namespace Game
