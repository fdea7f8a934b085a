/*
 * Puts the motion components into the registry that is passed in; another one needs its header and
 * a place in the list.
 */
#include "engine/ui/motion/MotionComponents.h"

#include "engine/scene/Templates.h"
#include "engine/ui/motion/AwardFlight.h"
#include "engine/ui/motion/FillingBar.h"
#include "engine/ui/motion/PartsInTurn.h"
#include "engine/ui/motion/RollingNumber.h"

namespace Engine {

void RegisterMotionComponents(ComponentTypes& types) {
    types.AddAll<AwardFlight, FillingBar, PartsInTurn, RollingNumber>();
}

}  // namespace Engine
