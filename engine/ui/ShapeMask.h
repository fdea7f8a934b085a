#pragma once

#include "engine/ui/UiPart.h"

namespace Engine {

// Cuts what lies below its object to the shape of the object's own picture, with edges as soft: round
// portraits. A picture without any opacity cuts unseen.
class ShapeMask : public UiPart {
public:
    bool IsShape() const override { return true; }
};

}  // namespace Engine
