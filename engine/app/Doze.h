#pragma once

#include "engine/core/Event.h"
#include "engine/core/Service.h"

namespace Engine {

// While a window is put away no frames run. For the little that has to go on, it raises this every second.
struct Doze : Service<Doze> {
    Event<> everySecond;
};

}  // namespace Engine
