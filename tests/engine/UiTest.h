#pragma once

#include <gtest/gtest.h>

#include <cmath>

#include "engine/core/Journal.h"
#include "engine/frame/Runtime.h"
#include "engine/ui/Canvas.h"
#include "tests/support/TestFolder.h"

namespace Engine {

// A screen of 1080 x 1920 with what a test puts on it, written as data.
class UiTest : public testing::Test {
protected:
    UiTest() {
        Journal::Instance().SetEcho(false);
        Sprite picture;
        picture.texture = {0, 0, 1, 1};
        picture.size = {80, 60};
        picture.trimmed = {0, 0, 80, 60};
        runtime.sprites.Put("picture", picture);
        Journal::Instance().Reset();
    }

    // An object below another one, or at the top of the scene.
    SceneObject& Make(const std::string& data, SceneObject* parent = nullptr) {
        const std::string name = "test-" + std::to_string(++made);
        folder.Write("templates/" + name + ".json", data);
        EXPECT_EQ(runtime.templates.Check("templates/" + name), "") << data;
        return runtime.templates.Make(name, parent);
    }

    // Where it lies on the screen, in whole pixels from the lower left: x, y, width, height.
    using Area = std::array<int, 4>;
    static Area OnScreen(const SceneObject& object) {
        const auto corners = UiRect::Of(object)->WorldCorners();
        const Canvas& canvas = *object.GetInParents<Canvas>();
        const Vec2 low = canvas.ToScreen(corners[0]), high = canvas.ToScreen(corners[2]);
        const auto whole = [](float length) { return static_cast<int>(std::lround(length)); };
        return {whole(low.x), whole(low.y), whole(high.x - low.x), whole(high.y - low.y)};
    }
    static Area OnScreen(SceneObject& root, const char* path) { return OnScreen(*root.Find(path)); }

    // A finger that goes from one place to another, one frame for each step.
    void Swipe(Vec2 from, Vec2 to, int steps = 6) {
        runtime.input.Press(1, from);
        runtime.RunFrame();
        for (int i = 1; i <= steps; ++i) {
            runtime.input.Move(1, Mix(from, to, static_cast<float>(i) / static_cast<float>(steps)));
            runtime.RunFrame();
        }
        runtime.input.Release(1, to);
        runtime.RunFrame();
    }
    void Tap(Vec2 at) { Swipe(at, at, 0); }

    TestFolder folder;
    Runtime runtime{{Clock::Source::Hand, {folder.path, LOOPRIDE_BUILT_CONTENT, LOOPRIDE_SOURCE "/content"}}};

private:
    int made = 0;
};

}  // namespace Engine
