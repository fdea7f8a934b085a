#pragma once

namespace Engine {

enum class Cursor { Arrow, Hand, Text };

// What the mouse looks like from now on. Without a window there is none.
void ShowCursor(Cursor cursor);

}  // namespace Engine
