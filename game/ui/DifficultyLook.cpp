#include "game/ui/DifficultyLook.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "localization/LocalizedText.h"

namespace Game {

void DifficultyLook::Apply(const Engine::SceneObject& object,
                           Rivoze::Source::Match3::LevelDifficulty difficulty) {
    using enum Rivoze::Source::Match3::LevelDifficulty;
    const std::size_t look = difficulty == VeryHard ? 2 : difficulty == Hard ? 1 : 0;
    for (DifficultyLook* part : object.GetAllInChildren<DifficultyLook>(true)) part->Show(look);
}

void DifficultyLook::Show(std::size_t look) {
    if (look < sprites.size()) Get<Engine::Image>()->SetSprite(sprites[look]);
    if (look < captions.size()) {
        Object().SetActive(!captions[look].empty());
        if (auto* caption = Object().GetInChildren<Vuderaz::Localization::LocalizedText>(true))
            caption->SetText(captions[look]);
    }
    if (look >= edges.size()) return;
    Engine::Label& label = *Get<Engine::Label>();
    Engine::TextStyle style = label.Style();
    style.edge = edges[look];
    label.SetStyle(style);
}

}  // namespace Game
