#include "game/park/building/BuildMenuController.h"

#include "engine/core/Format.h"
#include "engine/ui/Slider.h"
#include "engine/ui/motion/Motion.h"
#include "game/park/BusinessScene.h"
#include "game/park/Park.h"
#include "game/park/building/ParkNames.h"
#include "game/sound/Sfx.h"
#include "game/state/GlobalManager.h"

namespace Game {

namespace {

// What is being built is seen in the middle of the room above the panel.
constexpr Engine::Vec2 abovePanel{0, 500};
constexpr float nearer = 1.25f;
constexpr int landmark = 2;

}  // namespace

bool BuildMenuController::CanOpen() const { return !Park::Instance().Section().sectionItems.empty(); }

void BuildMenuController::WhenCreated() {
    Popup::WhenCreated();
    Park& park = Park::Instance();
    const Engine::Handle<BuildMenuController> self(this);
    park.built.Subscribe(self, [this](int item) { ShowBuilt(item); });
    park.repaired.Subscribe(self, [this](int item) { ShowBuilt(item); });
    // What others do meanwhile.
    park.damaged.Subscribe(self, [this](int) { UpdateRows(), UpdateProgression(); });
    park.replaced.Subscribe(self, [this] { Close(); });
    GlobalManager::Instance().playerData.coins.Subscribe(self, [this](int) { UpdateRows(); });
}

void BuildMenuController::FirstFrame() {
    const Rules::SectionInfo& section = Park::Instance().Section();
    parkName->SetText(ParkNames::Section(section));
    for (const Rules::SectionItem& item : section.sectionItems) {
        items.push_back(&row.Make(rows.Get()));
        items.back()->SetBuildItem(View().Look(), item.index);
    }
    progress->Get<Engine::Slider>()->SetRange(0, static_cast<float>(section.Stages()));
    UpdateProgression();
    View().LookAt(landmark, abovePanel, 1.1f);
}

void BuildMenuController::WhenDisabled() {
    Popup::WhenDisabled();
    View().LookAtAll();
}

SectionView& BuildMenuController::View() const {
    return Scene<Rivoze::Source::BusinessScene>().Section().View();
}

Engine::AnimatedButton* BuildMenuController::FirstOffer() const {
    for (const BuildingMenuItem* item : items) {
        if (Engine::AnimatedButton* button = item->BuyButton()) return button;
    }
    return nullptr;
}

void BuildMenuController::UpdateRows() {
    for (BuildingMenuItem* item : items) item->UpdateItem();
}

void BuildMenuController::UpdateProgression() {
    int stages = 0;
    for (const Rules::Building& building : Park::Instance().Buildings()) stages += building.Worth();
    progress->FillTo(static_cast<float>(stages));
    progressText->SetText(Engine::Format("{0} / {1}", stages, Park::Instance().Section().Stages()));
}

void BuildMenuController::ShowBuilt(int item) {
    View().LookAt(item, abovePanel, nearer, 0.3f);
    UpdateRows();
    UpdateProgression();
    Engine::Motion::Squash(progressText->Object());
}

}  // namespace Game
