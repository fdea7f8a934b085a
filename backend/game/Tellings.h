#pragma once

#include <algorithm>
#include <string>

#include "engine/data/Members.h"
#include "protocol/GainNames.h"
#include "protocol/currency.pb.h"

namespace Backend {

// What the player's games have told of their balances, whatever else has changed these since.
struct Tellings {
    static constexpr auto table = "tellings";
    static auto Fields() {
        return Engine::Members<&Tellings::last, &Tellings::fee, Engine::As("unheard", &Tellings::unopened)>();
    }

    protos::Telling last;
    std::string fee;  // the name of the one that the game may not have heard of
    // Chests that are the player's, by the names of their gains, and are in no balances yet.
    protos::Telling unopened;

    bool Hold(const std::string& gain) const { return std::ranges::count(last.gains(), gain) > 0; }
    bool HoldPartOf(const std::string& prize) const {
        return std::ranges::any_of(last.gains(), [&](const std::string& gain) {
            return Protocol::GainNames::IsPartOf(prize, gain);
        });
    }
    void Add(const std::string& gain) {
        using Protocol::GainNames;
        if (!GainNames::IsName(gain) || Hold(gain)) return;
        last.add_gains(gain);
        if (last.gains_size() <= GainNames::mostRemembered) return;
        // Each level brings some that can't come again. They leave half of the room to all others, as the
        // day's gift.
        const auto& gains = last.gains();
        const auto isOnlyHere = [](const std::string& name) { return !GainNames::CanComeAgain(name); };
        const bool areTooMany = std::ranges::count_if(gains, isOnlyHere) > GainNames::mostRemembered / 2;
        const auto oldest = std::ranges::find(gains, areTooMany, isOnlyHere);
        last.mutable_gains()->DeleteSubrange(static_cast<int>(oldest - gains.begin()), 1);
        last.clear_are_some_unnamed();
    }

    // Balances have come from a game. They hold the chests that it has opened itself, and no others.
    void ForgetOpened() {
        Remove(last, [&](const std::string& gain) { return std::ranges::count(unopened.gains(), gain) > 0; });
        Remove(unopened, [&](const std::string& chest) { return HoldPartOf(chest); });
    }

private:
    template <class Choice>
    static void Remove(protos::Telling& list, Choice isChosen) {
        auto& gains = *list.mutable_gains();
        gains.erase(std::remove_if(gains.begin(), gains.end(), isChosen), gains.end());
    }
};

}  // namespace Backend
