#include "engine/ui/tween/UITween_Effect.h"

#include "engine/data/ReadData.h"
#include "engine/storage/Content.h"

namespace Dired::VFX::UITWeen {

using Engine::DataReader;

void ReadFrom(const Engine::Json& json, EffectReference& effect) {
    auto read = std::make_shared<UITween_Effect>();
    const DataReader reader(DataReader::UnknownMembers::Refused);
    if (json.is_string()) {
        const std::string file = "tweens/" + json.get<std::string>();
        const std::optional<std::string> text = Engine::Content::Current().Text(file);
        if (!text) throw Engine::DataError("there is no such file", file);
        DataReader::Within(file, [&] { reader.Read(Engine::ParseJson(*text), *read); });
    } else {
        reader.Read(json, *read);
    }
    effect = std::move(read);
}

}  // namespace Dired::VFX::UITWeen
