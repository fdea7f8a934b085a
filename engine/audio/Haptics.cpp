#include "engine/audio/Haptics.h"

#include "engine/core/EnumNames.h"
#include "engine/core/Journal.h"

namespace Engine {

void Haptics::Play(Haptic kind) const {
    if (!isOn || kind == Haptic::Failure) return;
    Journal::Instance().Write(Journal::Kind::Haptic, std::string(NameOf(kind)));
}

}  // namespace Engine
