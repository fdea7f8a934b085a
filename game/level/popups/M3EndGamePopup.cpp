/*
 * Picks one of the words for the title on creation; with the first frame it stops the match music,
 * plays its own sound if it has one, and starts the time to its closing.
 */
#include "game/level/popups/M3EndGamePopup.h"

#include "engine/async/Waits.h"
#include "engine/core/Random.h"
#include "game/sound/Sfx.h"

namespace Rivoze::Source::Match3 {

void M3EndGamePopup::WhenCreated() {
    Popup::WhenCreated();
    // Without words the title is never touched, which matters because that field is optional.
    if (words.empty()) return;
    const int choice = Engine::Randoms::Current().decoration.Int(static_cast<int>(words.size()));
    title->SetText(words[static_cast<std::size_t>(choice)]);
}

void M3EndGamePopup::FirstFrame() {
    Start(AutoClose());
    Game::StopAllOfSFX("mus_match");
    if (!sound.empty()) Game::PlaySFX(sound);
}

Engine::Routine M3EndGamePopup::AutoClose() {
    co_await Engine::Seconds(seconds);
    Close();
}

}  // namespace Rivoze::Source::Match3
