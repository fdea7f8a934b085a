#pragma once

#include <string>
#include <vector>

#include "engine/core/Random.h"
#include "engine/draw/CutOutFigure.h"
#include "localization/LocalizedText.h"

namespace Game {

// What the host says, in a bubble beside him. He moves his mouth for about as long as one reads.
class HostBubble : public Engine::Component {
public:
    static auto Fields() {
        using Self = HostBubble;
        return Engine::Members<&Self::host, &Self::bubble, &Self::text>();
    }

    template <class... Tokens>
    void Say(const std::string& key, const Tokens&... tokens) {
        text->SetText(key, tokens...);
        Talk();
    }
    // One of several texts, drawn by lot.
    template <class... Tokens>
    void SayAnyOf(const std::vector<std::string>& keys, const Tokens&... tokens) {
        const int choice = Engine::Randoms::Current().decoration.Int(static_cast<int>(keys.size()));
        Say(keys[static_cast<std::size_t>(choice)], tokens...);
    }
    // Whether he has said anything since he came.
    bool HasSpoken() const { return hasSpoken; }
    void Hide();

    // Who comes back doesn't say it again.
    void WhenDisabled() override { Hide(); }

private:
    void Talk();
    Engine::Routine FallSilent(float seconds);

    Engine::Handle<Engine::CutOutFigure> host;
    Engine::Handle<Engine::SceneObject> bubble;
    Engine::Handle<Vuderaz::Localization::LocalizedText> text;
    Engine::RoutineHandle talking;
    bool hasSpoken = false;
};

}  // namespace Game
