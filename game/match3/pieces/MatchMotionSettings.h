#pragma once

#include "engine/core/Easing.h"

// The pace of the board. Times are seconds; those of one fall step shorten with the steps that came before
// it.
namespace Rivoze::Source::Match3::MatchMotionSettings {

using Engine::Easing;

// How fast the board is. At 1 everything would take as long as written below.
constexpr float MatchSpeedModifier = 0.85f;

constexpr float MaxFallDuration = 0.125f / MatchSpeedModifier;
constexpr float MinFallDuration = 0.05f / MatchSpeedModifier;
constexpr float FallAccelerationCoefficient = 0.095f * MatchSpeedModifier;
constexpr Easing FirstFallEasing = Easing::InQuad;
constexpr Easing ConsecutiveFallEasing = Easing::Linear;

// How long after a piece set off the next one may follow into its cell.
constexpr float ExitTriggerMaxDelay = 0.04f / MatchSpeedModifier;
constexpr float ExitTriggerDelayCoefficient = 0.03f * MatchSpeedModifier;
constexpr float ExitTriggerMinDelay = 0.0125f / MatchSpeedModifier;

// The share of a cell that a finger must cross.
constexpr float TileDistanceToTriggerSwap = 0.25f;
constexpr float SwapDuration = 0.12f / MatchSpeedModifier;
constexpr Easing MatchSwapEasing = Easing::InOutCirc;
constexpr Easing MatchSwapBackEasing = Easing::InOutCirc;

// How long no other move is taken after one.
constexpr float RestAfterMove = 0.15f / MatchSpeedModifier;

constexpr float MatchShrinkDuration = 0.15f / MatchSpeedModifier;
constexpr float CreatePowerupDuration = 0.15f / MatchSpeedModifier;

constexpr float TimeBeforeRandomMatchSuggestions = 2;
constexpr float TimeBetweenRandomMatchSuggestions = 5;

constexpr float ShuffleDuration = 0.75f;
constexpr Easing ShuffleEasing = Easing::InOutQuart;

// The show of a won level. However many moves are left, they become special pieces within the first of
// these; the last one passes before the dialog comes.
constexpr float DurationForAwardedPowerupCreation = 2.125f;
constexpr float TimeBetweenDestroyPowerupsBonusMode = 0.085f;
constexpr float EndGamePopupDelay = 0.5f;

}  // namespace Rivoze::Source::Match3::MatchMotionSettings
