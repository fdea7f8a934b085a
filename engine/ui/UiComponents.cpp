/*
 * Hands the component types of the interface to the table that it is given, group by group, and
 * lets the motion components add their own to the same table. One call with a table does it all;
 * nothing is kept here.
 */
#include "engine/ui/UiComponents.h"

#include "engine/scene/Templates.h"
#include "engine/ui/AnimatedButton.h"
#include "engine/ui/AnimationHelper.h"
#include "engine/ui/BackKeyButton.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/RecyclingList.h"
#include "engine/ui/SetCanvasCameraToMain.h"
#include "engine/ui/SetCanvasScaler.h"
#include "engine/ui/ShapeMask.h"
#include "engine/ui/SlicedImageUV.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Spotlight.h"
#include "engine/ui/TextOutline.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/motion/MotionComponents.h"

namespace Engine {

// Each type is listed by itself: a base class such as UiPart doesn't bring in what derives from
// it, so a new component has to be added to one of these lists or to those of the motion
// components.
void RegisterUiComponents(ComponentTypes& types) {
    types.AddAll<UiRect, Canvas, SetCanvasCameraToMain, CanvasScaler, SafeArea>();
    types.AddAll<AnimationHelper, SetCanvasScalerByDevice, SetCanvasScalerForSection>();
    types.AddAll<CanvasGroup, RectMask, ShapeMask, HorizontalGroup, VerticalGroup, GridGroup>();
    types.AddAll<Image, RawImage, Spotlight, SlicedImageUV, Label, TextOutline>();
    types.AddAll<Button, AnimatedButton, BackKeyButton, Toggle, Slider, ScrollView, RecyclingList, InputField,
                 Dropdown>();
    RegisterMotionComponents(types);
}

}  // namespace Engine
