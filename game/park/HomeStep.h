#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Game {

// Something that home shows of its own accord: what a level has won, a new feature, a dialog that is due. A
// feature derives its own and puts it into the list "Sequence" of the scene's data, where its place says what
// it goes before.
class HomeStep : public Engine::Component {
public:
    // Asked in every frame in which home shows nothing. Must cost next to nothing.
    virtual bool IsDue() const = 0;
    // Shows it. Once it ends, home looks at the whole list again.
    virtual Engine::Routine Show() = 0;
    // Whether the player may press home's buttons meanwhile, be it only once the rest is mere show.
    virtual bool LetsPlayerGoOn() const { return false; }
    // Whether it is about to bring something that nobody gets past, however quick they are: the way into the
    // next level leads to it first.
    virtual bool MustBeSeen() const { return false; }
    // Whether it asks or teaches something, but pays nothing. There is one of these at most between two
    // levels.
    virtual bool IsInvitation() const { return false; }
    // Whether it goes by the player's level. Such a step waits while a won level isn't counted yet.
    virtual bool GoesByLevel() const { return false; }
    // Whether it may come while the player has a dialog open. All others wait until that is closed.
    virtual bool ClosesDialogs() const { return false; }

protected:
    // Opens the dialog of that template and ends when it has closed, or at once if it can't open now.
    static Engine::Routine ShowDialog(std::string name);
    // Hides what would lie in the way until `show` has ended, be it by an error.
    static Engine::Routine ShowWithout(std::vector<Engine::Handle<Engine::SceneObject>> objects,
                                       Engine::Routine show);
};

}  // namespace Game
