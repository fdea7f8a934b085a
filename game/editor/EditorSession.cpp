#include "game/editor/EditorSession.h"

#include <charconv>

#include "engine/scene/Templates.h"
#include "engine/storage/Files.h"
#include "engine/ui/Button.h"
#include "game/level/GameScene.h"
#include "game/match3/board/GameBoard.h"
#include "game/match3/board/SwapInput.h"
#include "game/match3/level/LevelFile.h"
#include "game/scenes/Transition.h"

namespace Rivoze::Source::Match3 {
namespace {

constexpr const char* editorScene = "LevelEditor";
constexpr float transitionSeconds = 0.4f;

}  // namespace

EditorSession::EditorSession() : level(Engine::Files::Current().PathOf("Levels")) {
    // One that is gone or broken by now is no reason to stay away.
    for (const std::string& name : {lastLevel.Get(), std::string("1"), std::string("new")}) {
        if (level.Open(name)) break;
    }
    Engine::World::Current().activeSceneChanged.Subscribe(
        Engine::Handle<EditorSession>(this), [this](const std::string& scene) { FollowScene(scene); });
}

void EditorSession::KeepLevelsIn(const std::filesystem::path& folder) {
    level.KeepIn(folder);
    Open(lastLevel.Get());
}

void EditorSession::Refresh() {
    if (!Spawner()) spawnerCell = -1;
    changed();
}

void EditorSession::TakeBrush(const PaletteEntry& entry) {
    brush.type = entry.type;
    brush.detail = entry.detail;
    brush.health = entry.mostHealth;
    changed();
}

void EditorSession::Open(const std::string& name) {
    if (const Engine::Result<> opened = level.Open(name); !opened)
        return said(Engine::Describe(opened.error()));
    lastLevel.Set(name);
    spawnerCell = -1;
    Refresh();
}

void EditorSession::OpenNeighbour(int step) {
    int number = 0;
    const std::string& name = level.Name();
    std::from_chars(name.data(), name.data() + name.size(), number);
    if (number + step > 0) Open(std::to_string(number + step));
}

bool EditorSession::Save() {
    const Engine::Result<> saved = level.Save();
    said(saved ? "Level " + level.Name() + " is saved" : "Not saved: " + Engine::Describe(saved.error()));
    changed();
    return saved.IsSuccessful();
}

const LevelSpawner* EditorSession::Spawner() const {
    const auto& spawners = level.Get().spawners;
    const bool isThere = spawnerCell >= 0 && spawnerCell < static_cast<int>(spawners.size());
    return isThere && spawners[spawnerCell] ? &*spawners[spawnerCell] : nullptr;
}

void EditorSession::Play() {
    if (const std::string fault = level.Fault(); !fault.empty()) return said("Can't be played: " + fault);
    isPlaying = true;
    Game::Transition::LoadLevel("GameScene", transitionSeconds, {1, 1, 1, 1});
}

void EditorSession::KeepMoves() {
    if (lastMoves.empty()) return said("Play the level first");
    Change([this](Level& changed) { changed.recordedSwaps = lastMoves; });
}

void EditorSession::ForgetMoves() {
    Change([](Level& changed) { changed.recordedSwaps.emplace(); });
}

void EditorSession::FollowScene(const std::string& scene) {
    if (!isPlaying) return;
    auto* game = dynamic_cast<GameScene*>(Game::BaseScene::CurrentScene.Get());
    if (scene == "GameScene" && game) {
        game->level = level.Name();
        game->practiceLevel = *LevelFile::Read(level.Copy());
        // Replays begin without them, too.
        game->gameBoard->givesGifts = false;
        lastMoves.clear();
        game->gameBoard->input.onMoveTaken.Subscribe(Engine::Handle<EditorSession>(this),
                                                     [this](const RecordedSwap& move, bool holds) {
                                                         if (holds) lastMoves.push_back(move);
                                                     });
        auto* back = Engine::Templates::Current().Make("editor/BackButton").GetInChildren<Engine::Button>();
        back->onClick.AddListener(Engine::Handle<EditorSession>(this), [] {
            Game::Transition::LoadLevel(editorScene, transitionSeconds, {1, 1, 1, 1});
        });
        return;
    }
    isPlaying = false;
    // Home isn't where the player came from.
    if (scene != editorScene) Engine::World::Current().LoadScene(editorScene);
}

}  // namespace Rivoze::Source::Match3
