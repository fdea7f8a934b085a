#pragma once

#include "engine/scene/Templates.h"
#include "game/level/lessons/Lesson.h"
#include "game/level/lessons/LessonBoard.h"
#include "game/level/lessons/LessonView.h"

namespace Rivoze::Source::Match3 {

class GameScene;

// Gives the lessons: before a level what is new in it, and at home what is new around the levels. Page by
// page it lets the player touch only what the page is about, and goes on when that is done.
class Match3FtueManager : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&Match3FtueManager::lessonView>(); }

    // --- In a level

    // Lays the pieces of the first page ready. False when the level teaches nothing.
    bool Prepare(GameScene& gameScene, const std::string& level);
    // Once the board is there.
    void Begin();

    // --- At home, over a dialog. False when there is nothing to teach.

    bool TriggerFtue(const std::string& name);

    bool FtueActive() const { return teaching.IsRunning(); }
    // The level has ended before the lesson did.
    void Close();

    Engine::Event<> onFtueComplete;

private:
    Engine::Routine Teach();
    Engine::Routine AwaitRest();
    Engine::Routine AwaitMove(std::string text, LessonMove move);
    Engine::Routine AwaitBooster(LessonPage page);
    Engine::Routine AwaitTouch(LessonPage page);
    // Nothing on the board can be touched but that.
    void Allow(std::optional<LessonMove> move);
    void SendStep(std::size_t page, const char* what) const;

    Engine::Template<LessonView> lessonView;

    Engine::Handle<GameScene> scene;
    Lesson lesson;
    std::optional<LessonMove> firstMove;
    Engine::Handle<LessonView> view;
    Engine::RoutineHandle teaching;
};

}  // namespace Rivoze::Source::Match3
