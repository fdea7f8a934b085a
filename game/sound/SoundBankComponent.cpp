#include "game/sound/SoundBankComponent.h"

#include "game/sound/Sfx.h"

namespace Game {

void SoundBankComponent::WhenCreated() {
    if (!bankID.empty()) LoadSoundBank(bankID);
}

void SoundBankComponent::WhenDestroyed() {
    if (!bankID.empty()) UnloadSoundBank(bankID);
}

}  // namespace Game
