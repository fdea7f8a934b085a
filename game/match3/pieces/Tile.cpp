/*
 * Carries what all pieces on the board have in common: being reset for reuse, taking hits, being
 * locked, and showing their state by picture, sound and animation. WhenEnabled wipes what an
 * earlier use left, and Init supplies board, health and effect pools. A hit goes through
 * TakeDamage to AnswerHit, which either locks the piece for good or shows the damage. The lock
 * sets tie these parts together: a damage lock sends away whatever is flying at the piece, and an
 * animation lock holds back most animations. The board must be set before Index or ShowExplosionFx
 * is used.
 */
#include "game/match3/pieces/Tile.h"

#include "engine/core/Format.h"
#include "engine/draw/RivozeMask.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/flights/TargetedArcMotion.h"
#include "game/match3/pieces/LayerConstants.h"
#include "game/match3/pools/Pools.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

using Engine::Name;

namespace {

const Name idle = "Idle", fall = "Falling", spawned = "Spawned", primed = "Primed", pressed = "Pressed",
           spawnAndPrime = "SpawnAndPrime", impactSoft = "ImpactSoft", impactHard = "ImpactHard";

void PlaySound(Name sound) {
    if (!sound.Empty()) Game::PlaySFX(sound.Text());
}

}  // namespace

// --- Life

void Tile::WhenEnabled() {
    // Looked up once and then kept, as the same object comes back from its pool many times.
    if (!animator) animator = Get<Engine::Animator>();
    if (!spriteRenderer) spriteRenderer = Object().GetInChildren<Engine::SpriteRenderer>(true);
    if (!sortingGroup) sortingGroup = Object().GetInChildren<Engine::SortingGroup>(true);
    ClearLocks();
    falling = nullptr;
    isCreatingPowerup = false;
    if (spriteRenderer) spriteRenderer->SetAlpha(1);
    SetSortingOrder(LayerConstants::GamePieces);
    InitializeAnimator();
    UpdateDebugLabel();
    lastFallTime = 0;
    Object().SetLocalScale({1, 1, 1});
    Object().SetLocalRotation({});
    // Dropped without a word to them: WhenDisabled has already told those of the last use.
    incomingThreats.clear();
}

void Tile::WhenDisabled() {
    if (spriteRenderer) spriteRenderer->SetAlpha(1);
    // Takes the edge mask off, in case the piece goes before it has fully come in.
    HasComeIn();
    Object().SetLocalScale({1, 1, 1});
    Object().SetLocalRotation({});
    ClearThreats();
}

// A null board or pool keeps the one it had, and a health of 0 or less keeps the old health. The
// picture comes after the health because it is chosen by it.
void Tile::Init(GameBoard* newBoard, int numHp, ParticlePools* newFxPool) {
    if (newBoard) board = newBoard;
    ClearLocks();
    InitHealthData(numHp);
    UpdateSprite();
    if (newFxPool) fxPool = newFxPool;
}

void Tile::InitHealthData(int hp) {
    if (hp > 0) currentHP = maxHealth = hp;
}

// Returns whether this hit destroyed the piece. With health 2 the first hit leaves 1 and gives
// false, the second leaves 0 and gives true.
bool Tile::TakeDamage(int, Name, bool) {
    --currentHP;
    return AnswerHit();
}

bool Tile::AnswerHit() {
    const bool isDestroyed = currentHP <= 0;
    if (isDestroyed) {
        // Comes before the show of destruction and also turns away whatever still flies here.
        SetDamageLock(Locks::mortality, true);
        PlayDamagedAnim();
        PlayDestroyedSound();
    } else {
        // Only a survivor gets a new picture; UpdateSprite would do nothing at health 0.
        UpdateSprite();
        PlayDamagedAnim();
        PlayDamageSound();
    }
    Engine::Haptics::Current().Play(isDestroyed ? destroyedVibration : damagedVibration);
    return isDestroyed;
}

void Tile::OnDestroyed(int, GameState&) {}
void Tile::ShowExplosionFx() { board->ShowEffect(EffectOfHit(), *this); }

void Tile::OnLanded(int recursionCount) {
    // A landing doesn't cut short the appearance or the primed state, but its sound is played all
    // the same.
    if (animator && !IsPlaying(primed) && !IsPlaying(spawned)) {
        PlayAnimation(recursionCount == 1 ? impactSoft : impactHard);
    }
    PlayLandedSound();
}

