/*
 * Adds the commands that show an HTML file on the screen, press the mouse on it and print its box
 * tree. ShowPage reads the file, destroys the page that is there and has Show build a new tree of
 * scene objects. OpenMenu and ShowPage find that tree again by its path in the world, so nothing
 * is remembered between commands. The box tree is made apart from the scene, by a container that
 * lives as long as its command.
 */
#include "liveops/view/PageCommand.h"

#include <filesystem>
#include <limits>
#include <stdexcept>

#include "engine/frame/Screen.h"
#include "engine/scene/World.h"
#include "engine/storage/Files.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/ScrollView.h"
#include "liveops/html/dom/CssBox.h"
#include "liveops/html/dom/HtmlWriter.h"
#include "liveops/html/screen/PageMouse.h"
#include "localization/Localization.h"

namespace VUV::Liveops::DynamicRenderer {
namespace {

constexpr double usualWidth = 540;
// Must go on matching the name that Show gives its root object, or a shown page would neither be
// found nor taken away.
constexpr const char* path = "/Page";

// White paper over the whole screen, and the page on it from above. It scrolls.
Engine::SceneObject& Show(const std::string& html, const std::filesystem::path& folder, double width) {
    Engine::SceneObject& screen = Engine::World::Current().Create("Page");
    screen.Add<Engine::Canvas>().layer = std::numeric_limits<int>::max();
    // The title may still be leading home.
    screen.KeepAcrossScenes();
    Engine::SceneObject& paper = screen.AddChild("Paper");
    paper.Add<Engine::UiRect>().Fill();
    paper.Add<Engine::Image>();

    Engine::SceneObject& view = screen.AddChild("View");
    view.Add<Engine::UiRect>().Fill();
    Engine::SceneObject& object = view.AddChild("Text");
    auto& rect = object.Add<Engine::UiRect>();
    // Tied to the upper edge, with the pivot there too, so a page of any height grows downwards
    // from the top.
    rect.SetAnchors({0, 1}, {1, 1});
    rect.SetPivot({0.5f, 1});
    rect.SetWidth(Engine::UiRect::Of(screen)->Size().x);
    rect.SetAnchoredPosition({});
    auto& page = object.Add<HtmlParser::HtmlPage>();
    page.pageWidth = static_cast<float>(width);
    // A shot doesn't wait for pictures.
    page.Page().settings.avoidAsyncImagesLoading = true;
    page.Page().settings.avoidImagesLateLoading = true;
    page.Page().settings.language = Vuderaz::Localization::Localization::Instance().GetSelectedLanguageId();
    // Comes after the width and the settings, so that they are already in place when the page is
    // given its text.
    page.SetHtml(html, folder);
    view.Add<Engine::ScrollView>().content = rect;
    return screen;
}

std::string ReadPage(const Engine::Words& words) {
    std::optional<std::string> html = Engine::ReadWholeFile(words.Text(0));
    if (!html) throw std::invalid_argument("There is no page " + words.Text(0));
    return std::move(*html);
}

Engine::Task<> OpenMenu(Engine::Words words) {
    if (!Engine::World::Current().Find(path)) throw std::runtime_error("no page is shown");
    Engine::Input& input = Engine::Input::Current();
    // Y is told from the top but the input counts from the bottom: on a screen 1920 high, 100
    // becomes 1820.
    const Engine::Vec2 pixel{static_cast<float>(words.Number(0)),
                             Engine::Screen::Current().Size().y - static_cast<float>(words.Number(1))};
    input.Press(Engine::Input::mouse, pixel, Engine::PointerButton::Secondary);
    // Press and release fall into different frames, so that one frame sees the button held down.
    co_await Engine::FrameOver();
    input.Release(Engine::Input::mouse, pixel);
    co_await Engine::FrameOver();
}

Engine::Task<> ShowPage(Engine::Words words) {
    std::optional<std::string> html;
    // Read before the old page goes: a missing file throws here and leaves what is shown.
    if (words.Count() > 0) html = ReadPage(words);
    const bool hasMouse = words.Has(2, "mouse");
    if (Engine::SceneObject* const shown = Engine::World::Current().Find(path)) shown->Destroy();
    if (html) {
        // A bare name like "a.html" has no parent folder of its own; made absolute, it gives the
        // working folder.
        const std::filesystem::path folder = std::filesystem::absolute(words.Text(0)).parent_path();
        Engine::SceneObject& screen = Show(*html, folder, words.NumberOr(1, usualWidth));
        if (hasMouse) screen.GetInChildren<HtmlParser::HtmlPage>()->Object().Add<HtmlParser::PageMouse>();
    }
    co_await Engine::FrameOver();
}

}  // namespace

void AddPageCommand(Engine::Commands& commands) {
    commands.Add("page-menu X Y", "presses a pixel with the mouse's second button", OpenMenu);
    commands.Add("page-boxes FILE", "tells how a page is understood: its boxes, one within the other",
                 [](const Engine::Words& words) {
                     // Declared before the page that uses it, and so destroyed after it.
                     HtmlParser::ScreenAdapter adapter;
                     HtmlParser::HtmlContainerInt page(adapter, {usualWidth, usualWidth});
                     page.SetHtml(ReadPage(words));
                     return Engine::Json(page.Root() != nullptr ? GenerateBoxTree(*page.Root()) : "");
                 });
    commands.Add(
        "page [FILE [WIDTH [mouse]]]",
        "shows a page as its author sees it, or none; with a mouse its texts are selected instead of moved",
        ShowPage);
}

}  // namespace VUV::Liveops::DynamicRenderer
