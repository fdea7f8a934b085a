#pragma once

#include "engine/core/Math.h"
#include "engine/scene/SceneObject.h"
#include "liveops/html/adapter/RContextMenu.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {

// Opens a menu at a pixel of the screen, above all else. It goes once something was chosen, or with a press
// beside it.
Engine::SceneObject& OpenPageMenu(const RContextMenu& menu, Engine::Vec2 pixel);

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
