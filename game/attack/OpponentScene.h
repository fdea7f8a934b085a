#pragma once

#include <optional>
#include <vector>

#include "engine/ui/motion/RollingNumber.h"
#include "game/attack/AttackReferee.h"
#include "game/park/section/Blow.h"
#include "game/park/section/SectionView.h"
#include "game/scenes/BaseScene.h"
#include "game/state/Stored.h"
#include "game/ui/HostBubble.h"
#include "game/ui/PlayerPicture.h"

namespace Game {

// Another player's park. The player strikes one of its attractions and goes home with the coins.
class OpponentScene : public BaseScene {
public:
    static auto Fields() {
        using Self = OpponentScene;
        return BaseScene::Fields() +
               Engine::Members<&Self::section, &Self::target, &Self::blow, &Self::opponentName,
                               &Self::profileImage, &Self::stars, &Self::attackIcon, &Self::host,
                               &Self::changeOpponentButton, &Self::resultHost, &Self::resultFigure,
                               &Self::coins>();
    }
    static auto Operations() {
        using Self = OpponentScene;
        return BaseScene::Operations() + Engine::Members<&Self::OnRevengeButtonClicked, &Self::OnHomeClick>();
    }

    // Leaves the scene there is for that player's park.
    static void Visit(Rival rival);

    std::string Name() const override { return "Opponent Scene"; }
    void WhenCreated() override;
    void FirstFrame() override;

private:
    void ShowRival();
    // On a slow network.
    Engine::Routine AwaitSection();
    void ShowTargets();
    Engine::Routine LookForOthers();
    void OnRevengeButtonClicked();

    void OnAttackItemClicked(int item);
    Engine::Routine AttackSequence(int item);
    void ShowResult(const Rules::AttackResult& result, int item);
    void OnHomeClick();

    Engine::Handle<SectionView> section;
    // Marks what can be struck.
    Engine::Template<Engine::Animator> target;
    Engine::Handle<Blow> blow;

    Engine::Handle<Vuderaz::Localization::LocalizedText> opponentName;
    Engine::Handle<PlayerPicture> profileImage;
    Engine::Handle<Engine::Label> stars;
    // How many times the bin was filled, when that is more than once.
    Engine::Handle<Engine::Label> attackIcon;
    Engine::Handle<HostBubble> host;
    Engine::Handle<Engine::SceneObject> changeOpponentButton;
    // What came of it.
    Engine::Handle<HostBubble> resultHost;
    Engine::Handle<Engine::CutOutFigure> resultFigure;
    Engine::Handle<Engine::RollingNumber> coins;

    std::optional<Rival> rival;
    OtherRivals others;
    std::vector<Engine::Handle<Engine::Animator>> targets;  // by the attraction; none where nothing stands
    bool attackHappened = false;

    Stored<int> firstAttackComplete{"firstAttackComplete"};
};

}  // namespace Game
