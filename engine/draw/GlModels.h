#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "engine/draw/GlProgram.h"
#include "engine/draw/GlShadows.h"
#include "engine/draw/GlTarget.h"
#include "engine/draw/GlTextures.h"
#include "engine/draw/Models.h"

namespace Engine {

// Draws views of solid bodies, each into a texture of its own with smooth edges and nothing behind the
// bodies.
class GlModels {
public:
    GlModels();
    GlModels(const GlModels&) = delete;
    GlModels& operator=(const GlModels&) = delete;
    ~GlModels();

    // The pages that their pictures lie on have to be ready.
    void Draw(const std::vector<ModelView>& views, const GlTextures& textures);
    unsigned Texture(std::size_t view) const { return targets[view].flat.Texture(); }

    // The pages that views need.
    static void AddPages(const std::vector<ModelView>& views, std::vector<GlTextures::Page>& pages);

private:
    struct Target {
        GlTarget flat;
        unsigned smoothFrame = 0, color = 0, depth = 0;
    };
    struct Body {
        std::weak_ptr<const Mesh> mesh;
        unsigned vertexArray = 0, vertices = 0, corners = 0;
        int count = 0;
    };
    void Fit(Target& target, Vec2 size);
    static void Delete(Target& target);
    static void Delete(Body& body);
    void DrawView(const ModelView& view, const GlTextures& textures);
    void DrawMesh(const std::shared_ptr<const Mesh>& mesh);
    const Body& BodyOf(const std::shared_ptr<const Mesh>& mesh);

    GlProgram program;
    int toWorld, toClip, eye, light, color, shine, cut, onPage, toShadows;
    GlShadows shadows;
    std::vector<Target> targets;
    std::map<const Mesh*, Body> bodies;
};

}  // namespace Engine
