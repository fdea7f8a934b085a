#pragma once

#include "engine/core/Easing.h"

// The pace of the board. Times are seconds; those of one fall step shorten with the steps that came before
// it.
namespace Rivoze::Source::Match3::MatchMotionSettings {

using Engine::Easing;

constexpr float MatchSpeedModifier = 0.85f;

constexpr float MaxFallDuration = 0.14705881f;
constexpr float MinFallDuration = 0.05882353f;
constexpr float FallAccelerationCoefficient = 0.08075f;
constexpr Easing FirstFallEasing = Easing::InQuad;
constexpr Easing ConsecutiveFallEasing = Easing::Linear;

// How long after a piece set off the next one may follow into its cell.
constexpr float ExitTriggerMaxDelay = 0.04705882f;
constexpr float ExitTriggerDelayCoefficient = 0.0255f;
constexpr float ExitTriggerMinDelay = 0.014705882f;

// The share of a cell that a finger must cross.
constexpr float TileDistanceToTriggerSwap = 0.25f;
constexpr float SwapDuration = 0.14117646f;
constexpr Easing MatchSwapEasing = Easing::InOutCirc;
constexpr Easing MatchSwapBackEasing = Easing::InOutCirc;

constexpr float MatchShrinkDuration = 0.1764706f;
constexpr float CreatePowerupDuration = 0.1764706f;

constexpr float TimeBeforeRandomMatchSuggestions = 2;
constexpr float TimeBetweenRandomMatchSuggestions = 5;

constexpr float DurationForAwardedPowerupCreation = 2.125f;
constexpr float TimeBetweenDestroyPowerupsBonusMode = 0.085f;

constexpr float ShuffleDuration = 0.75f;
constexpr Easing ShuffleEasing = Easing::InOutQuart;

constexpr float EndGamePopupDelay = 0.5f;

}  // namespace Rivoze::Source::Match3::MatchMotionSettings
