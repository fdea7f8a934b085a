/*
 * Keeps the level, the brush and the chosen spawner while scenes come and go, and carries the
 * level into a game and back. Edits end in `changed`, on which the panels look again. Play only
 * sets isPlaying and loads GameScene; once that scene is active, FollowScene hands it to
 * BeginTrial, which gives it the level and, when toValidate holds names, leaves the rest to
 * MatchValidation. What isn't saved is stored as JSON when the app quits and taken up by the next
 * constructor.
 */
#include "game/editor/EditorSession.h"

#include <algorithm>
#include <charconv>
#include <nlohmann/json.hpp>

#include "engine/core/Format.h"
#include "engine/data/Json.h"
#include "engine/data/ReadData.h"
#include "engine/frame/AppState.h"
#include "engine/scene/Templates.h"
#include "engine/storage/Content.h"
#include "engine/storage/Files.h"
#include "engine/ui/Button.h"
#include "game/editor/MatchValidation.h"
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
    // Before OpenLast, since the level opened there may be one of those taken up here.
    TakeUpUnsaved();
    OpenLast();
    TakeUpBrush();
    const Engine::Handle<EditorSession> self(this);
    Engine::World::Current().activeSceneChanged.Subscribe(
        self, [this](const std::string& scene) { FollowScene(scene); });
    Engine::AppState::Current().quits.Subscribe(self, [this] { KeepUnsaved(); });
}

void EditorSession::Begin(const std::filesystem::path& folder, const std::string& name) {
    level.KeepIn(folder);
    if (name.empty()) return OpenLast();
    if (const Engine::Result<> opened = level.Open(name); !opened)
        throw std::runtime_error(Engine::Describe(opened.error()));
    lastLevel.Set(name);
}

void EditorSession::OpenLast() {
    // One that is gone or broken by now is no reason to stay away.
    news.clear();
    for (const std::string& name : {lastLevel.Get(), std::string("1"), std::string("new")}) {
        const Engine::Result<> opened = level.Open(name);
        if (opened) break;
        // Only the first failure is told, even when a later name opens: with level 7 broken and
        // level 1 opened, the news is about 7.
        if (news.empty()) news = Engine::Describe(opened.error());
    }
}

void EditorSession::Refresh() {
    // After an undo or on a smaller board the chosen cell may have no spawner. The choice is
    // dropped, or it would return by itself with the next spawner put there.
    if (!Spawner()) chosenSpawner.reset();
    changed();
}

void EditorSession::TakeBrush(const PaletteEntry& entry) {
    brush.type = entry.type;
    brush.detail = entry.detail;
    brush.health = entry.UsualHealth();
    ShowBrush();
}

void EditorSession::ShowBrush() {
    lastBrushType.Set(static_cast<int>(brush.type));
    lastBrushDetail.Set(brush.detail);
    lastBrushMode.Set(static_cast<int>(brush.mode));
    lastBrushHealth.Set(brush.health);
    changed();
}

void EditorSession::TakeUpBrush() {
    const int mode = lastBrushMode.Get();
    if (mode >= 0 && mode <= static_cast<int>(BrushMode::Fill)) brush.mode = static_cast<BrushMode>(mode);
    const Brush last{static_cast<BrushType>(lastBrushType.Get()), lastBrushDetail.Get()};
    const bool isForCells = (last.type >= BrushType::Spawner && last.type <= BrushType::Floor) ||
                            last.IsElement(ElementType::None);
    // A kind may have gone since.
    const PaletteEntry* entry = FindEntry(palette, last.type, last.detail);
    // Brushes from Spawner to Floor and the empty element need no palette entry. With any other
    // kind that isn't found, type, detail and health stay as they were.
    if (!entry && !isForCells) return;
    brush.type = last.type;
    brush.detail = last.detail;
    // A stored health of 5 becomes 3 where the entry allows 3 at most; without an entry it is 1.
    brush.health = std::clamp(lastBrushHealth.Get(), 1, entry ? entry->mostHealth : 1);
}

void EditorSession::Open(const std::string& name) {
    if (const Engine::Result<> opened = level.Open(name); !opened)
        return said(Engine::Describe(opened.error()));
    lastLevel.Set(name);
    chosenSpawner.reset();
    Refresh();
}

void EditorSession::OpenNeighbour(int step) {
    int number = 0;
    const std::string& name = level.Name();
    std::from_chars(name.data(), name.data() + name.size(), number);
    // A name that doesn't begin with a number leaves 0: from "new" a step up leads to level 1, and
    // a step down, like one from level 1, leads nowhere.
    if (number + step > 0) Open(std::to_string(number + step));
}

bool EditorSession::Save() {
    const Engine::Result<> saved = level.Save();
    said(saved ? "Level " + level.Name() + " is saved" : "Not saved: " + Engine::Describe(saved.error()));
    changed();
    return saved.IsSuccessful();
}

const LevelSpawner* EditorSession::Spawner() const {
    const int cell = SpawnerCell();
    return cell < 0 ? nullptr : &*level.Get().spawners[cell];
}

