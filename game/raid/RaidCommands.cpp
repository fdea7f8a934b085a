#include "game/raid/RaidCommands.h"

#include "engine/drive/Commands.h"
#include "game/raid/RaidMinigameController.h"
#include "game/server/RaidState.h"

namespace Game {

void AddRaidCommands(Engine::Commands& commands) {
    commands.Add("raid [CARD...]",
                 "begins a raid on whoever is next; cards in the order in which they are turned, from 1, the "
                 "first prize, to 3",
                 [](const Engine::Words& words) {
                     if (words.Count() > 12) throw std::invalid_argument("there are 12 cards");
                     RaidGameData game = RaidState::Instance().Draw();
                     if (words.Count() > 0) game.prizes.cards.clear();
                     for (std::size_t i = 0; i < words.Count(); ++i) {
                         const int card = words.Int(i);
                         if (card < 1 || card > 3) throw std::invalid_argument("a card is 1, 2 or 3");
                         game.prizes.cards.push_back(card);
                     }
                     const int reward = game.Reward();
                     RaidState::Instance().Begin(std::move(game));
                     RaidMinigameController::Play();
                     return Engine::Json{{"reward", reward}};
                 });
}

}  // namespace Game
