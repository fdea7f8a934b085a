#pragma once

#include "engine/core/Name.h"
#include "engine/draw/Stage.h"

namespace Engine {

// A picture beside itself again and again, in columns and rows about its object's middle: the print on a
// paper of any size.
class TiledPicture : public Drawable {
public:
    static auto Fields() {
        using Self = TiledPicture;
        return Drawable::Fields() + Members<&Self::sprite, &Self::columns, &Self::rows>();
    }

    Name sprite;
    int columns = 1, rows = 1;

    void Draw(DrawList& list) const override;
};

}  // namespace Engine
