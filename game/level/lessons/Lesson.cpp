#include "game/level/lessons/Lesson.h"

#include "engine/storage/FileUtils.h"

namespace Rivoze::Source::Match3 {

std::optional<Lesson> Lesson::Load(const std::string& name) {
    return Engine::FileUtils::LoadJsonFile<Lesson>("tutorials/" + name);
}

}  // namespace Rivoze::Source::Match3
