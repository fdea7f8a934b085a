#include "game/state/CompletedSectionInfo.h"

#include "game/state/StoredRecord.h"

namespace Game {

std::string StoredText<std::vector<CompletedSectionInfo>>::Write(
    const std::vector<CompletedSectionInfo>& sections) {
    return RecordToText(sections);
}

std::vector<CompletedSectionInfo> StoredText<std::vector<CompletedSectionInfo>>::Read(
    const std::string& text) {
    return RecordFromText<std::vector<CompletedSectionInfo>>(text);
}

}  // namespace Game
