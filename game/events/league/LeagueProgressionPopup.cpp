#include "game/events/league/LeagueProgressionPopup.h"

#include <algorithm>
#include <ranges>

#include "engine/animation/Tweens.h"
#include "engine/async/Waits.h"
#include "game/events/league/LeaguesManager.h"
#include "game/events/league/ResultLook.h"
#include "game/scenes/BaseScene.h"
#include "game/sound/Sfx.h"

namespace Game {

LeagueProgressionPopup* LeagueProgressionPopup::Show(const LeagueOutcome& outcome) {
    return BaseScene::CurrentScene->OpenPopup<LeagueProgressionPopup>(
        "events/league/Ladder", [&](LeagueProgressionPopup& ladder) {
            ladder.playerDivision = outcome.from;
            ladder.nextDivision = outcome.to;
            ResultLook::Of(outcome.result).Show(*ladder.ribbon, *ladder.title);
            ladder.closeButton->SetActive(false);
        });
}

void LeagueProgressionPopup::WhenCreated() {
    Popup::WhenCreated();
    playerDivision = LeaguesManager::Instance().PlayerLeagueData().division();
    for (const Division& division :
         std::views::reverse(LeaguesDivisionsData::Instance().GetEnableDivisions())) {
        ladder.push_back(&rung.Make(rungs.Get()));
        ladder.back()->Setup(division);
    }
    // It stands before them.
    player->SetParent(rungs.Get());
    arrow->Object().SetActive(false);
}

void LeagueProgressionPopup::FirstFrame() {
    if (ladder.empty()) return Close();
    const LeaguesDivisionUIContainer& own = RungOf(playerDivision);
    PlaceBeside(own);
    scrollRect->SetNormalizedPosition(ViewOf(own));
    if (nextDivision != protos::LeagueDivision()) Start(Climb(nextDivision));
}

LeaguesDivisionUIContainer& LeagueProgressionPopup::RungOf(protos::LeagueDivision division) const {
    const auto found = std::ranges::find(ladder, division, &LeaguesDivisionUIContainer::Id);
    return found == ladder.end() ? *ladder.back() : **found;
}

Engine::Vec2 LeagueProgressionPopup::ViewOf(const LeaguesDivisionUIContainer& at) const {
    const float hidden = std::max(1.0f, scrollRect->HiddenSize().y), seen = scrollRect->View().Size().y;
    const float fromBottom = hidden + seen + at.Object().LocalPosition().y;
    return {0, std::clamp((fromBottom - seen / 2) / hidden, 0.0f, 1.0f)};
}

void LeagueProgressionPopup::PlaceBeside(const LeaguesDivisionUIContainer& at) {
    const Engine::Vec3 place = player->LocalPosition();
    player->SetLocalPosition({place.x, at.Object().LocalPosition().y, place.z});
    for (LeaguesDivisionUIContainer* one : ladder) one->SetOwn(one == &at);
}

Engine::Routine LeagueProgressionPopup::Climb(protos::LeagueDivision to) {
    const LeaguesDivisionUIContainer& from = RungOf(playerDivision);
    const LeaguesDivisionUIContainer& next = RungOf(to);
    const bool isUp = next.Object().LocalPosition().y > from.Object().LocalPosition().y;
    arrow->Object().SetActive(true);
    arrow->SetSprite(isUp ? "things/arrow-up" : "things/arrow-demoted");
    co_await Engine::Seconds(1.1);
    constexpr float seconds = 1;
    PlaySFX("sfx_celebration_league_points");
    scrollRect->ScrollTo(ViewOf(next), seconds, Engine::Easing::InOutQuad);
    const Engine::Vec3 start = player->LocalPosition();
    const auto climb = [this, start](float y) { player->SetLocalPosition({start.x, y, start.z}); };
    Engine::Tweens::Current()
        .Value(start.y, next.Object().LocalPosition().y, seconds, climb, this)
        .Ease(Engine::Easing::InOutQuad);
    co_await Engine::Seconds(seconds);
    arrow->Object().SetActive(false);
    PlaceBeside(next);
    co_await Engine::Seconds(1);
    Close();
}

}  // namespace Game
