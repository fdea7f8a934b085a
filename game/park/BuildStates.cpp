#include "game/park/BuildStates.h"

#include "game/state/StoredRecord.h"

namespace Game {

std::string StoredText<std::vector<SectionItemState>>::Write(const std::vector<SectionItemState>& states) {
    return RecordToText(states, Engine::DataWriter(Engine::DataWriter::Enums::AsNames));
}

std::vector<SectionItemState> StoredText<std::vector<SectionItemState>>::Read(const std::string& text) {
    return RecordFromText<std::vector<SectionItemState>>(text);
}

}  // namespace Game
