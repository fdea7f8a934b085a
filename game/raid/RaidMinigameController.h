#pragma once

#include <vector>

#include "engine/scene/Templates.h"
#include "game/raid/RaidPointsRowController.h"
#include "game/raid/RaidPrizeButtonController.h"
#include "game/scenes/BaseScene.h"
#include "game/server/RaidGameData.h"
#include "game/ui/PlayerPicture.h"
#include "localization/LocalizedText.h"

namespace Game {

// A raid's game of cards. What it brings is settled before the first tap: whichever card is touched shows the
// next prize, until one has come three times.
class RaidMinigameController : public BaseScene {
public:
    static auto Fields() {
        using Self = RaidMinigameController;
        return BaseScene::Fields() +
               Engine::Members<&Self::table, &Self::card, &Self::backIcons, &Self::backLayouts,
                               &Self::raidPointsRows, &Self::playerNameLabel, &Self::profileImage,
                               &Self::localPlayerName, &Self::localPicture, &Self::hint>();
    }
    static auto Operations() {
        return BaseScene::Operations() + Engine::Members<&RaidMinigameController::LoadLocalDevMode>();
    }

    // Leaves the scene there is and plays the raid that has begun.
    static Engine::Task<> Play();

    // Somebody of the scene's own stands for whoever is raided.
    void LoadLocalDevMode() { ShowRival(localPlayerName, localPicture); }

    std::string Name() const override { return "Raid Scene"; }
    void WhenCreated() override;
    void FirstFrame() override;

private:
    Engine::Routine StartGameSequence();
    Engine::Routine GiveHints();
    Engine::Routine EndGameSequence();
    void ShowRival(const std::string& name, const std::string& picture);
    void LayCards();
    void RevealNextPrize(RaidPrizeButtonController& tapped);
    void EndGame();

    // Where the cards lie, row by row, and what each of them is a copy of.
    Engine::Handle<Engine::SceneObject> table;
    Engine::Template<RaidPrizeButtonController> card;
    // Backs are told apart by their pictures. A layout names one for each card, and never the same for two
    // neighbours.
    std::vector<Engine::Name> backIcons;
    std::vector<std::vector<int>> backLayouts;
    std::vector<Engine::Handle<RaidPointsRowController>> raidPointsRows;  // the first prize on top
    Engine::Handle<Vuderaz::Localization::LocalizedText> playerNameLabel;
    Engine::Handle<PlayerPicture> profileImage;
    std::string localPlayerName, localPicture;
    Engine::Handle<Engine::SceneObject> hint;  // that cards can be turned

    std::optional<RaidGameData> currentGame;
    std::size_t currentPrizeCardIndex = 0;
    std::vector<RaidPrizeButtonController*> raidButtons;
    Engine::RoutineHandle hints;
};

}  // namespace Game