void Tile::ReturnToPool() {
    // A piece that came from no pool stays as it is.
    if (PooledTile* pooled = Get<PooledTile>()) pooled->pool->ReturnObject(*this);
}

// --- Place

int Tile::Index() const { return x + y * board->Width(); }

void Tile::SetCell(int newX, int newY) {
    if (debugLogs) {
        // Runs before the assignment below, so that ToString and the log still show the old cell.
        for (const auto& [axis, from, to] : {std::tuple{'X', x, newX}, std::tuple{'Y', y, newY}}) {
            if (from != to)
                Engine::LogError(
                    Engine::Format("{0} -- {1} Changed from ({2}) to ({3})", ToString(), axis, from, to));
        }
    }
    x = newX, y = newY;
    if (debugLabels) UpdateDebugLabel();
}

void Tile::UpdateDebugLabel() {
    // Hardly any piece ever needs one.
    if (debugLabels && !gridPosDebugText) {
        gridPosDebugText = Engine::Templates::Current()
                               .Make("pieces/CellLabel", &Object())
                               .GetInChildren<Engine::TextMesh>();
    }
    if (!gridPosDebugText) return;
    // The label's parent is switched, not just its text. Elements don't show one, as they share
    // their cell with a piece.
    gridPosDebugText->Object().Parent()->SetActive(debugLabels && family != Family::Element);
    gridPosDebugText->SetText(GetCoord().ToString());
}

// --- Locks and threats

void Tile::SetPositionAndDamageLock(Name lockName, bool locked) {
    SetPositionLock(lockName, locked);
    SetDamageLock(lockName, locked);
}

void Tile::SetDamageLock(Name lockName, bool locked) {
    // Unlocking a name that was never set adds no entry, since LockSet would remember it even when
    // off.
    if (locked || damageLocks.Contains(lockName)) damageLocks.Set(lockName, locked);
    // Nothing can strike it now, so whatever flies here had better turn.
    if (locked) ClearThreats();
}

void Tile::ClearLocks() {
    for (LockSet* locks : {&positionLocks, &damageLocks, &customLocks, &animationLocks}) locks->Clear();
}

std::vector<Name> Tile::LocksOn() const {
    // A name that is on in both sets, as after SetPositionAndDamageLock, is listed once.
    std::vector<Name> names;
    positionLocks.ListOn(names);
    damageLocks.ListOn(names);
    return names;
}

bool Tile::CanNearbyMatchDamage(CandyColor) const { return canNearbyMatchDamage && !DamageLocked(); }

int Tile::ThreatCount() const {
    // Threats that no longer exist leave empty handles behind, which don't count.
    return static_cast<int>(
        std::ranges::count_if(incomingThreats, [](const auto& threat) { return bool(threat); }));
}

void Tile::ClearThreats() {
    // The list is taken out first, so that a threat which changes incomingThreats while it is
    // being told can't upset the loop. The clear at the end drops whatever was added meanwhile.
    const auto threats = std::exchange(incomingThreats, {});
    for (const auto& threat : threats) {
        if (threat) threat->TargetHeartbeatLost();
    }
    incomingThreats.clear();
}

// --- Looks

void Tile::UpdateSprite() {
    // Health below 1 has to stop here, as the index is health minus one. With three pictures,
    // health 5 shows the third and health 1 the first.
    if (!spriteRenderer || currentHP < 1 || spriteByHealth.empty()) return;
    // More health looks like the most that there is a picture for.
    const Name picture = spriteByHealth[std::min<std::size_t>(currentHP, spriteByHealth.size()) - 1];
    if (!picture.Empty()) spriteRenderer->SetSprite(picture);
}

Name Tile::GoalPicture() const {
    if (!goalSprite.Empty()) return goalSprite;
    // Searches anew and doesn't use spriteRenderer, so it also answers for a piece that
    // WhenEnabled has not prepared, such as one in a template.
    const auto* renderer = Object().GetInChildren<Engine::SpriteRenderer>(true);
    return renderer ? renderer->sprite : Name();
}

