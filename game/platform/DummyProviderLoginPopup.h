#pragma once

#include <optional>
#include <string>

#include "engine/async/Task.h"
#include "engine/ui/InputField.h"
#include "game/scenes/Popup.h"

namespace Game {

// Lets developers sign in with whatever e-mail address they type.
class DummyProviderLoginPopup : public Popup {
public:
    static auto Fields() { return Popup::Fields() + Engine::Members<&DummyProviderLoginPopup::email>(); }
    static auto Operations() {
        return Popup::Operations() + Engine::Members<&DummyProviderLoginPopup::LogIn>();
    }

    // The address; none from whoever closes the dialog instead.
    static Engine::Task<std::optional<std::string>> Ask();

    void LogIn();

    void WhenCreated() override;

private:
    Engine::Handle<Engine::InputField> email;
    Engine::Completion<std::optional<std::string>> answer;
};

}  // namespace Game
