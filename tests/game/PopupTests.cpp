/*
 * Checks how dialogs open, stack up, dim the scene and go away again, against a small world built
 * from templates written to a temporary folder. Each test opens dialogs by template name through a
 * BaseScene, moves time on with RunFor and then looks at the popup stack, the dimming panel and
 * the dialog itself. The run times are chosen around the two animation lengths, 0.3 to open and
 * 0.2 to close, so changing those lengths means changing the waits too.
 */
#include <gtest/gtest.h>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/ui/CanvasGroup.h"
#include "game/scenes/BaseScene.h"
#include "tests/support/TestFolder.h"

namespace Game {
namespace {

using Engine::Clock;
using Engine::Runtime;
using Engine::SceneObject;

// Copies what the setup callback wrote at the moment of the first frame, so a callback that ran
// too late would leave seenAtFirstFrame empty.
struct FirstDialog : Popup {
    std::string seenAtFirstFrame, setUpWith;
    void FirstFrame() override { seenAtFirstFrame = setUpWith; }
};

// Opens only when there is something to show.
struct ShyDialog : Popup {
    bool CanOpen() const override { return false; }
};

class PopupTest : public testing::Test {
protected:
    PopupTest() {
        // Waits in the tests are measured against these: 0.4 outlasts either animation, while 0.1
        // ends in the middle of closing.
        Write("animators/Dialog.json",
              R"({ "states": { "Rest": {}, "Open": { "length": 0.3 }, "Close": { "length": 0.2 } } })");
        Write("templates/Panel.json", R"({ "UiRect": { "fill": [0, 0, 0, 0] },
            "PopupBlockingPanelController": { "blockingObject": "Dim", "blockingImage": "Dim" },
            "children": [ { "name": "Dim", "UiRect": { "fill": [0, 0, 0, 0] }, "Image": { "color": "#000000" } } ] })");
        // Carries a panel of its own besides the one the scene makes, so that an upper dialog can
        // dim the one below it.
        Write("templates/First.json", R"({ "Animator": { "controller": "Dialog" }, "FirstDialog": {},
            "children": [ { "name": "Own", "template": "Panel" } ] })");
        // Without an Animator there is nothing to wait for, so closing takes effect within the
        // call. Kept and Other differ in nothing but their file names.
        Write("templates/Kept.json", R"({ "Popup": { "closeBehavior": "Disable" } })");
        Write("templates/Other.json", R"({ "Popup": { "closeBehavior": "Disable" } })");
        Write("templates/Shy.json", R"({ "ShyDialog": {} })");

        // Templates name their components by text, so these types must be registered before the
        // first template that mentions them is made.
        runtime.componentTypes.AddAll<PopupBlockingPanelController, Popup, FirstDialog, ShyDialog>();
        SceneObject& canvas = runtime.world.Create("Canvas");
        canvas.Add<Engine::UiRect>();
        canvas.Add<Engine::Canvas>();
        scene = &canvas.AddChild("Scene").Add<BaseScene>(
            canvas, Engine::Template<PopupBlockingPanelController>("Panel"));
    }

    void Write(const std::string& file, const std::string& text) { folder.Write(file, text); }
    // Looks at the scene's shared panel and not at a dialog's own. Any alpha above 0 counts, so a
    // fade must have run out before this turns false.
    bool IsDimmed() {
        SceneObject* dim = runtime.world.Find("/Canvas/Panel/Dim");
        return dim && dim->Get<Engine::Image>()->GetColor().a > 0;
    }

    // Must stay declared before runtime, which takes its path on construction.
    TestFolder folder;
    Runtime runtime{{Clock::Source::Hand, {folder.path}}};
    BaseScene* scene = nullptr;
};

TEST_F(PopupTest, ADialogTakesNoTapsWhileItComesAndGoes) {
    Write("templates/Buttons.json",
          R"({ "CanvasGroup": {}, "Animator": { "controller": "Dialog" }, "Popup": {} })");
    Popup* dialog = scene->OpenPopup("Buttons");
    const auto takesTaps = [&] { return Engine::CanvasGroup::AllInteractable(dialog->Object()); };
    EXPECT_FALSE(takesTaps());
    runtime.RunFor(0.4);
    EXPECT_TRUE(takesTaps());
    dialog->Close();
    EXPECT_FALSE(takesTaps());

    // One that is closed on its way in stays closed to taps.
    dialog = scene->OpenPopup("Buttons");
    // Closes at 0.25, before the 0.3 of opening are over. The further 0.1 passes the moment when
    // opening would have ended, yet falls short of the 0.2 that closing takes.
    runtime.RunFor(0.25);
    dialog->Close();
    runtime.RunFor(0.1);
    EXPECT_FALSE(takesTaps());
}

