#include "engine/ui/UiComponents.h"

#include "engine/scene/Templates.h"
#include "engine/ui/AnimatedButton.h"
#include "engine/ui/BackKeyButton.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RectMask.h"

namespace Engine {

void RegisterUiComponents(ComponentTypes& types) {
    types.AddAll<UiRect, Canvas, CanvasScaler, SafeArea, CanvasGroup, RectMask, Image>();
    types.AddAll<HorizontalGroup, VerticalGroup, GridGroup>();
    types.AddAll<Button, AnimatedButton, BackKeyButton>();
}

}  // namespace Engine
