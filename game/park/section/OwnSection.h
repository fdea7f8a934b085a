#pragma once

#include "game/park/section/SectionView.h"

namespace Game {

// Shows the player's own section, and what is built in it. When the player moves on, it stays as it is until
// the map hides how it changes.
class OwnSection : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&OwnSection::view>(); }

    // Home will soon be shown, and its pictures can be read meanwhile.
    static void Expect();

    SectionView& View() const { return *view; }
    // As it stands now.
    void Show();
    // An attraction was damaged, which is seen only now.
    void ShowHit(int item);

    void WhenCreated() override;

private:
    void ShowStanding();
    // On a slow network. Nothing stands in for the player's own section.
    Engine::Routine AwaitSection();
    void ShowBuilt(int item);
    void ShowAttacker(int item);
    // Of what could be begun now.
    void ShowPrices();

    Engine::Handle<SectionView> view;
    Rules::ParkPlace shown;
};

}  // namespace Game
