#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace Game {

// A place at home where gains land: a meter takes in what it shows, the way into the next level what is taken
// along there. See Gains.
class GainTarget : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&GainTarget::takes>(); }

    // Those in play.
    static const std::vector<GainTarget*>& All() { return all; }
    // The one for a kind, by its name: "Coins"; see rules/Goods.h. None where home shows none.
    static GainTarget* For(std::string_view kind);

    // The names of kinds, or of features.
    std::vector<std::string> takes;
    // What flies to it and will count when it lands.
    std::set<std::string, std::less<>> onTheirWay;

    void WhenEnabled() override { all.push_back(this); }
    void WhenDisabled() override { std::erase(all, this); }

private:
    inline static std::vector<GainTarget*> all;
};

}  // namespace Game
