#pragma once

#include <memory>

#include "engine/audio/SoundOutput.h"

namespace Engine {

// The machine's loudspeakers. Where there are none, no sound is ever ready.
std::unique_ptr<SoundOutput> OpenSoundDevice();

}  // namespace Engine
