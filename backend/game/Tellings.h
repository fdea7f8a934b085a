#pragma once

#include <algorithm>
#include <string>

#include "backend/Bounds.h"
#include "engine/data/Members.h"
#include "protocol/currency.pb.h"

namespace Backend {

// What the player's games have told of their balances, whatever else has changed these since.
struct Tellings {
    static constexpr auto table = "tellings";
    static auto Fields() { return Engine::Members<&Tellings::last, &Tellings::fee, &Tellings::unheard>(); }

    protos::Telling last;
    std::string fee;  // the name of the one that the game may not have heard of
    // Gains that were added here without being asked for, and of which no game was told.
    protos::Telling unheard;

    bool Hold(const std::string& gain) const { return std::ranges::count(last.gains(), gain) > 0; }
    void Add(const std::string& gain) {
        if (!Bounds::IsName(gain) || Hold(gain)) return;
        last.add_gains(gain);
        // Some wait for days on a device that nobody plays with.
        constexpr int most = 200;
        if (last.gains_size() <= most) return;
        // Each level brings some that can't come again elsewhere. They leave half of the room to all others,
        // as the day's gift.
        const auto& gains = last.gains();
        const bool areTooMany = std::ranges::count_if(gains, IsOnlyHere) > most / 2;
        const auto oldest = std::ranges::find(gains, areTooMany, IsOnlyHere);
        last.mutable_gains()->DeleteSubrange(static_cast<int>(oldest - gains.begin()), 1);
        last.clear_are_some_unnamed();
    }

    void AddUnheard(const std::string& gain) {
        Add(gain);
        unheard.add_gains(gain);
    }
    // A game has told balances without them, and hands them out itself.
    void ForgetUnheard() {
        auto& gains = *last.mutable_gains();
        const auto isUnheard = [&](const std::string& gain) {
            return std::ranges::count(unheard.gains(), gain) > 0;
        };
        gains.erase(std::remove_if(gains.begin(), gains.end(), isUnheard), gains.end());
        unheard.Clear();
    }

private:
    static bool IsOnlyHere(const std::string& gain) {
        return gain.starts_with("gain-") || gain.starts_with("fee-");
    }
};

}  // namespace Backend
