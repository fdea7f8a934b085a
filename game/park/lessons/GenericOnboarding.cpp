#include "game/park/lessons/GenericOnboarding.h"

#include "engine/ui/Input.h"
#include "engine/ui/UiRect.h"

namespace Game {

using Rivoze::Source::Match3::LessonView;

namespace {

Engine::Rect PlaceOf(const Engine::SceneObject& thing) {
    const auto corners = Engine::UiRect::Of(thing)->WorldCorners();
    // A button's title may lie across its edge.
    constexpr float margin = 0.16f;
    const Engine::Vec3 size = corners[2] - corners[0];
    return {corners[0].x - margin, corners[0].y - margin, size.x + 2 * margin, size.y + 2 * margin};
}

}  // namespace

LessonView& GenericOnboarding::View() {
    if (!view) {
        view = lessonView.Make();
        host->SetActive(false);
    }
    return *view;
}

void GenericOnboarding::Close() {
    if (view) view->Object().Destroy();
    view = nullptr;
    host->SetActive(true);
}

Engine::Routine GenericOnboarding::TellAbout(const Engine::SceneObject& thing, const std::string& text) {
    View().Show(text, {PlaceOf(thing)});
    return AwaitTouch();
}

Engine::Routine GenericOnboarding::AwaitTouch() {
    // Long enough to see that there is something to read.
    co_await Engine::Seconds(0.6);
    View().AskForTouch();
    while (!Engine::Input::Current().PressBegan()) co_await Engine::NextFrame();
    View().Clear();
}

Engine::Routine GenericOnboarding::AwaitPress(std::string text, Engine::Control& control) {
    const Engine::Handle<Engine::Control> button(&control);
    const int before = button->PressesDone();
    View().Show(text, {PlaceOf(button->Object())});
    Engine::Routine pointing = Follow(button, [button, before] { return button->PressesDone() == before; });
    co_await pointing;
    View().Clear();
}

Engine::Routine GenericOnboarding::PointAt(Engine::Control& control) {
    const Engine::Handle<Engine::Control> button(&control);
    View().StepAside();
    Engine::Routine pointing = Follow(button, [button] { return button->CanBePressed(); });
    co_await pointing;
    View().StepAside();
}

Engine::Routine GenericOnboarding::Follow(Engine::Handle<Engine::Control> button,
                                          std::function<bool()> isMeant) {
    // It may still be on its way to its place.
    Engine::Vec2 shown{};
    while (button && isMeant()) {
        const Engine::Rect place = PlaceOf(button->Object());
        if (shown != place.Center()) {
            shown = place.Center();
            View().LookAt({place});
            View().PointAt(shown, shown);
        }
        co_await Engine::NextFrame();
    }
}

}  // namespace Game
