#pragma once

#include <algorithm>
#include <vector>

#include "engine/ui/Image.h"
#include "game/park/tickets/FreeTickets.h"

namespace Game {

// Of a row of pictures, one for each day on which free tickets were fetched in a row, today's is lit.
class DailyStreakCounter : public Engine::Component {
public:
    static auto Fields() { return Engine::Members<&DailyStreakCounter::days>(); }

    void WhenEnabled() override {
        const int last = static_cast<int>(days.size()) - 1;
        const int today = std::min(FreeTickets::Instance().Days() - 1, last);
        constexpr float dimmed = 0.35f;
        for (int i = 0; i <= last; ++i) days[static_cast<std::size_t>(i)]->SetAlpha(i == today ? 1 : dimmed);
    }

private:
    std::vector<Engine::Handle<Engine::Image>> days;
};

}  // namespace Game
