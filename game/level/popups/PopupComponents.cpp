/*
 * Registers the popups and the smaller components used with them as the engine's component types,
 * in one function.
 */
#include "engine/scene/Templates.h"
#include "game/level/LevelComponents.h"
#include "game/level/popups/AtStake.h"
#include "game/level/popups/BetSelectorPopup.h"
#include "game/level/popups/BinGain.h"
#include "game/level/popups/BuyBoostersPopup.h"
#include "game/level/popups/BuyPreLevelPowerupPopup.h"
#include "game/level/popups/ContinueAmount.h"
#include "game/level/popups/ContinuePopup.h"
#include "game/level/popups/LevelNotePopup.h"
#include "game/level/popups/M3EndGamePopup.h"
#include "game/level/popups/PlateGuest.h"
#include "game/level/popups/PreLevelPowerup.h"
#include "game/level/popups/QuitLevelPopup.h"
#include "game/level/popups/SettingsPopup.h"
#include "game/level/popups/StopsClock.h"
#include "game/level/popups/StreakView.h"
#include "game/level/popups/WinPopup.h"

namespace Rivoze::Source::Match3 {

// A type added to these lists needs its header included above. ContinuePopup and PurchasePopup are
// left out, as they serve here as bases: NoMovesPopup and ConfirmLosePopup stand for the first,
// BuyPreLevelPowerupPopup and BuyBoostersPopup for the second.
void RegisterPopupComponents(Engine::ComponentTypes& types) {
    types.AddAll<BetSelectorPopup, StreakView, PreLevelPowerup, BuyPreLevelPowerupPopup, BuyBoostersPopup>();
    types.AddAll<ContinueAmount, NoMovesPopup, ConfirmLosePopup, QuitLevelPopup, AtStake, SettingsPopup,
                 M3EndGamePopup, LevelNotePopup, WinPopup, BinGain, PlateGuest, StopsClock>();
}

}  // namespace Rivoze::Source::Match3
