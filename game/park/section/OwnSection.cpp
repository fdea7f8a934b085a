#include "game/park/section/OwnSection.h"

#include "game/park/Park.h"
#include "game/park/gains/Gains.h"
#include "game/state/GlobalManager.h"

namespace Game {

namespace {

// The player's section stays in memory during levels, so that home stands at once, and the next one comes
// while a finished one is celebrated.
class KeptLooks : public Engine::Singleton<KeptLooks> {
public:
    std::shared_ptr<const SectionLook> own, next;
};

}  // namespace

void OwnSection::WhenCreated() {
    Show();
    Park& park = Park::Instance();
    const Engine::Handle<OwnSection> self(this);
    const auto showBuilt = [this](int item) { ShowBuilt(item); };
    park.built.Subscribe(self, showBuilt);
    park.repaired.Subscribe(self, showBuilt);
    park.replaced.Subscribe(self, [this] { Show(); });
}

void OwnSection::ShowBuilt(int item) {
    view->ShowBuilt(item, Park::Instance().Buildings()[item]);
    // It comes out of the bang.
    constexpr float untilItIsSeen = 0.8f;
    After(untilItIsSeen, [this, item] { Gains::ShowStar(view->PlotAt(item).Object().Position()); });

    const Park& park = Park::Instance();
    if (!park.IsSectionCompleted()) return;
    const Rules::Parks& parks = GlobalManager::Instance().rules.parks;
    if (const auto* next = parks.SectionAt(parks.NextPlace(park.Place())))
        KeptLooks::Instance().next = SectionLook::Load(next->name);
}

void OwnSection::ShowHit(int item) {
    view->ShowHit(item, Park::Instance().Buildings()[item]);
    ShowAttacker(item);
}

void OwnSection::ShowAttacker(int item) {
    view->PlotAt(item).ShowAttacker(Park::Instance().AttackerOf(item));
}

void OwnSection::Show() {
    const Park& park = Park::Instance();
    view->Show(park.Section(), park.Buildings());
    for (int item = 0; item < static_cast<int>(park.Buildings().size()); ++item) ShowAttacker(item);
    KeptLooks::Instance().own = view->Look();
    KeptLooks::Instance().next = nullptr;
}

}  // namespace Game
