/*
 * Declares the panel for a level's name, size, limit, difficulty, colors, boosters and recorded
 * moves. The buttons' methods only pass the request on to the shared EditorSession, so the panel
 * holds no state but its handles.
 */
#pragma once

#include "game/editor/Choices.h"
#include "game/editor/EditorSession.h"
#include "game/editor/Stepper.h"

namespace Rivoze::Source::Match3 {

// Which level it is, and what holds for all of it.
class LevelPanel : public Engine::Component {
public:
    static auto Fields() {
        using Self = LevelPanel;
        return Engine::Members<&Self::name, &Self::width, &Self::height, &Self::limit, &Self::limitTypes,
                               &Self::difficulties, &Self::colors, &Self::boosters, &Self::record>();
    }

    static auto Operations() {
        using Self = LevelPanel;
        return Engine::Members<&Self::LoadPreviousLevel, &Self::LoadNextLevel, &Self::KeepMoves,
                               &Self::ForgetMoves, &Self::RunUnitTest, &Self::RunUnitTestFast,
                               &Self::RunAllUnitTests>();
    }

    void LoadPreviousLevel() { EditorSession::Instance().OpenNeighbour(-1); }
    void LoadNextLevel() { EditorSession::Instance().OpenNeighbour(1); }
    void KeepMoves() { EditorSession::Instance().KeepMoves(); }
    // The flag is what tells this from RunAllUnitTests, which passes true.
    void RunUnitTest() { EditorSession::Instance().Validate(false); }
    void RunUnitTestFast() { EditorSession::Instance().ValidateOften(); }
    void RunAllUnitTests() { EditorSession::Instance().Validate(true); }
    void ForgetMoves() { EditorSession::Instance().ForgetMoves(); }

    // The handles must be set by now, as they are used without a check.
    void FirstFrame() override;

private:
    void OfferAll();
    void Listen();
    // Reads the whole level anew, whichever part of it changed.
    void Refresh();

    Engine::Handle<ShortField> name;
    // The limit counts moves or seconds, as limitTypes says.
    Engine::Handle<Stepper> width, height, limit;
    // How many moves the level remembers.
    Engine::Handle<Engine::Label> record;
    Engine::Handle<Choices> limitTypes, difficulties, colors, boosters;
};

}  // namespace Rivoze::Source::Match3
