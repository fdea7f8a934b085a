#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

namespace Game {

// A short message that comes and goes by itself.
class GenericToast : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&GenericToast::toastText>(); }

    // Over all that the scene shows. Its looks are the template "kit/Toast".
    static void Show(const std::string& message);
    // What the player wanted can't be done now, and they may try again.
    static void TellFailure();

    void FirstFrame() override;

private:
    Engine::Handle<Engine::Label> toastText;
};

}  // namespace Game
