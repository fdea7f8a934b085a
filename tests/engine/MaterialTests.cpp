/*
 * Checks what materials hold and what drawing makes of them. Mask layer and mode are written to a
 * material as plain numbers and read back from them, then a drawn sprite shows the same mask and a
 * turning texture in its batches and vertices. The camera shake is followed through overlapping
 * shakes to see that it returns to its resting place.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "engine/draw/CameraShake.h"
#include "engine/draw/MasterShaderTexRotation.h"
#include "engine/draw/RivozeMask.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/frame/Runtime.h"

namespace Core::Renderer {
namespace {

using Constants = RivozeShaderConstants;

TEST(RivozeMaskTest, AMaterialKeepsItsLayerAndModeAsNumbers) {
    const auto material = RivozeMask::CreateMaterialWithMask(RivozeShader::Sprite, RivozeMaskLayer::Match3,
                                                             RivozeMaskMode::VisibleInsideMask);
    EXPECT_EQ(material->GetShader().name, "Mer Row/Sprite");
    EXPECT_EQ(material->GetFloat(Constants::StencilBit), 128);
    EXPECT_EQ(material->GetFloat(Constants::StencilMode), 2);
    EXPECT_EQ(material->GetFloat(Constants::StencilComp), 3);
    EXPECT_EQ(material->GetFloat(Constants::StencilPass), 0);
    // No mode has the value 4. The throw must come before anything is written, so the mode read
    // next is still 2.
    EXPECT_THROW(RivozeMask::SetMaterialMaskMode(*material, static_cast<RivozeMaskMode>(4)),
                 std::out_of_range);
    EXPECT_EQ(material->GetFloat(Constants::StencilMode), 2);
    RivozeMask::SetMaterialMaskMode(*material, RivozeMaskMode::ApplyMask);
    EXPECT_EQ(RivozeMask::GetMaterialMaskModeProps(*material),
              std::tuple(RivozeMaskMode::ApplyMask, StencilComparison::Always, StencilOperation::Replace));

    // 100 is not the bit of any layer, so no layer is found, while 64 is that of Overlay.
    material->SetFloat(Constants::StencilBit, 100);
    EXPECT_EQ(RivozeMask::GetMaterialMaskLayer(*material), std::nullopt);
    material->SetFloat(Constants::StencilBit, 64.0f);
    EXPECT_EQ(RivozeMask::GetMaterialMaskLayer(*material), RivozeMaskLayer::Overlay);
    // Made straight from the shader without a mask, this material has no mode to report.
    const Engine::Material plain(*RivozeMask::FindRivozeShader(RivozeShader::Mesh));
    EXPECT_EQ(std::get<0>(RivozeMask::GetMaterialMaskModeProps(plain)), std::nullopt);
}

// Holds a runtime with one sprite of 100 by 100 pixels and nothing trimmed, so corners of the
// drawn picture lie exactly its size apart.
class DrawnMaterialTest : public testing::Test {
protected:
    DrawnMaterialTest() {
        Engine::Sprite square;
        square.size = {100, 100};
        square.trimmed = {0, 0, 100, 100};
        runtime.sprites.Put("square", square);
    }
    // The same list is filled anew at each call, so a value needed for later comparison has to be
    // copied out before drawing again.
    const Engine::DrawList& Draw() {
        list.Begin(runtime.screen.Size());
        runtime.stage.Draw(list);
        return list;
    }

    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {}}};
    Engine::DrawList list;
};

TEST_F(DrawnMaterialTest, ItsMaskAndItsTurningAreSeen) {
    auto& picture = runtime.world.Create("Picture").Add<Engine::SpriteRenderer>();
    picture.sprite = "square";
    picture.SetMaterial(RivozeMask::CreateMaterialWithMask(RivozeShader::Sprite, RivozeMaskLayer::Overlay,
                                                           RivozeMaskMode::VisibleOutsideMask));
    auto& turning = picture.Object().Add<Engine::MasterShaderTexRotation>();
    // 90 degrees a second are 1.5 a frame at 60 frames a second.
    turning.RotationSpeed = {90, 0};
    runtime.RunFor(1);
    EXPECT_EQ(Draw().Batches().at(0).mask,
              (Engine::DrawList::Mask{Engine::DrawList::Mask::Mode::Outside, 64}));
    // Taken after a whole second of turning, yet the picture is still upright, because the turning
    // doesn't write to the property that the sprite is drawn with until the next line names it.
    const float left = list.Vertices()[0].x;
    turning.propertyName = "_TexRotation";
    const auto angle = [&] {
        return picture.GetMaterial()->GetVector(Engine::Material::PropertyId("_TexRotation"))[0];
    };
    runtime.RunFrame();
    // The angle has grown since the start: 61 frames of 1.5 degrees make 91.5. After about a
    // quarter turn the first corner has moved by the picture's full width.
    EXPECT_NEAR(angle(), 91.5f, 0.1f);
    EXPECT_NEAR(Draw().Vertices()[0].x, left + 100, 3);
    runtime.RunFor(1.5);
    // Another 1.5 seconds add 135 degrees and make 226.5, which is expected as 46.5, a half turn
    // less.
    EXPECT_NEAR(angle(), 46.5f, 0.1f);
}

TEST(CameraShakeTest, EndsWhereItBeganHoweverOftenItIsShaken) {
    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {}}};
    Engine::SceneObject& camera = runtime.world.Create("Camera");
    auto& shake = camera.Add<Engine::CameraShake>();
    camera.SetPosition({1, 2, -10});
    const auto distance = [&] { return (camera.Position() - Engine::Vec3(1, 2, -10)).Length(); };
    shake.Shake(0.25f);
    runtime.RunFor(0.1);
    EXPECT_GT(distance(), 0);
    EXPECT_LE(distance(), shake.shakeFrequency);
    shake.Shake(0.25f);
    // A new shake first puts the camera back. Otherwise it would take the shaken place for the
    // resting one, and the camera would drift a little with every shake.
    EXPECT_EQ(distance(), 0);
    // 0.3 seconds after the first shake, which would be over, the second still has 0.05 seconds to
    // go.
    runtime.RunFor(0.2);
    EXPECT_GT(distance(), 0);
    runtime.RunFor(0.1);
    EXPECT_EQ(distance(), 0);
    // Where it was moved to meanwhile is where it rests.
    camera.SetPosition({5, 5, -10});
    // The shake has already ended, so stopping must not bring back the place it remembered.
    shake.Stop();
    EXPECT_EQ(camera.Position(), Engine::Vec3(5, 5, -10));
}

}  // namespace
}  // namespace Core::Renderer
