#include "game/park/steps/GainCollection.h"

#include <algorithm>

namespace Game {

bool GainCollection::IsDue() const {
    return std::ranges::any_of(meters, [](const auto& meter) { return meter->HasGain(); });
}

Engine::Routine GainCollection::Show() {
    for (const auto& meter : meters) meter->CollectFrom(Object().Position());
    const auto isThere = [this] {
        return std::ranges::none_of(meters, [](const auto& meter) { return meter->IsCollecting(); });
    };
    co_await Engine::Until(isThere);
}

}  // namespace Game
