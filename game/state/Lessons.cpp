#include "game/state/Lessons.h"

#include "engine/storage/FileUtils.h"
#include "game/state/GlobalManager.h"

namespace Game {

namespace {

struct Lesson {
    static auto Fields() {
        using Self = Lesson;
        return Engine::Members<&Self::key, &Self::done, &Self::feature, &Self::level, &Self::isFirst>();
    }

    bool HasComeBefore(int playersLevel) const {
        if (level) return *level < playersLevel;
        return GlobalManager::Instance().rules.featureUnlocks.IsOpen(feature, playersLevel - 1);
    }
    void End(Engine::PreferenceStore& device) const {
        device.Set(key, done);
        device.edited(key);
    }

    std::string key;
    std::int32_t done = 1;
    std::string feature;
    std::optional<int> level;
    bool isFirst = false;  // of the first levels
};

std::vector<Lesson> All() {
    return Engine::FileUtils::LoadJsonFile<std::vector<Lesson>>("tables/Lessons")
        .value_or(std::vector<Lesson>());
}

}  // namespace

void Lessons::Skip(Which which, Engine::PreferenceStore& device) {
    for (const Lesson& lesson : All()) {
        if (which == Which::All || !lesson.isFirst) lesson.End(device);
    }
}

void Lessons::EndEarlier(int level) {
    for (const Lesson& lesson : All()) {
        if (lesson.HasComeBefore(level)) lesson.End(Engine::PreferenceStore::Current());
    }
}

}  // namespace Game