TEST_F(PopupTest, ADialogIsSetUpBeforeItsFirstFrameAndLeavesTheStackWhenItsClosingWasSeen) {
    std::vector<std::string> told;
    FirstDialog* dialog = scene->OpenPopup<FirstDialog>("First", [&](FirstDialog& opened) {
        opened.setUpWith = "a gift";
        opened.onClose.AddListener([&] { told.push_back("closed"); });
    });
    ASSERT_NE(dialog, nullptr);
    // Turns false once the dialog is destroyed, which the raw pointer can't show. After the
    // closing has run out, the handle is all that may still be asked.
    const Engine::Handle<FirstDialog> handle = dialog;
    runtime.RunFor(0.4);
    EXPECT_EQ(dialog->seenAtFirstFrame, "a gift");
    EXPECT_TRUE(IsDimmed());
    EXPECT_TRUE(scene->Popups().AnyPopupOpen());

    dialog->Close();
    // Half of the closing animation: the dialog is still seen, so it stays on the stack and its
    // listeners haven't been told.
    runtime.RunFor(0.1);
    EXPECT_TRUE(scene->Popups().AnyPopupOpen());
    EXPECT_TRUE(told.empty());
    runtime.RunFor(0.4);
    EXPECT_EQ(told, std::vector<std::string>{"closed"});
    EXPECT_FALSE(scene->Popups().AnyPopupOpen());
    EXPECT_FALSE(handle);
    EXPECT_FALSE(IsDimmed());
}

TEST_F(PopupTest, TheSceneStaysDimmedWhileAnyDialogAsksForIt) {
    auto* lower = scene->OpenPopup<FirstDialog>("First");
    auto* upper = scene->OpenPopup<FirstDialog>("First");
    runtime.RunFor(0.4);
    const auto ownPanel = [](FirstDialog* dialog) { return dialog->Object().Find("Own/Dim")->IsActive(); };
    EXPECT_FALSE(ownPanel(lower));
    EXPECT_TRUE(ownPanel(upper)) << "the second dims the first";
    // Takes away the lower dialog while the upper one stays, so the shared panel must remain dark.
    lower->SnapClose();
    runtime.RunFor(0.4);
    EXPECT_TRUE(IsDimmed());
    scene->CloseCurrentPopup();
    EXPECT_FALSE(scene->Popups().AnyPopupOpen());
    runtime.RunFor(0.4);
    EXPECT_FALSE(IsDimmed());

    Engine::Journal::Instance().SetEcho(false);
    // Drops what was noted so far, so that the last entry read below comes from closing with an
    // empty stack.
    Engine::Journal::Instance().TakeNew();
    scene->CloseCurrentPopup();
    EXPECT_EQ(Engine::Journal::Instance().TakeNew().back().text, "CloseCurrentPopup(): currentPopups empty");
}

TEST_F(PopupTest, OneThatHidesIsShownAgainAndOneThatRefusesLeavesNothingBehind) {
    Popup* first = scene->OpenPopup("Kept");
    first->Close();
    EXPECT_FALSE(first->Object().IsActive());
    EXPECT_FALSE(scene->Popups().AnyPopupOpen());
    // With the Disable behavior the hidden object is kept, and opening the same template again
    // gives back the same pointer instead of a second copy.
    EXPECT_EQ(scene->OpenPopup("Kept"), first);
    EXPECT_TRUE(first->Object().IsActive());
    EXPECT_EQ(scene->Popups().CurrentPopups().size(), 1u);
    // Another of its class is another dialog, also when the first opens it.
    first->OpenDialog("Other");
    EXPECT_EQ(scene->Popups().CurrentPopups().size(), 2u);
    EXPECT_EQ(scene->Popups().CurrentPopups().back()->Object().Name(), "Other");
    scene->CloseCurrentPopup();
    first->Close();
    runtime.RunFor(0.4);

    // CanOpen() refuses, so the caller gets null and neither the stack, the dimming nor the world
    // may keep a trace.
    EXPECT_EQ(scene->OpenPopup("Shy"), nullptr);
    runtime.RunFor(0.4);
    EXPECT_FALSE(scene->Popups().AnyPopupOpen());
    EXPECT_FALSE(IsDimmed());
    EXPECT_EQ(runtime.world.Find("Shy"), nullptr);
}

TEST_F(PopupTest, OneThatIsOpenedAgainOnItsWayOutStays) {
    Write(
        "templates/Slow.json",
        R"({ "CanvasGroup": {}, "Animator": { "controller": "Dialog" }, "Popup": { "closeBehavior": "Disable" } })");
    Popup* const dialog = scene->OpenPopup("Slow");
    int closed = 0;
    dialog->onClose.AddListener([&] { ++closed; });
    runtime.RunFor(0.4);
    dialog->Close();
    runtime.RunFor(0.1);
    // Comes at 0.1 of the 0.2 that closing takes. The long wait after it would let a leftover
    // closing finish, hide the dialog and count up closed.
    EXPECT_EQ(scene->OpenPopup("Slow"), dialog);
    runtime.RunFor(1);
    EXPECT_TRUE(dialog->IsOpen());
    EXPECT_TRUE(Engine::CanvasGroup::AllInteractable(dialog->Object()));
    EXPECT_EQ(closed, 0);
    dialog->Close();
    runtime.RunFor(0.1);
    EXPECT_EQ(closed, 0) << "it is still seen";
    runtime.RunFor(0.4);
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(scene->Popups().AnyPopupOpen());
}

struct OtherScene : BaseScene {};

TEST_F(PopupTest, ADialogOpenedInAnotherSceneThanItsOwnFailsWithAnError) {
    const Popup* dialog = scene->OpenPopup("Kept");
    EXPECT_EQ(&dialog->Scene<BaseScene>(), scene);
    // The scene is a plain BaseScene, so asking for a derived type it doesn't have must throw
    // rather than return a wrong reference.
    EXPECT_THROW(dialog->Scene<OtherScene>(), std::logic_error);
}

}  // namespace
}  // namespace Game
