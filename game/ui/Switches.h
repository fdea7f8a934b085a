#pragma once

#include <functional>

#include "engine/animation/Animator.h"
#include "engine/core/Name.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Game {

// An on/off switch with a word for each state.
class GenericToggle : public Engine::Component {
public:
    static auto Fields() {
        using Self = GenericToggle;
        return Engine::Members<&Self::onText, &Self::offText, &Self::toggleImage, &Self::isOn,
                               &Self::onSprite, &Self::offSprite>();
    }
    static auto Operations() { return Engine::Members<&GenericToggle::OnClick>(); }

    bool IsOn() const { return isOn; }
    // Without a callback the earlier one stays. Nothing is called now.
    void Set(bool on, std::function<void()> callback = {});
    void OnClick();

    void FirstFrame() override { RefreshStatus(); }

private:
    void RefreshStatus();

    Engine::Handle<Engine::Label> onText, offText;
    Engine::Handle<Engine::Image> toggleImage;
    bool isOn = true;
    Engine::Name onSprite, offSprite;
    std::function<void()> updateCallback;
};

// A switch whose knob slides: its animator has "OnStatic", "OffStatic", "ToOn" and "ToOff".
class SlideToggle : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&SlideToggle::animator>(); }

    bool IsOn() const { return isOn; }
    void Set(bool on) { Show(on, on ? "OnStatic" : "OffStatic"); }
    void Toggle(bool on) { Show(on, on ? "ToOn" : "ToOff"); }

    void WhenCreated() override { Set(false); }

private:
    void Show(bool on, Engine::Name state);

    Engine::Handle<Engine::Animator> animator;
    bool isOn = false;
};

// Shows one of two objects: the one that offers what isn't chosen yet.
class SwitchButton : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&SwitchButton::on, &SwitchButton::off>(); }
    static auto Operations() { return Engine::Members<&SwitchButton::ON, &SwitchButton::OFF>(); }

    void ON() { Show(*off, *on); }
    void OFF() { Show(*on, *off); }

private:
    static void Show(Engine::SceneObject& shown, Engine::SceneObject& hidden);

    Engine::Handle<Engine::SceneObject> on, off;
};

}  // namespace Game