int EditorSession::SpawnerCell() const {
    const Level& now = level.Get();
    // Resize and undo leave chosenSpawner alone, so its cell may lie outside the board when
    // Refresh asks, and Index is only meant for cells within.
    if (!chosenSpawner || !now.Contains(chosenSpawner->x, chosenSpawner->y)) return -1;
    const int cell = now.Index(chosenSpawner->x, chosenSpawner->y);
    return now.spawners[cell] ? cell : -1;
}

void EditorSession::Play() {
    if (const std::string fault = level.Fault(); !fault.empty()) {
        // Validate has filled the list before it calls this. Left there, it would turn the next
        // game into a validation.
        toValidate.clear(), isQuick = false;
        return said("Can't be played: " + fault);
    }
    isPlaying = true;
    Game::Transition::LoadLevel("GameScene", transitionSeconds, {1, 1, 1, 1});
}

void EditorSession::Validate(bool isWholeSet) {
    std::vector<std::string> names{level.Name()};
    if (isWholeSet) {
        const auto list = Engine::Content::Current().Text("MatchValidation/testLevels");
        if (!list) return said("No levels are recorded: start with --content tests/recorded");
        names = Engine::ReadAs<std::vector<std::string>>(Engine::ParseJson(*list).at("testLevels"));
    }
    toValidate = std::move(names);
    Play();
}

void EditorSession::ValidateOften() {
    constexpr int times = 100;
    toValidate.assign(times, level.Name());
    isQuick = true;
    Play();
}

void EditorSession::KeepMoves() {
    if (lastMoves.empty()) return said("Play the level first");
    Change([this](Level& changed) { changed.recordedSwaps = lastMoves; });
}

void EditorSession::ForgetMoves() {
    // Leaves an empty record, not none.
    Change([](Level& changed) { changed.recordedSwaps.emplace(); });
}

void EditorSession::FollowScene(const std::string& scene) {
    // The flag falls at every change of scene, so only the one that follows Play at once can be a
    // trial. A GameScene reached otherwise gets neither the level nor the button.
    const bool isTrial = std::exchange(isPlaying, false) && scene == "GameScene";
    if (isTrial) BeginTrial(dynamic_cast<GameScene&>(*Game::BaseScene::CurrentScene));
    if (!isTrial && scene != "BusinessScene") return;
    auto* back = Engine::Templates::Current().Make("editor/BackButton").GetInChildren<Engine::Button>();
    back->onClick.AddListener(Engine::Handle<EditorSession>(this), [] {
        Game::Transition::LoadLevel(editorScene, transitionSeconds, {1, 1, 1, 1});
    });
}

void EditorSession::BeginTrial(GameScene& scene) {
    const Engine::Handle<EditorSession> self(this);
    scene.level = level.Name();
    // Read from text, so that the game has a level of its own and the edited one stays as it is.
    scene.practiceLevel = *LevelFile::Read(level.Copy());
    scene.isTrial = true;
    scene.wayOut = editorScene;
    // Replays begin without them, too.
    scene.gameBoard->givesGifts = false;
    lastMoves.clear();
    scene.gameBoard->input.onMoveTaken.Subscribe(self, [this](const RecordedSwap& move, bool holds) {
        if (holds) lastMoves.push_back(move);
    });
    // Leaves before the subscription below: a validation brings no news of won or lost.
    if (!toValidate.empty()) return BeginValidation(scene);
    scene.onLevelEnded.Subscribe(self, [this, &scene](bool isWon) {
        const GameBoard& board = *scene.gameBoard;
        news = isWon ? Engine::Format("Won after {0} moves", board.movesPlayed)
                     : Engine::Format("Not won after {0} moves", board.movesPlayed);
    });
}

void EditorSession::BeginValidation(GameScene& scene) {
    scene.wayOut.clear();
    auto* validation =
        Engine::Templates::Current().Make("editor/Validation").GetInChildren<MatchValidation>();
    // Both are emptied as they are handed over, so the next Play is an ordinary game.
    validation->Begin(scene, std::exchange(toValidate, {}), std::exchange(isQuick, false));
}

// --- From one run to the next

void EditorSession::KeepUnsaved() {
    Engine::Json levels = Engine::Json::object();
    for (const auto& [name, text] : level.Unsaved()) levels[name] = text;
    // Written even when nothing is left, or levels saved since would come back as unsaved.
    unsavedLevels.Set(levels.empty() ? "" : Engine::WriteJson(levels));
}

void EditorSession::TakeUpUnsaved() {
    // Broken text gives a discarded value instead of an exception, and is_object turns it away.
    const Engine::Json levels = Engine::Json::parse(unsavedLevels.Get(), nullptr, false);
    if (!levels.is_object()) return;
    for (const auto& [name, text] : levels.items()) {
        if (text.is_string()) level.TakeUp(name, text);
    }
}

}  // namespace Rivoze::Source::Match3
