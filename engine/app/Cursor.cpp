/*
 * Sets the mouse's shape to one of the system's own.
 */
#include "engine/app/Cursor.h"

#include <SDL.h>

namespace Engine {

void ShowCursor(Cursor cursor) {
    if (SDL_WasInit(SDL_INIT_VIDEO) == 0) return;
    // Created once, after the check for video; the order must match the enum Cursor.
    static SDL_Cursor* const shapes[] = {SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_ARROW),
                                         SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_HAND),
                                         SDL_CreateSystemCursor(SDL_SYSTEM_CURSOR_IBEAM)};
    SDL_SetCursor(shapes[static_cast<int>(cursor)]);
}

}  // namespace Engine
