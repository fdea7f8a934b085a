#pragma once

#include <string>

#include "engine/scene/Templates.h"
#include "engine/ui/Control.h"
#include "game/level/lessons/LessonView.h"

namespace Game {

// Shows a player around home: all is dark but what the host talks about, and only that can be pressed. It
// lies over everything until it is closed:
//
//     co_await onboarding->AwaitPress("build_reminder_message", *buildButton);
//     onboarding->Close();
class GenericOnboarding : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&GenericOnboarding::lessonView, &GenericOnboarding::hidden>();
    }

    // How the host tells the next page: onboarding->With({.gesture = Clap}).Tell("well_done").
    GenericOnboarding& With(Rivoze::Source::Match3::HostManner manner) {
        View().SetManner(manner);
        return *this;
    }
    // Ends with a touch anywhere.
    template <class... Tokens>
    Engine::Routine Tell(std::string text, Tokens... tokens) {
        View().Show(text, {}, tokens...);
        return AwaitTouch();
    }
    // The same, with one thing in the light.
    Engine::Routine TellAbout(Engine::SceneObject& thing, const std::string& text);
    // Ends when the button has done its work. Nothing else can be pressed.
    Engine::Routine AwaitPress(std::string text, Engine::Control& button);
    // Only points at one of several buttons, as long as it can be pressed. The player is free.
    Engine::Routine PointAt(Engine::Control& button);

    Rivoze::Source::Match3::LessonView& View();
    void Close();

private:
    Engine::Routine AwaitTouch();

    Engine::Template<Rivoze::Source::Match3::LessonView> lessonView;
    Engine::Handle<Rivoze::Source::Match3::LessonView> view;
    // The host, who comes nearer for a lesson, and whatever else points at something.
    std::vector<Engine::Handle<Engine::SceneObject>> hidden;
};

}  // namespace Game
