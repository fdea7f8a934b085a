#pragma once

#include <string>

namespace Engine {

// Lets the player paste a text elsewhere. Without a window there is nowhere to keep it.
void CopyToClipboard(const std::string& text);

}  // namespace Engine
