#include "game/state/CompletedSectionInfo.h"

#include "game/state/StoredRecord.h"

namespace Game {

template struct StoredText<std::vector<CompletedSectionInfo>>;

}  // namespace Game
