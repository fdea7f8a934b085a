/*
 * Joins the end of the interface's list when enabled and leaves it when disabled.
 */
#include "engine/ui/BackKeyButton.h"

#include "engine/ui/Interface.h"

namespace Engine {

void BackKeyButton::WhenEnabled() { Interface::Current().backKeyButtons.push_back(this); }

void BackKeyButton::WhenDisabled() { std::erase(Interface::Current().backKeyButtons, this); }

}  // namespace Engine
