#pragma once

#include <optional>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/editor/Choices.h"
#include "game/editor/EditorBoard.h"
#include "game/editor/EditorSession.h"

namespace Rivoze::Source::Match3 {

// The scene in which levels are made. A finger paints the board with the brush, and a stroke is one step; the
// mouse's other button takes up what lies there. What is done often has a key.
class LevelEditorDeluxe : public Engine::Component {
public:
    static auto Fields() {
        using Self = LevelEditorDeluxe;
        return Engine::Members<&Self::board, &Self::filters, &Self::state, &Self::unsaved, &Self::message,
                               &Self::place, &Self::saveButton, &Self::discardButton, &Self::undoButton,
                               &Self::redoButton>();
    }
    static auto Operations() {
        using Self = LevelEditorDeluxe;
        return Engine::Members<&Self::Save, &Self::Discard, &Self::Undo, &Self::Redo, &Self::Play,
                               &Self::GoHome, &Self::Copy, &Self::Paste>();
    }

    void Save() { Session().Save(); }
    void Discard() { Session().Discard(); }
    void Undo() { Session().Undo(); }
    void Redo() { Session().Redo(); }
    void Play();
    void GoHome();
    void Copy() { Session().Copy(); }
    void Paste() { Session().Paste(); }

    const EditorBoard& Board() const { return *board; }

    void FirstFrame() override;
    void EveryFrame() override;

private:
    static EditorSession& Session() { return EditorSession::Instance(); }

    void Refresh();
    void ShowBoard();
    void Say(const std::string& text);

    void FollowFinger();
    void Touch(Coord cell);
    void TouchSpawner(Coord cell);
    void EndStroke();
    void TakeUp(Coord cell);
    void HearKeys();

    Engine::Handle<EditorBoard> board;
    Engine::Handle<Choices> filters;
    Engine::Handle<Engine::Label> state, message, place;
    // Seen while there is something to save.
    Engine::Handle<Engine::SceneObject> unsaved;
    Engine::Handle<Engine::Control> saveButton, discardButton, undoButton, redoButton;

    EditorBoard::Filter filter = EditorBoard::Filter::All;
    std::string shownLevel;
    bool wasTyping = false;
    // Of the stroke under way.
    std::optional<Coord> strokeBegan, lastTouched;
};

}  // namespace Rivoze::Source::Match3
