#include "game/park/ParkComponents.h"

#include "engine/scene/Templates.h"
#include "game/park/BusinessScene.h"
#include "game/park/CurrencyMeter.h"
#include "game/park/HomeLocks.h"
#include "game/park/HomeSequence.h"
#include "game/park/LevelButton.h"
#include "game/park/StarMeter.h"
#include "game/park/calendar/RewardsCalendarPopup.h"
#include "game/park/calendar/RewardsCalendarStep.h"
#include "game/park/gains/GainTarget.h"
#include "game/park/pages/HorizontalFlickSnap.h"
#include "game/park/pages/MenuDropDown.h"
#include "game/park/pages/WayBackHint.h"
#include "game/park/profile/OwnPicture.h"
#include "game/park/profile/PlayerName.h"
#include "game/park/profile/ProfilePopup.h"
#include "game/park/review/RateUsPopup.h"
#include "game/park/review/RateUsStep.h"
#include "game/park/section/Blow.h"
#include "game/park/section/OwnSection.h"
#include "game/park/steps/AutoPlay.h"
#include "game/park/steps/GainCollection.h"
#include "game/park/steps/Greeting.h"
#include "game/park/steps/Milestone.h"
#include "game/park/steps/NewFeature.h"
#include "game/park/steps/UnfinishedRaid.h"
#include "game/park/steps/UnfinishedRaidPopUp.h"
#include "game/park/steps/WinCelebration.h"
#include "game/park/tickets/DailyStreakCounter.h"
#include "game/park/tickets/FreeTicketsButton.h"
#include "game/park/tickets/FreeTicketsPopup.h"
#include "game/park/tickets/FreeTicketsReveal.h"
#include "game/park/trail/MilestonePopup.h"
#include "game/park/trail/StarTrailPopup.h"

namespace Game {

void RegisterParkComponents(Engine::ComponentTypes& types) {
    types.AddAll<Rivoze::Source::BusinessScene, CurrencyMeter, FreeTicketsButton, GainTarget, LevelButton,
                 StarMeter>();
    types.AddAll<DailyStreakCounter, FreeTicketsPopup, FreeTicketsReveal, MilestonePopup, PlayerName,
                 OwnPicture, ProfilePopup, StarTrailPopup, TicketSource, TrailCard, UnfinishedRaidPopUp>();
    types.AddAll<DailyReward, DayLook, ProgressionReward, RewardsCalendarPopup, RewardsCalendarStep,
                 RateUsPopup, RateUsStep>();
    types.AddAll<HomePage, HorizontalFlickSnap, MenuDropDown, NavBarController, NavBarTab, ScrollerController,
                 WayBackHint>();
    types.AddAll<Attraction, Blow, Plot, SectionView, OwnSection>();
    types.AddAll<HomeLocks, HomeSequence, AutoPlay, UnfinishedRaid, WinCelebration, GainCollection, Milestone,
                 NewFeature, Greeting>();
}

}  // namespace Game