Name Tile::EffectOfHit() const {
    if (effectByHealth.empty()) return {};
    const int last = static_cast<int>(effectByHealth.size()) - 1;
    // Here the index is the health itself, not one less as for pictures: entry 0 belongs to the
    // hit that destroys. With three entries, health 5 takes the last.
    return effectByHealth[std::clamp(currentHP, 0, last)];
}

void Tile::ComeFromBehindTheEdge() {
    // That of the board's cells.
    constexpr auto layer = static_cast<std::uint8_t>(Core::Renderer::RivozeMaskLayer::Match3);
    SetMask({Engine::DrawList::Mask::Mode::Inside, layer});
    // Pictures with the same mask are drawn together.
    SetSortingOrder(LayerConstants::MovingGamePieces);
}

void Tile::HasComeIn() {
    // Looks at the main picture first, so pieces without a mask are spared the walk through all
    // their children.
    if (spriteRenderer && spriteRenderer->mask.mode != Engine::DrawList::Mask::Mode::None) SetMask({});
}

void Tile::SetMask(Engine::DrawList::Mask mask) {
    for (Engine::SpriteRenderer* picture : Object().GetAllInChildren<Engine::SpriteRenderer>(true))
        picture->mask = mask;
}

void Tile::SetSortingOrder(int order) {
    // Within a group the parts keep their own orders.
    if (sortingGroup) {
        sortingGroup->order = order;
    } else if (Engine::SpriteRenderer* renderer = Renderer()) {
        renderer->order = order;
    }
}

void Tile::PlayDamageSound() { PlaySound(damageSound); }
void Tile::PlayDestroyedSound() { PlaySound(destroyedSound); }
void Tile::PlayLandedSound() { PlaySound(landedSound); }

// Pays no heed to the animation lock, unlike PlayUnlessLocked. Advancing by no time brings the
// animator up to date at once, which matters to PlayIdleAnim, as that switches it off straight
// after.
void Tile::PlayAnimation(Name state) {
    if (!animator || state.Empty()) return;
    animator->SetEnabled(true);
    animator->Play(state);
    animator->Advance(0);
}

void Tile::SetAnimatorEnabled(bool on) {
    if (animator) animator->SetEnabled(on);
}

void Tile::PlayIdleAnim() {
    PlayAnimation(idle);
    // A piece at rest costs nothing.
    SetAnimatorEnabled(false);
}

void Tile::PlayUnlessLocked(Name state) {
    if (!animator || state.Empty() || AnimationLocked()) return;
    animator->SetEnabled(true);
    animator->Play(state);
}

void Tile::PlayDamagedAnim() { PlayUnlessLocked(damagedAnimationName); }
void Tile::PlaySpawnAndPrime() { PlayUnlessLocked(spawnAndPrime); }
void Tile::PlayPressedAnim() { PlayUnlessLocked(pressed); }

void Tile::PlayFallingAnim() {
    // Can be called again while the piece falls without starting the clip over.
    if (!IsPlaying(spawned) && !IsPlaying(fall)) PlayUnlessLocked(fall);
}

void Tile::PlayCompletedAnim() {
    if (!animator || completedAnimationName.Empty() || AnimationLocked()) return;
    PlayUnlessLocked(completedAnimationName);
    // Locked only after the clip has started, or the lock would stop this clip too. From then on
    // hits, presses and falls leave it alone, and a second call returns early, until ClearLocks.
    SetAnimationLock(Locks::completed, true);
}

bool Tile::IsPlaying(Name state) const { return animator && animator->IsInState(state); }
bool Tile::IsPlayingPressedAnimation() const { return IsPlaying(pressed); }
bool Tile::IsPlayingPrimedAnimation() const { return IsPlaying(primed); }

// Lists damage and position locks, also those that are off by now. Custom and animation locks are
// left out.
std::string Tile::ToString() const {
    std::string locks;
    if (const std::string list = damageLocks.ToString(); !list.empty())
        locks += " [DMG LOCKS: " + list + "] ";
    if (const std::string list = positionLocks.ToString(); !list.empty())
        locks += " [POS LOCKS: " + list + "] ";
    return "[ |" + Object().Name() + "| : |" + GetCoord().ToString() + "| : |" + locks + "| ]";
}

}  // namespace Rivoze::Source::Match3
