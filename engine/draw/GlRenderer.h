#pragma once

#include <cstddef>
#include <optional>
#include <string_view>

#include "engine/core/Service.h"
#include "engine/draw/DrawPlan.h"
#include "engine/draw/GlModels.h"
#include "engine/draw/GlProgram.h"
#include "engine/draw/GlTarget.h"
#include "engine/draw/GlTextures.h"
#include "engine/draw/GroupSheets.h"
#include "engine/draw/Picture.h"

namespace Engine {

// Draws lists with OpenGL ES 3, in the context that was current when it was made. A call looks at one page of
// pictures and one of letters, so that a screen takes a handful of them.
class GlRenderer : public Service<GlRenderer> {
public:
    explicit GlRenderer(GlTextures textures = {});
    ~GlRenderer();

    // Into the window, or whatever else is bound.
    void Draw(const DrawList& list);
    // The same as pixels, of the list's own size.
    Picture DrawPicture(const DrawList& list);
    // Solid bodies will soon be seen. What draws them takes a moment to make.
    void ExpectBodies();

private:
    struct Shader {
        explicit Shader(std::string_view settings);
        GlProgram program;
        int screenSize, leastOpacity, part;
    };
    void Upload(const std::vector<DrawList::Vertex>& vertices);
    // All that lies on one, onto what is bound.
    void DrawSheet(std::size_t number, const DrawList& list) const;
    void Draw(const DrawPlan::Call& call, const DrawList& list) const;
    // To where the batch lies on its sheet.
    void Aim(const DrawList::Batch& batch, const DrawList& list) const;
    unsigned TextureOf(DrawPlan::Page page) const;

    Shader pictures, mixed;
    unsigned vertexArray = 0, vertexBuffer = 0, indexBuffer = 0;
    std::size_t indexedQuads = 0;
    GlTextures textures;
    // Once bodies were expected or seen.
    std::optional<GlModels> models;
    DrawPlan plan;
    GroupSheets sheets;
    // One for each sheet but the screen.
    std::vector<GlTarget> targets;
};

}  // namespace Engine
