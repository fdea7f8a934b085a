#pragma once

#include <cstdint>
#include <filesystem>
#include <string_view>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/animation/TimelineTrack.h"
#include "engine/animation/Tweens.h"
#include "engine/async/MainThread.h"
#include "engine/async/ThreadPool.h"
#include "engine/async/Waits.h"
#include "engine/audio/Haptics.h"
#include "engine/audio/SoundMixer.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/draw/LetterPages.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Sprites.h"
#include "engine/draw/Stage.h"
#include "engine/frame/AppState.h"
#include "engine/frame/FrameLoop.h"
#include "engine/frame/Outside.h"
#include "engine/frame/Screen.h"
#include "engine/scene/DelayedActions.h"
#include "engine/scene/Templates.h"
#include "engine/scene/World.h"
#include "engine/storage/AssetCatalog.h"
#include "engine/storage/Content.h"
#include "engine/storage/Files.h"
#include "engine/storage/PreferenceStore.h"
#include "engine/text/Fonts.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextStyles.h"
#include "engine/ui/Interface.h"
#include "engine/ui/UiLayout.h"
#include "engine/web/Web.h"

namespace Engine {

struct RuntimeOptions {
    Clock::Source clock = Clock::Source::Machine;
    // Where the files that ship with the game lie; earlier folders win.
    std::vector<std::filesystem::path> content;
    // Where the player's files and values are kept. Without it they go when the runtime does.
    std::filesystem::path store;
};

// Everything a game runs on, put together: while it exists, its parts are in force on this thread.
class Runtime {
public:
    explicit Runtime(RuntimeOptions options);
    ~Runtime();

    void RunFrame() { frame.Run(); }
    // As many whole frames as the time takes.
    void RunFor(double seconds);
    // Loads a scene, and runs frames until it stands.
    void EnterScene(std::string_view name);

    Clock clock;
    Randoms randoms;
    Arrivals arrivals;
    ThreadPool threads;
    Content content;
    Files files;
    PreferenceStore preferences;
    Web web;
    FrameLoop frame;
    Waits waits;
    DelayedActions delayedActions;
    Tweens tweens;
    Animators animators;
    AnimatorControllers animatorControllers;
    TimelineTracks timelineTracks;
    ComponentTypes componentTypes;
    AppState app;
    Outside outside;
    Screen screen;
    Sprites sprites;
    LetterPages letterPages;
    Meshes meshes;
    Fonts fonts;
    GlyphAtlas glyphAtlas;
    Stage stage;
    TextStyles textStyles;
    Input input;
    UiLayout uiLayout;
    Interface interface;
    SoundMixer sound;
    Haptics haptics;
    World world;
    Templates templates;
    AssetCatalog assetCatalog;

    static constexpr std::chrono::nanoseconds fixedStep{20'000'000};

private:
    void RunFixedSteps();

    std::chrono::nanoseconds physicsTime{};
};

}  // namespace Engine
