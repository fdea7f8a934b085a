/*
 * Checks what a new player begins with: at least one ticket, while coins and boosters may be 0.
 */
#include "rules/NewPlayer.h"

#include "rules/Tables.h"

namespace Rules {

void NewPlayer::Check() const {
    ExpectAtLeast(1, tickets, "tickets");
    ExpectAtLeast(0, coinGrant, "coinGrant");
    ExpectAtLeast(0, boosters, "boosters");
}

}  // namespace Rules
