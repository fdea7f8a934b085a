#include "game/park/lessons/GenericOnboarding.h"

#include "game/scenes/BaseScene.h"

namespace Game {

using Rivoze::Source::Match3::LessonView;

LessonView& GenericOnboarding::View() {
    if (!view) {
        view = lessonView.Make();
        for (const auto& object : hidden) object->SetActive(false);
    }
    return *view;
}

void GenericOnboarding::Close() {
    if (view) view->Object().Destroy();
    view = nullptr;
    for (const auto& object : hidden) object->SetActive(true);
}

Engine::Routine GenericOnboarding::TellAbout(Engine::SceneObject& thing, const std::string& text) {
    View().Show(text, thing);
    return AwaitTouch();
}

Engine::Routine GenericOnboarding::AwaitTouch() {
    co_await View().AwaitTouch();
    View().Clear();
}

Engine::Routine GenericOnboarding::AwaitPress(std::string text, Engine::Control& control) {
    const Engine::Handle<Engine::Control> button(&control);
    const int before = button->PressesDone();
    const auto isAwaited = [&] { return button && button->PressesDone() == before; };
    const PopupStack& dialogs = BaseScene::CurrentScene->Popups();
    while (isAwaited()) {
        View().Show(text, button->Object());
        View().PointAt(button->Object());
        while (isAwaited() && !dialogs.AnyPopupOpen()) co_await Engine::NextFrame();
        // Whoever has got into another dialog finds the way out of it first.
        View().StepAside();
        while (isAwaited() && dialogs.AnyPopupOpen()) co_await Engine::NextFrame();
    }
    View().Clear();
}

Engine::Routine GenericOnboarding::PointAt(Engine::Control& control) {
    const Engine::Handle<Engine::Control> button(&control);
    View().StepAside();
    if (button->CanBePressed()) View().PointAt(button->Object());
    // A frame at least: who points at one thing after the other comes back at once.
    do co_await Engine::NextFrame();
    while (button && button->CanBePressed());
    View().StepAside();
}

}  // namespace Game
