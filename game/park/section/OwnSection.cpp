/*
 * Connects the park's state with the view of the player's section. Show draws everything anew and
 * remembers the place in `shown`; after that, events from the park and changes of the coins update
 * single plots or the prices. If the section's files still have to be fetched, AwaitSection hides
 * the attractions and draws them again afterwards. KeptLooks outlives this component and holds on
 * to the looks between visits.
 */
#include "game/park/section/OwnSection.h"

#include "engine/storage/AssetCatalog.h"
#include "game/park/Park.h"
#include "game/park/gains/Gains.h"
#include "game/park/section/SectionDownload.h"
#include "game/state/GlobalManager.h"
#include "game/ui/LoadingWheel.h"
#include "localization/Localization.h"

namespace Game {

namespace {

// The player's section stays in memory during levels, so that home stands at once, and the next one comes
// while a finished one is celebrated.
class KeptLooks : public Engine::Singleton<KeptLooks> {
public:
    // Held only to keep the looks alive: `own` for the section at home, `next` from the completion
    // of a section until Show runs again.
    std::shared_ptr<const SectionLook> own, next;
};

}  // namespace

// Asks for each attraction at the very stage that Plot will draw, so that the pictures read ahead
// are the ones needed.
void OwnSection::Expect() {
    const Park& park = Park::Instance();
    const auto look = SectionLook::Load(park.Section().name);
    const std::vector<Rules::Building> buildings = park.Buildings();
    for (const Rules::SectionItem& item : park.Section().sectionItems)
        look->Expect(item.index, Plot::PictureOf(item, buildings[item.index]));
    // Where there is nothing to build, everything is there.
    if (buildings.empty()) look->Expect(0, Attraction::lastStage);
    KeptLooks::Instance().own = look;
}

void OwnSection::WhenCreated() {
    // Comes before the subscriptions, so `shown` is set by the time an event calls ShowPrices.
    Show();
    Park& park = Park::Instance();
    const Engine::Handle<OwnSection> self(this);
    const auto showBuilt = [this](int item) { ShowBuilt(item); };
    park.built.Subscribe(self, showBuilt);
    park.repaired.Subscribe(self, showBuilt);
    park.replaced.Subscribe(self, [this] { Show(); });
    GlobalManager::Instance().playerData.coins.Subscribe(self, [this](int) { ShowPrices(); });
    // Their fractions are written differently.
    Vuderaz::Localization::Localization::Instance().languageChanged.Subscribe(self, [this] { ShowPrices(); });
}

void OwnSection::ShowBuilt(int item) {
    view->ShowBuilt(item, Park::Instance().Buildings()[item]);
    ShowPrices();
    // It comes out of the bang.
    constexpr float untilItIsSeen = 0.8f;
    // Bound to this component's own timer, and the position is read when the star appears, not
    // when the building was finished.
    After(untilItIsSeen, [this, item] { Gains::ShowStar(view->PlotAt(item).Object().Position()); });

    const Park& park = Park::Instance();
    if (!park.IsSectionCompleted()) return;
    const Rules::Parks& parks = GlobalManager::Instance().rules.parks;
    // There may be no section at the next place, in which case nothing is loaded ahead.
    if (const auto* next = parks.SectionAt(parks.NextPlace(park.Place()))) {
        KeptLooks::Instance().next = SectionLook::Load(next->name);
        // Slot 0 at stage 1 is the picture asked for ahead of the move.
        KeptLooks::Instance().next->Expect(0, 1);
    }
}

void OwnSection::ShowHit(int item) {
    view->ShowHit(item, Park::Instance().Buildings()[item]);
    ShowAttacker(item);
}

void OwnSection::ShowAttacker(int item) {
    view->PlotAt(item).ShowAttacker(Park::Instance().AttackerOf(item));
}

void OwnSection::ShowPrices() {
    const Park& park = Park::Instance();
    // The player has moved on, which is still to be seen.
    if (shown != park.Place()) return;
    const int coins = GlobalManager::Instance().playerData.coins.Get();
    const std::vector<Rules::Building> buildings = park.Buildings();
    for (const Rules::SectionItem& item : park.Section().sectionItems) {
        const int cost = park.CostOf(item.index);
        // A grey one is something to save for.
        const bool isNew = buildings[item.index] == Rules::Building();
        // Only a plot equal to an untouched building gets a price; the others get 0, which hides
        // the sign. With 500 coins, a cost of 500 still counts as payable.
        view->PlotAt(item.index).ShowPrice(isNew ? cost : 0, cost <= coins);
    }
}

void OwnSection::ShowStanding() {
    const Park& park = Park::Instance();
    view->Show(park.Section(), park.Buildings());
    for (int item = 0; item < static_cast<int>(park.Buildings().size()); ++item) ShowAttacker(item);
    // Must be set before ShowPrices, which returns early while `shown` differs from the park's
    // place.
    shown = park.Place();
    ShowPrices();
}

void OwnSection::Show() {
    ShowStanding();
    // The look now on view is taken over before `next` is let go, so it isn't dropped in between.
    KeptLooks::Instance().own = view->Look();
    KeptLooks::Instance().next = nullptr;
    Start(AwaitSection());
    SectionDownload::Preload(GlobalManager::Instance().rules.parks.NextPlace(shown));
}

Engine::Routine OwnSection::AwaitSection() {
    // A size of 0 means that nothing is left to fetch, and what Show has drawn can stay.
    if (co_await Engine::AssetCatalog::Current().DownloadSize({SectionDownload::KeyOf(shown)}) == 0)
        co_return;
    view->HideAttractions();
    const Engine::Task<> fetching = SectionDownload::Preload(shown);
    LoadingWheel::ShowDuring(fetching);
    co_await fetching;
    // Reads the park again, as something may have been built or damaged during the download.
    ShowStanding();
}

}  // namespace Game
