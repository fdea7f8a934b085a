/*
 * Checks how a cut-out figure moves by its gestures, and that the game's own figures are complete.
 * The fixture writes a doll and its template to a folder, makes it and collects the names of
 * gestures that have ended. The tests ask for a gesture, run time on and measure the drawn parts
 * by their vertices. The last two tests load the real content instead, and one of them steers a
 * figure through its animator.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "engine/animation/Animator.h"
#include "engine/core/Journal.h"
#include "engine/draw/CutOutFigure.h"
#include "engine/frame/Runtime.h"
#include "tests/support/TestFolder.h"

namespace Engine {
namespace {

// A body of 100 x 100 with an arm on each side, turned by its gestures.
class FigureTest : public testing::Test {
protected:
    FigureTest() {
        Journal::Instance().SetEcho(false);
        folder.Write("figures/Doll.json", R"({
            "size": [100, 100], "pictures": "doll/",
            "parts": [ { "name": "body", "pivot": [50, 100] },
                       { "name": "arm-left", "parent": "body", "pivot": [30, 50] },
                       { "name": "arm-right", "parent": "body", "pivot": [70, 50] } ],
            "faces": { "smile": {} },
            "stance": [ { "part": "arm-left", "turn": 10 } ],
            "asked": { "*Exit": ["Go"], "cheer": ["Wave", "Stand"] },
            "gestures": {
                "Stand": { "length": 1, "rounds": 0 },
                "Wave": { "length": 0.5, "rounds": 2, "next": "Stand",
                          "keys": [ { "at": 0.25, "part": "arm-both", "turn": 90 }, { "at": 0.5, "part": "arm-both" } ] },
                "Bow": { "length": 0.5, "keys": [ { "at": 0.5, "part": "body", "offset": [0, 20] } ] },
                "Go": { "length": 0.5, "leaves": true } } })");
        Sprite cutOut;
        cutOut.size = {100, 100};
        cutOut.trimmed = {0, 0, 100, 100};
        // The names are the figure's "pictures" prefix followed by the part's name. All three
        // pictures are as large as the whole figure.
        for (const char* part : {"doll/body", "doll/arm-left", "doll/arm-right"})
            runtime.sprites.Put(part, cutOut);
        Journal::Instance().Reset();

        folder.Write("templates/Doll.json",
                     R"({ "CutOutFigure": { "figure": "Doll", "height": 1, "gesture": "Stand" } })");
        doll = runtime.templates.Make("Doll").Get<CutOutFigure>();
        doll->gestureEnded.Subscribe([this](Name name) { ended += name.Text() + " "; });
    }
    // How far a part is turned to the left, and how high it stands in pixels.
    std::pair<int, int> Place(std::size_t part) {
        // Parts are drawn in the order of the figure's list, four vertices each, so part 1 is the
        // left arm. The first two corners are the ends of the left edge, whose slant gives the
        // turn. A part that wasn't drawn gives two zeros.
        DrawList list;
        list.Begin(runtime.screen.Size());
        runtime.stage.Draw(list);
        const auto& vertices = list.Vertices();
        if (vertices.size() <= part * 4) return {0, 0};
        const auto &low = vertices[part * 4], &high = vertices[part * 4 + 1];
        const double turn = std::atan2(low.x - high.x, high.y - low.y) * 180 / pi;
        // The middle of the screen is at 960, where the figure's lower edge stands at rest.
        return {std::lround(turn), std::lround(low.y - 960)};
    }

    TestFolder folder;
    Runtime runtime{{Clock::Source::Hand, {folder.path}}};
    CutOutFigure* doll = nullptr;
    std::string ended;
};

TEST_F(FigureTest, GesturesMoveBothSidesAndLeadOn) {
    EXPECT_EQ(Place(1).first, -10);
    doll->Gesture("Wave");
    runtime.RunFor(0.25);
    // The key's turn replaces the 10 of the stance instead of adding to it, and "arm-both" turns
    // the right arm the mirrored way.
    EXPECT_EQ(Place(1).first, -90);
    EXPECT_EQ(Place(2).first, 90);
    // At 0.75 s the second round has reached the same key as the first at 0.25.
    runtime.RunFor(0.5);
    EXPECT_EQ(Place(1).first, -90) << "in the second round";
    // Two rounds of half a second are over by now, and "next" has led on to "Stand", where the arm
    // is back in its stance.
    runtime.RunFor(0.5);
    EXPECT_EQ(doll->CurrentGesture(), "Stand");
    EXPECT_EQ(Place(1).first, -10);
    EXPECT_EQ(ended, "Wave ");
}

TEST_F(FigureTest, WhatStaysHoldsUntilTheNextOneAndWhoLeavesIsNotSeen) {
    doll->Gesture("Bow");
    runtime.RunFor(2);
    // "Bow" has no next gesture, so its last key holds for the remaining 1.5 s. Offsets count
    // downwards, and at this size one of the figure's units is one pixel.
    EXPECT_EQ(Place(0).second, -20);
    EXPECT_EQ(ended, "Bow ");
    doll->Gesture("Stand");
    EXPECT_EQ(Place(0).second, -20) << "begins where the last one ended";
    runtime.RunFor(0.3);
    EXPECT_EQ(Place(0).second, 0);
    // No gesture has this name; it fits the pattern "*Exit", which stands for "Go". That one
    // leaves, so after its half second there is neither a gesture nor a picture.
    doll->Gesture("ShopExit");
    runtime.RunFor(0.6);
    EXPECT_TRUE(doll->CurrentGesture().Empty());
    DrawList list;
    list.Begin(runtime.screen.Size());
    runtime.stage.Draw(list);
    EXPECT_TRUE(list.Vertices().empty());
    doll->Gesture("cheer");
    // "cheer" stands for a series: the two rounds of "Wave" take one second, then "Stand" follows.
    runtime.RunFor(1.1);
    EXPECT_EQ(doll->CurrentGesture(), "Stand");
}

TEST(FigureContentTest, EveryFigureHasItsPicturesAndGestures) {
    const std::string source = LOOPRIDE_SOURCE "/content";
    Runtime runtime{{Clock::Source::Hand, {source, LOOPRIDE_BUILT_CONTENT}}};
    const std::vector<std::string> figures = runtime.content.List("figures");
    // With an empty list the loop below would check nothing and still pass.
    EXPECT_FALSE(figures.empty());
    for (const std::string& name : figures) {
        const Figure figure = Figure::Read(ParseJson(*runtime.content.Text(name)));
        for (const Figure::Part& part : figure.parts) {
            // A part may have no picture of its own, so empty names are let through, but the
            // pictures of its other looks are checked as well.
            std::vector<Name> pictures{part.sprite};
            for (const auto& [look, sprite] : part.looks) pictures.push_back(sprite);
            for (const Name picture : pictures)
                EXPECT_TRUE(picture.Empty() || runtime.sprites.Contains(picture)) << picture.Text();
        }
        for (const auto& [gesture, what] : figure.gestures)
            EXPECT_TRUE(what.next.Empty() || figure.gestures.Contains(what.next)) << gesture.Text();
        // What is asked for has to lead to gestures the figure has, whereas a gesture's own "next"
        // may be empty.
        for (const auto& [asked, meant] : figure.asked) {
            for (const Name gesture : meant) EXPECT_TRUE(figure.gestures.Contains(gesture)) << asked;
        }
    }
}

TEST(FigureContentTest, TheHostDoesWhatHisAnimatorIsAsked) {
    Runtime runtime{{Clock::Source::Hand, {LOOPRIDE_SOURCE "/content", LOOPRIDE_BUILT_CONTENT}}};
    const SceneObject& host = runtime.templates.Make("Host");
    const auto& figure = *host.Get<CutOutFigure>();
    auto& animator = *host.Get<Animator>();
    // The states of the animator on the left, the gestures expected from the figure on the right;
    // "hyped" and "sad" go by other names there.
    const std::pair<const char*, const char*> asked[] = {{"Victory", "Victory"},
                                                         {"Idle", "Idle"},
                                                         {"hyped", "Powerup2"},
                                                         {"sad", "Fail"},
                                                         {"Nervous", "Nervous"}};
    for (const auto& [state, gesture] : asked) {
        animator.Play(state);
        // The figure is never told directly: it takes up the animator's state while the frames
        // run.
        runtime.RunFor(0.1);
        EXPECT_EQ(figure.CurrentGesture(), gesture) << state;
    }
    animator.SetTrigger("Powerup1");
    runtime.RunFor(0.1);
    EXPECT_EQ(figure.CurrentGesture(), "Powerup1");
    // Nobody asks for "Idle" here; once the power-up is over, the host returns to it by himself.
    runtime.RunFor(2);
    EXPECT_EQ(figure.CurrentGesture(), "Idle");
}

}  // namespace
}  // namespace Engine
