#include "game/cheats/Lessons.h"

#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"

namespace Game {

void Lessons::Skip(Which which, Engine::PreferenceStore& device) {
    const Engine::Json done =
        Engine::ParseJson(Engine::Content::Current().Text("cheats/LessonsDone").value_or("{}"));
    for (const auto& [part, lessons] : done.items()) {
        if (part == "first" && which == Which::ButTheFirst) continue;
        for (const auto& [key, value] : lessons.items()) {
            device.Set(key, value.get<std::int32_t>());
            device.edited(key);
        }
    }
}

}  // namespace Game
