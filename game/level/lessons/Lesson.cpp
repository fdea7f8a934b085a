#include "game/level/lessons/Lesson.h"

#include "engine/storage/FileUtils.h"

namespace Rivoze::Source::Match3 {

std::optional<Lesson> Lesson::Load(int level) {
    return Engine::FileUtils::LoadJsonFile<Lesson>("tutorials/" + std::to_string(level));
}

}  // namespace Rivoze::Source::Match3
