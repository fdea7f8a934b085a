#include "game/park/section/OwnSection.h"

#include "game/park/Park.h"
#include "game/park/gains/Gains.h"

namespace Game {

void OwnSection::WhenCreated() {
    Show();
    Park& park = Park::Instance();
    const Engine::Handle<OwnSection> self(this);
    const auto showBuilt = [this](int item) { ShowBuilt(item); };
    park.built.Subscribe(self, showBuilt);
    park.repaired.Subscribe(self, showBuilt);
    park.damaged.Subscribe(self, [this](int) { Show(); });
    park.replaced.Subscribe(self, [this] { Show(); });
}

void OwnSection::ShowBuilt(int item) {
    view->ShowBuilt(item, Park::Instance().Buildings()[item]);
    // It comes out of the bang.
    constexpr float untilItIsSeen = 0.8f;
    After(untilItIsSeen, [this, item] { Gains::ShowStar(view->PlotAt(item).Object().Position()); });
}

void OwnSection::Show() { view->Show(Park::Instance().Section(), Park::Instance().Buildings()); }

}  // namespace Game
