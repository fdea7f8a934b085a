#pragma once

#include <string>

#include "engine/scene/Templates.h"
#include "engine/ui/Label.h"

namespace Game {

// A short message that goes by itself.
class GenericToast : public Engine::Component {
public:
    static constexpr float animationTime = 3;

    static auto Fields() { return Engine::Members<&GenericToast::toastText>(); }

    void Set(const std::string& toastMessage) { toastText->SetText(toastMessage); }

    void FirstFrame() override {
        After(animationTime, [this] { Object().Destroy(); });
    }

private:
    Engine::Handle<Engine::Label> toastText;
};

struct ToastMessageHelper {
    // Shows the toast that "ToastHelper" names.
    static void ShowToast(const std::string& message, Engine::SceneObject& parent);
};

}  // namespace Game
