#pragma once

#include "rules/Attack.h"
#include "rules/Bots.h"
#include "rules/CoinAwards.h"
#include "rules/EntryFees.h"
#include "rules/FeatureUnlocks.h"
#include "rules/FreeTickets.h"
#include "rules/NewPlayer.h"
#include "rules/Parks.h"
#include "rules/RaidConfiguration.h"
#include "rules/Shields.h"
#include "rules/StarProgressionTrail.h"
#include "rules/StoreBonus.h"
#include "rules/TicketPrices.h"
#include "rules/events/LiveEvents.h"

namespace Rules {

// All that the game and its server reckon with, read from the content's tables. One that can't be used throws
// Engine::DataError when this is made, which is before anything is played.
struct Rulebook {
    Rulebook();

    NewPlayer newPlayer;
    EntryFees entryFees;
    TicketPrices ticketPrices;
    FreeTickets freeTickets;
    CoinAwards coinAwards;
    Shields shields;
    Attack attack;
    RaidConfiguration raids;
    Bots bots;
    StarProgressionInfo starProgression;
    WeightedChance powerUpTickets;  // what each special piece is worth that a won level leaves
    FeatureUnlocks featureUnlocks;
    StoreBonus storeBonus;
    Parks parks;
    LiveEvents events;
};

}  // namespace Rules
