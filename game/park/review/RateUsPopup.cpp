/*
 * Fills the given number of stars, writes the number down and closes after 0.8 seconds; the
 * exchange makes later taps return at once, so a popup writes one review.
 */
#include "game/park/review/RateUsPopup.h"

#include <utility>

#include "platform/analytics/EventJournal.h"

namespace Game {

void RateUsPopup::Rate(int given) {
    if (std::exchange(isRated, true)) return;
    for (int i = 0; i < given; ++i) stars[static_cast<std::size_t>(i)]->SetSprite("ui/star-full");
    Vuderaz::Platform::Analytics::WriteDown("review", {{"stars", std::to_string(given)}});
    // The player sees them shine.
    After(0.8f, [this] { Close(); });
}

}  // namespace Game
