#pragma once

#include <optional>
#include <string>

#include "engine/draw/Stage.h"
#include "engine/scene/Looks.h"
#include "engine/text/HasTextLayout.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextStyles.h"

namespace Engine {

// A text in the world, among the pictures there: the turns left on a piece, points that fly off. Its size is
// that of the layouts, as with pictures.
class TextMesh : public Drawable, public HasColor, public HasTextLayout {
public:
    static auto Fields() {
        return Drawable::Fields() + Members<&TextMesh::text, &TextMesh::style, &TextMesh::box>();
    }

    const std::string& Text() const { return text; }
    void SetText(const std::string& newText) override;

    // Of the letters. Its opacity holds for their edge as well.
    Color GetColor() const override { return style.color; }
    void SetColor(Color color) override;

    TextLayout& Layout() const override;
    void Draw(DrawList& list) const override;

private:
    std::string text;
    LabelStyle style;
    // The room it has around its object, in units of the world. Without one it takes what it needs.
    Vec2 box;
    mutable std::optional<TextLayout> layout;
};

}  // namespace Engine
