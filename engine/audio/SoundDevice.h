#pragma once

#include <memory>

#include "engine/audio/SoundOutput.h"

namespace Engine {

// The machine's loudspeakers; none if it has no sound.
std::unique_ptr<SoundOutput> OpenSoundDevice();

}  // namespace Engine
