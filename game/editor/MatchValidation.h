#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/async/Routine.h"
#include "engine/frame/QuickFrames.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/match3/level/Level.h"

namespace Rivoze::Source::Match3 {

class GameScene;

// Makes the recorded moves of levels again while somebody watches, and tells which boards end otherwise than
// on the day of the record. The program validate-levels does the same without a picture.
class MatchValidation : public Engine::Component {
public:
    static auto Fields() {
        using Self = MatchValidation;
        return Engine::Members<&Self::progress, &Self::results, &Self::banner, &Self::failed,
                               &Self::successColor, &Self::failColor>();
    }

    void Begin(GameScene& scene, std::vector<std::string> names, bool isQuick);
    void WhenDisabled() override { SetQuick(false); }

private:
    void SetQuick(bool isQuick);
    Engine::Routine Run(std::vector<std::string> names);
    // Plays until no move is left, or the level has ended.
    Engine::Routine Replay(std::shared_ptr<Level> level);
    void ShowProgress(std::size_t tested, std::size_t all);
    void ShowResults(std::vector<std::string> failures, std::size_t all);

    Engine::Handle<Engine::Label> progress, failed;
    Engine::Handle<Engine::SceneObject> results;
    Engine::Handle<Engine::Image> banner;
    Engine::Color successColor, failColor;

    GameScene* scene = nullptr;
    std::optional<Engine::QuickFrames> quickFrames;
    bool hasEnded = false;
};

}  // namespace Rivoze::Source::Match3
