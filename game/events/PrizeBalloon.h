#pragma once

#include "engine/scene/Templates.h"
#include "engine/ui/UiRect.h"
#include "game/park/gains/RewardCard.h"

namespace protos {
class ChestData;
class PlayerAwards;
}  // namespace protos

namespace Game {

// What a chest or prize holds, in a balloon above it. The next touch takes it away.
class PrizeBalloon : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&PrizeBalloon::balloon, &PrizeBalloon::pointer, &PrizeBalloon::content>();
    }

    static void Show(const protos::ChestData& chest, const Engine::SceneObject& prize);
    static void Show(const protos::PlayerAwards& contents, const Engine::SceneObject& prize);

    void FirstFrame() override;
    void EveryFrame() override;

private:
    static inline Engine::Handle<PrizeBalloon> last;

    Engine::Handle<Engine::UiRect> balloon, pointer;
    Engine::Template<RewardCard> content;
    Engine::Handle<const Engine::SceneObject> shownPrize;
};

}  // namespace Game
