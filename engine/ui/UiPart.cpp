#include "engine/ui/UiPart.h"

namespace Engine {

UiRect& UiPart::FindRect() const {
    rect = &Object().GetOrAdd<UiRect>();
    return *rect;
}

void UiPart::WhenEnabled() { GetRect().FindParts(); }

void UiPart::WhenDisabled() { GetRect().FindParts(); }

}  // namespace Engine
