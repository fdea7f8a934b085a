/*
 * Hands a text to the system's clipboard through SDL.
 */
#include "engine/app/Clipboard.h"

#include <SDL.h>

namespace Engine {

void CopyToClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

}  // namespace Engine
