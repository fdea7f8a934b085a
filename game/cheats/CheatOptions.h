#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/data/Members.h"

namespace Game {

// What the developers' page offers is a table, "cheats/Options". Each option is a command, see
// Engine::Commands, so that scripts can do the same.
struct CheatOption {
    static auto Fields() {
        using Self = CheatOption;
        return Engine::Members<&Self::title, &Self::does, &Self::color, &Self::leaves, &Self::isSwitch,
                               &Self::number, &Self::text>();
    }
    bool IsValue() const { return isSwitch || number || text; }

    // On its button, or before its value.
    std::string title;
    // "coins +{Amount}" takes what stands at "Amount" in the same group. A switch adds "on" or "off", and the
    // command tells {"on": ...} when it is asked alone.
    std::string does;
    std::string color;  // of the button: Green gives, Red takes, Blue does anything else
    // The page closes first, as one wants to see what happens.
    bool leaves = false;

    // A value to choose instead of a button, and what it begins with.
    bool isSwitch = false;
    std::optional<int> number;
    std::optional<std::string> text;
};

struct CheatGroup {
    static auto Fields() { return Engine::Members<&CheatGroup::name, &CheatGroup::options>(); }

    std::string name;
    std::vector<CheatOption> options;
};

struct CheatPage {
    static auto Fields() { return Engine::Members<&CheatPage::name, &CheatPage::groups>(); }

    std::string name;
    std::vector<CheatGroup> groups;
};

// With a page of all sections of all parks.
std::vector<CheatPage> AllCheats();

}  // namespace Game
