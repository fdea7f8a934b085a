/*
 * Instantiates the stored form of a list of attraction states.
 */
#include "game/park/BuildStates.h"

#include "game/state/StoredRecord.h"

namespace Game {

template struct StoredText<std::vector<SectionItemState>>;

}  // namespace Game
