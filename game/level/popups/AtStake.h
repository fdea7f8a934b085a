#pragma once

#include "engine/ui/Label.h"

namespace Rivoze::Source::Match3 {

// What a player gives up with a level: the fee of another try, and the fire streak if there is one.
class AtStake : public Engine::Component {
public:
    static auto Fields() {
        return Engine::Members<&AtStake::entryFeeText, &AtStake::streakInfoSection, &AtStake::streakText,
                               &AtStake::gifts>();
    }

    void WhenEnabled() override;

private:
    Engine::Handle<Engine::Label> entryFeeText;
    Engine::Handle<Engine::SceneObject> streakInfoSection;
    Engine::Handle<Engine::Label> streakText;  // how many wins
    // What the streak would bring: with each win one more, and two with the first.
    std::vector<Engine::Handle<Engine::SceneObject>> gifts;
};

}  // namespace Rivoze::Source::Match3
