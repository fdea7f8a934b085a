#pragma once

namespace Rivoze::Global::Features::GenericStructures::PopupSystem {

// What becomes of a dialog's object when it has closed, and how it is shown when it opens again.
enum class PopupCloseBehavior {
    Destroy,  // gone; each opening makes a new one
    Disable,  // hidden, and shown again
    Custom,   // the dialog's own way
};

}  // namespace Rivoze::Global::Features::GenericStructures::PopupSystem

namespace Game {
using Rivoze::Global::Features::GenericStructures::PopupSystem::PopupCloseBehavior;
}
