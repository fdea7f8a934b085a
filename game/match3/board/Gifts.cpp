/*
 * Replaces random candies with special pieces before play begins. FindDue notes what is due, and
 * CheckPreMatchGifts starts a routine for it once the board is at rest and has candies enough.
 * Chosen pieces come first, and their routine starts the one for the streak if that is due too.
 * Each routine holds a motion and an input lock while it works, and gives both back before it lets
 * the player go on. Candies are kept as handles across the waits, since they may vanish meanwhile.
 */
#include "game/match3/board/Gifts.h"

#include <cmath>
#include <numbers>

#include "engine/animation/Tweens.h"
#include "engine/core/Random.h"
#include "game/match3/board/BoardDamage.h"
#include "game/match3/board/BoardHost.h"
#include "game/match3/board/BoardPieces.h"
#include "game/match3/board/BoardRest.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/Hints.h"
#include "game/match3/board/LevelMoves.h"
#include "game/match3/board/PieceMaker.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/pieces/Powerup.h"
#include "game/match3/pools/PoolSets.h"
#include "game/sound/Sfx.h"
#include "game/state/FeatureNames.h"
#include "game/state/GainBook.h"
#include "game/state/GlobalManager.h"

namespace Rivoze::Source::Match3 {

using Engine::Seconds;
using Game::PreLevelPowerUpType;

void Gifts::FindDue() {
    const Game::GlobalManager& game = Game::GlobalManager::Instance();
    Clear();
    for (const auto type :
         {PreLevelPowerUpType::Rocket, PreLevelPowerUpType::Bomb, PreLevelPowerUpType::ColorBomb}) {
        if (game.playerData.powerUpData.IsPowerUpSelected(type)) preLevelPowerups.push_back(type);
    }
    // Without the feature the streak stays at the 0 from Clear, and nothing is due for it.
    if (game.featureUnlockData.FeatureUnlocked(Game::FeatureNames::Streak))
        streak = game.playerData.streak.Get();
}

bool Gifts::IsStreakDue() const {
    // The longer the streak, the more candies it wants to see, though at most four are replaced.
    return streak > 0 && static_cast<int>(board.pieces.GetCandies().size()) > streak;
}

// False means that nothing is due or that it cannot begin yet. What is due is kept in both cases,
// so this can be asked again. Too few candies for the chosen pieces hold back the streak as well.
bool Gifts::CheckPreMatchGifts() {
    if (board.rest.IsGameInMotion()) return false;
    if (!preLevelPowerups.empty()) {
        if (board.pieces.GetCandies().size() < preLevelPowerups.size()) return false;
        board.Start(PreLevelPowerupCoroutine());
        return true;
    }
    if (!IsStreakDue()) return false;
    board.Start(GiveForStreak());
    return true;
}

void Gifts::Replace(Candy& candy, PowerupType type, Engine::Name effect) {
    // Read before the candy is removed; afterwards the candy must not be used any more.
    const Coord cell = candy.GetCoord();
    board.damage.RemoveTile(candy);
    Powerup& powerup = board.maker.CreatePowerupTile(cell.x, cell.y, type, true);
    board.fxPool->Burst(effect, powerup.Object(), powerup.Object().Position());
}

void Gifts::LetPlay() {
    board.hints.SuggestNextMatch();
    board.moves.StartGameTimer();
}

// --- Chosen by the player

void Gifts::Drop(Candy& candy, PreLevelPowerUpType type) {
    // Drawn for each gift, even where it decides nothing, so the number of draws does not depend
    // on the types.
    const bool isUpright = Engine::Randoms::Current().play.Int(2) == 1;
    const PowerupType gift = type == PreLevelPowerUpType::Bomb        ? PowerupType::TNT
                             : type == PreLevelPowerUpType::ColorBomb ? PowerupType::ColorOrb
                             : isUpright                              ? PowerupType::VerticalFirework
                                                                      : PowerupType::HorizontalFirework;
    // Holds the candy in place and unharmed under the picture; the delayed step below lifts the
    // lock just before it replaces the candy.
    candy.SetPositionAndDamageLock(Locks::preLevelPowerup, true);
    PooledParticle& picture = board.fxPool->Burst("preLevelPowerup" + std::string(Engine::NameOf(gift)),
                                                  *board.boardCenter, candy.Object().Position());
    picture.DisableDelayBeforeReturn();
    Game::PlaySFX("sfx_gp_tile_transform");
    board.After(gift == PowerupType::TNT ? 0.66f : 0.55f, [this, gift, target = Engine::Handle<Candy>(candy),
                                                           shown = Engine::Handle<PooledParticle>(picture)] {
        // The picture goes first, so that it does not stay behind when the candy has vanished.
        if (shown) shown->ReturnObject();
        if (!target) return;
        target->SetPositionAndDamageLock(Locks::preLevelPowerup, false);
        Replace(*target, gift, "preLevelPowerupSpawn");
        Game::PlaySFX("sfx_gp_tile_transform");
    });
}

Engine::Routine Gifts::PreLevelPowerupCoroutine() {
    Engine::Token coming = board.motions.Begin(Motion::GiftsCome);
    Engine::Token lock = board.input.LockInput("pre level powerups");
    auto candies = board.pieces.GetCandies();
    Engine::ListShuffle::Shuffle(candies);
    const std::vector<Engine::Handle<Candy>> targets(candies.begin(), candies.end());
    // Emptied here, so that a later CheckPreMatchGifts does not give the same pieces again.
    const auto gifts = std::exchange(preLevelPowerups, {});
    for (std::size_t i = 0; i < gifts.size(); ++i) {
        Game::GainBook().UseUp(gifts[i]);
        // CheckPreMatchGifts has seen at least as many candies as gifts, so the index is in range;
        // the handle may still have become empty during a wait.
        if (targets[i]) Drop(*targets[i], gifts[i]);
        co_await Seconds(0.5);
    }
    // Even the short wait outlasts the last drop: that one began 0.5 seconds ago and takes at most
    // 0.66, while 0.5 + 0.25 makes 0.75.
    co_await Seconds(streak > 0 ? 0.25 : 0.75);
    lock = nullptr;
    if (IsStreakDue()) {
        // The other routine takes its own input lock. coming is held until this one returns, so
        // the board does not seem at rest in between.
        board.Start(GiveForStreak());
        co_return;
    }
    // Given back before AskForEnd, or this routine would itself still count as something that
    // moves.
    coming = nullptr;
    if (streak == 0) LetPlay();
    board.rest.AskForEnd();
}

// --- Given by the host

Engine::Routine Gifts::GiveForStreak() {
    static constexpr std::array gifts{PowerupType::VerticalFirework, PowerupType::WingedBomb,
                                      PowerupType::TNT, PowerupType::ColorOrb};
    Engine::Token coming = board.motions.Begin(Motion::GiftsCome);
    Engine::Token lock = board.input.LockInput("fire streak");
    Game::PlaySFX("sfx_ui_fire_lord_enter");
    co_await Seconds(0.25);

    auto candies = board.pieces.GetCandies();
    Engine::ListShuffle::Shuffle(candies);
    // A streak of 1 gives the first two of the list, a streak of 5 all four, if there are candies
    // enough. The streak is set to 0 in the same step, so it is given once.
    const int count = std::min(
        {std::exchange(streak, 0) + 1, static_cast<int>(gifts.size()), static_cast<int>(candies.size())});
    const std::vector<Engine::Handle<Candy>> targets(candies.begin(), candies.begin() + count);
    std::vector<Engine::Handle<PooledParticle>> pictures;
    const Engine::Vec3 hands =
        board.hostAnimator ? board.hostAnimator->Get<BoardHost>()->Hands() : Engine::Vec3{};
    // The pictures line up from the hands towards the middle: with hands at x = 3, the third one
    // starts at 3 - 2.4 = 0.6.
    const float towardsMiddle = hands.x > 0 ? -1.2f : 1.2f;
    for (int i = 0; i < count; ++i) {
        const Engine::Vec3 from = hands + Engine::Vec3{towardsMiddle * static_cast<float>(i), 0, 0};
        const auto delay = 0.05f * static_cast<float>(i);
        // No wait lies between the listing of the candies and this loop, so the handles need no
        // test here; after the wait below they do.
        targets[i]->SetPositionAndDamageLock(Locks::streakReplacement, true);
        PooledParticle& picture = board.fxPool->Burst("streakGift" + std::string(Engine::NameOf(gifts[i])),
                                                      *board.boardCenter, from);
        picture.DisableDelayBeforeReturn();
        const Engine::Vec3 to = targets[i]->Object().Position();
        // Turns the picture along its way: 0 degrees for a flight to the right, -90 for one
        // straight down.
        picture.Object().SetLocalEulerAngles(
            {0, 0, std::atan2(to.y - from.y, to.x - from.x) * 180 / std::numbers::pi_v<float>});
        // They leave one after the other and arrive together.
        Engine::Tweens::Current().Move(picture.Object(), to, 0.35f - delay).Delay(0.75f + delay);
        pictures.push_back(picture);
    }
    // When the flights end. The fourth waits 0.75 + 0.15 and flies 0.35 - 0.15 seconds, 1.1 in
    // all, like the first. These numbers have to change together.
    co_await Seconds(1.1);
    for (int i = 0; i < count; ++i) {
        if (pictures[i]) pictures[i]->ReturnObject();
        // A candy that vanished meanwhile takes its gift with it.
        if (!targets[i]) continue;
        targets[i]->SetPositionAndDamageLock(Locks::streakReplacement, false);
        Game::PlaySFX("sfx_ui_fire_lord_give_prizes");
        Replace(*targets[i], gifts[i], "butlerPowerupSpawn");
    }
    Game::PlaySFX("sfx_ui_fire_lord_exit");
    co_await Seconds(0.25);
    lock = coming = nullptr;
    LetPlay();
    board.rest.AskForEnd();
}

}  // namespace Rivoze::Source::Match3
