// Whole pictures from the real renderer, without a window.
#include "PictureTesting.h"

#include "engine/content/Content.h"
#include "engine/content/Problems.h"
#include "engine/core/Find.h"
#include "engine/core/Loop.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/device/OffscreenContext.h"
#include "engine/render/Environment.h"
#include "engine/render/GroundPatch.h"
#include "engine/render/LensFlare.h"
#include "engine/render/Light.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/Renderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/StandardEffects.h"
#include "engine/render/TargetPool.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"

#include <gmock/gmock.h>

#include <numeric>

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

const PropertyId baseColor("_BaseColor"), coat("_Coat"), emissionColor("_EmissionColor"), baseMap("_BaseMap");

MeshRenderer& AddBox(const Vec3& position, const Vec3& size, const Color& color)
{
    MeshRenderer& box = *SceneObject::Create("Box")->Add<MeshRenderer>();
    ValueFromText(box.mesh, "Box");
    box.Object().SetPosition(position);
    box.Object().SetLocalScale(size);
    box.materials = MaterialSlots({Material::Find("Plate")});
    box.materials.Own(0)->SetColor(baseColor, color);
    return box;
}

Camera& AddCamera(const Vec3& position, const Vec3& target)
{
    Camera& camera = *SceneObject::Create("Camera")->Add<Camera>();
    camera.Object().SetTag("MainCamera");
    camera.Object().SetPositionAndRotation(position, Space::LookAlong(target - position));
    camera.fieldOfView = 40;
    return camera;
}

Light& AddSun(const Color& color, float intensity)
{
    Light& sun = *SceneObject::Create("Sun")->Add<Light>();
    sun.type = LightType::Sun;
    sun.color = color;
    sun.intensity = intensity;
    sun.Object().SetRotation(Space::FromEuler({48, -24, 0}));
    return sun;
}

// Painted boxes on a yard.
void MakeYard()
{
    AddBox({0, -0.5f, 20}, {60, 1, 60}, {0.71f, 0.65f, 0.55f, 1});
    AddBox({-2.2f, 0.75f, 6}, {1.5f, 1.5f, 1.5f}, {0.82f, 0.26f, 0.16f, 1})
        .materials.Own(0)
        ->SetFloat(coat, 1);
    AddBox({0, 0.5f, 5}, {1, 1, 1}, {0.37f, 0.65f, 0.61f, 1}).Object().SetRotation(Space::Yaw(30));
    AddBox({2.4f, 1, 8}, {2, 2, 2}, {0.85f, 0.63f, 0.23f, 1});
    AddBox({6, 3, 40}, {6, 6, 6}, {0.5f, 0.5f, 0.6f, 1});
    AddCamera({0.4f, 2, -1.5f}, {0.2f, 0.7f, 6});
}

void MakeNoon()
{
    AddSun({1, 0.94f, 0.81f, 1}, 4.3f);
    Environment::Current().sky = Material::Find("Sky");
    Environment::Current().fog.density = 0.01f;
    MakeYard();
}

// A lamp over the yard, something that glows, and the effects that scenes use.
void MakeNight()
{
    AddSun({0.6f, 0.7f, 0.86f, 1}, 0.26f);
    Environment::Current().ambientAbove = {0.09f, 0.14f, 0.27f, 1};
    Environment::Current().ambientBelow = {0.12f, 0.14f, 0.21f, 1};
    Environment::Current().exposure = 1.4f;
    MakeYard();

    Light& lamp = *SceneObject::Create("Lamp")->Add<Light>();
    lamp.type = LightType::Spot;
    lamp.color = {1, 0.76f, 0.48f, 1};
    lamp.intensity = 80;
    lamp.angle = 110;
    lamp.Object().SetPositionAndRotation({0, 4.5f, 6}, Space::FromEuler({90, 0, 0}));

    const std::shared_ptr<Material>& glowing =
        AddBox({-1, 3, 9}, {1.2f, 0.5f, 0.1f}, {0, 0, 0, 1}).materials.Own(0);
    glowing->SetColor(emissionColor, {1.6f, 1.3f, 0.9f, 1});
    glowing->SetKeyword(Keyword("_EMISSION"), true);

    SceneObject& profile = *SceneObject::CreateTemplate("Profile");
    profile.Add<Bloom>()->intensity.Set(0.07f);
    profile.Add<Tonemapping>();
    profile.Add<ColorAdjustments>()->postExposure.Set(0.67f);
    SceneObject::Create("Effects")->Add<EffectVolume>()->sharedProfile = &profile;
}

}

TEST(Picture, ShowsBoxesWithShadowsSkyAndFog)
{
    const OffscreenContext context;
    Renderer::Start();
    MakeNoon();
    EXPECT_TRUE(LooksLike(Renderer::TakePicture(320, 180), "noon"));
}

TEST(Picture, IsTheSameInOpenGlEs)
{
    const OffscreenContext context(GlFlavour::Embedded);
    Renderer::Start();
    MakeNoon();
    EXPECT_TRUE(LooksLike(Renderer::TakePicture(320, 180), "noon"));
}

// Numbers are coarse there: 0.06 mm at 1 km.
TEST(Picture, IsTheSameFarFromTheWorldsOrigin)
{
    const OffscreenContext context;
    Renderer::Start();
    MakeNight();
    for (SceneObject* object : Scene::Active()->Roots())
        object->SetPosition(object->Position() + Vec3(-1500, 10, 1500));
    EXPECT_TRUE(LooksLike(Renderer::TakePicture(320, 180), "night"));
}

// The lower levels draw to 8 bits a channel, and yet lamps glow and their colours stay.
TEST(Picture, ShowsLampsAndGlowAlikeAtEveryQuality)
{
    const OffscreenContext context;
    Renderer::Start();
    MakeNight();
    for (int level = 0; level < Quality::Levels; ++level) {
        Quality::SetLevel(level);
        EXPECT_TRUE(LooksLike(Renderer::TakePicture(320, 180), "night")) << "level " << level;
    }
}

// Two copies of one column of boxes, bent by their bones; patches and lines beside them.
TEST(Picture, ShowsBentMeshesPatchesAndLines)
{
    const OffscreenContext context;
    Renderer::Start();
    MakeNoon();

    MeshData column;
    for (int i = 0; i < 4; ++i) {
        const MeshData box = MakeBox({0.3f, 0.25f, 0.3f});
        const uint32_t first = uint32_t(column.positions.size());
        for (size_t k = 0; k < box.positions.size(); ++k) {
            column.positions.push_back(box.positions[k] + Vec3(0, 0.15f + 0.3f * float(i), 0));
            column.normals.push_back(box.normals[k]);
            column.joints.push_back({0, 1, 0, 0});
            column.weights.push_back({1 - float(i) / 3, float(i) / 3, 0, 0});
        }
        for (const uint32_t index : box.indices)
            column.indices.push_back(first + index);
    }
    column.parts = {{0, uint32_t(column.indices.size()), ""}};
    const std::shared_ptr<Mesh> mesh = Mesh::Make(column, {Mat4(1), Mat4(1)});
    for (const float x : {-0.8f, 1.2f}) {
        SceneObject* top = SceneObject::Create("Column");
        SceneObject* bone = SceneObject::Create("Bone", top);
        top->SetPosition({x, 0, 4});
        bone->SetLocalRotation(Space::FromEuler({0, 0, x > 0 ? 40.0f : -40.0f}));
        SkinnedRenderer& renderer = *top->Add<SkinnedRenderer>();
        renderer.mesh = mesh;
        renderer.materials = MaterialSlots({Material::Find("Rim")});
        renderer.bones = {top, bone};
        top->Add<GroundPatch>();
    }
    LineRenderer& neon = *SceneObject::Create("Neon")->Add<LineRenderer>();
    neon.points = {{-1, 0.2f, 3}, {0, 0.1f, 3}, {1, 0.4f, 3}};
    neon.width = 0.2f;
    neon.color = {0.2f, 1, 0.4f, 1};
    neon.materials = MaterialSlots({Material::Find("Neon")});
    EXPECT_TRUE(LooksLike(Renderer::TakePicture(320, 180), "bent"));
}

// A camera's texture on a box in front of another camera, the right way up.
TEST(Picture, CanBeATextureOfTheScene)
{
    const OffscreenContext context;
    Renderer::Start();
    MakeNoon();
    Camera& screen = *SceneObject::Create("Second")->Add<Camera>();
    screen.CopySettings(*Camera::Main());
    screen.Object().SetPositionAndRotation({0.4f, 2, -1.5f}, Space::LookAlong({-0.2f, -1.3f, 7.5f}));
    screen.order = -1;
    screen.target =
        std::make_shared<RenderTarget>(TargetOptions{.width = 160, .height = 90, .hasDepth = false});

    MeshRenderer& board = AddBox({0.5f, 1.9f, 1.5f}, {1.6f, 0.9f, 0.02f}, {1, 1, 1, 1});
    board.materials.Own(0)->SetTexture(baseMap, screen.target->Color());
    board.Object().SetLayer(3);
    screen.layers = ~(1 << 3);
    EXPECT_TRUE(LooksLike(Renderer::TakePicture(320, 180), "texture"));
}

// A polished box mirrors what stands far to its left and right, but not itself, which the probe leaves out.
// In a room, things are mirrored where they stand.
TEST(Picture, MirrorsTheSurroundingsAtHighQuality)
{
    const OffscreenContext context;
    Renderer::Start();
    Quality::SetLevel(2);
    AddSun({1, 0.94f, 0.81f, 1}, 4.3f);
    Environment::Current().sky = Material::Find("Sky");
    AddBox({0, -0.5f, 0}, {60, 1, 60}, {0.71f, 0.65f, 0.55f, 1});
    AddBox({-8, 1.5f, 4}, {1, 3, 3}, {0.85f, 0.2f, 0.1f, 1});
    AddBox({8, 1.5f, 4}, {1, 3, 3}, {0.1f, 0.6f, 0.2f, 1});
    AddCamera({0, 2.2f, -1}, {0, 1.3f, 4});

    MeshRenderer& polished = AddBox({0, 1, 4}, {2, 2, 2}, {0.9f, 0.9f, 0.9f, 1});
    polished.Object().SetRotation(Space::Yaw(45));
    polished.materials.Own(0)->SetFloat(PropertyId("_Metallic"), 1);
    polished.materials.Own(0)->SetFloat(PropertyId("_Smoothness"), 1);
    SceneObject* car = SceneObject::Create("Car");
    car->SetLayer(10);
    polished.Object().SetParent(car);

    ReflectionProbe& probe = *SceneObject::Create("Probe")->Add<ReflectionProbe>();
    probe.Object().SetPosition({0, 1.5f, 4});
    probe.layers = ~(1 << 10);
    const int render = probe.Render(ReflectionProbe::Faces::OneAFrame);
    for (int face = 0; face < 6; ++face) {
        EXPECT_FALSE(probe.IsFinished(render));
        Renderer::TakePicture(16, 9);
    }
    EXPECT_TRUE(probe.IsFinished(render));
    EXPECT_TRUE(LooksLike(Renderer::TakePicture(320, 180), "mirror"));
    probe.roomSize = {15, 3, 15};
    EXPECT_TRUE(LooksLike(Renderer::TakePicture(320, 180), "mirror_room"));
}

// Also not at high quality, where all that shines mirrors what the probe has seen of it.
TEST(Picture, DoesntBlindWhoLooksTowardsTheSunOverWetGround)
{
    const OffscreenContext context;
    Renderer::Start();
    Light& sun = AddSun({1, 0.75f, 0.45f, 1}, 6.9f);
    sun.Object().SetRotation(Space::FromEuler({20, 180, 0}));
    Environment::Current().sky = Material::Find("Sky");
    MakeYard();
    SceneObject::Create("Probe")->Add<ReflectionProbe>()->Object().SetPosition({0, 3, 3});
    ShaderGlobals::SetKeyword(Keyword("WET"), true);
    for (const int quality : {0, 1, 2})
        for (const float rain : {0.0f, 1.0f}) {
            Quality::SetLevel(quality);
            ShaderGlobals::SetVector(PropertyId("_Weather"), {1, rain, 0, 0});
            Find::First<ReflectionProbe>()->Render(ReflectionProbe::Faces::AllAtOnce);
            const Image picture = Renderer::TakePicture(320, 180);
            int white = 0;
            for (size_t i = 0; i < picture.pixels.size(); i += 4)
                white += std::min({picture.pixels[i], picture.pixels[i + 1], picture.pixels[i + 2]}) > 250;
            EXPECT_LT(white, 320 * 180 / 50) << "quality " << quality << ", rain " << rain;
        }
}

TEST(Picture, FlaresOnlyWhileTheSunIsSeen)
{
    const OffscreenContext context;
    Renderer::Start();
    Light& sun = AddSun({1, 1, 1, 1}, 4);
    AddCamera({0, 0, 0}, -sun.Object().Forward() + Vec3(0, 0.2f, 0));
    LensFlare& flare = *sun.Object().Add<LensFlare>();
    const auto addedLight = [&] {
        const auto light = [&](float intensity) {
            flare.intensity = intensity;
            const Image picture = Renderer::TakePicture(64, 36);
            return std::accumulate(picture.pixels.begin(), picture.pixels.end(), 0);
        };
        return light(1) - light(0);
    };
    EXPECT_GT(addedLight(), 1000);
    AddBox(sun.Object().Forward() * -200.0f, Vec3(30), {0.5f, 0.5f, 0.5f, 1});
    EXPECT_EQ(addedLight(), 0);
}

namespace {

// Draws the shape of one object, where nothing hides it, over the picture in plain colour.
class Highlight : public RendererFeature, RenderPass {
public:
    Highlight(Drawable& drawable) : object(drawable), glow(*Material::Find("Plate")) { needsDepth = true; }

    void AddPasses(const Camera&, std::vector<RenderPass*>& passes) override { passes.push_back(this); }
    void Draw(const Camera& camera, const RenderTarget& target) override
    {
        const TargetPool::Loan mask = TargetPool::Borrow({.width = target.Width(),
                                                          .height = target.Height(),
                                                          .color = ColorFormat::Plain,
                                                          .hasDepth = false});
        mask->ShareDepth(&target);
        mask->Bind();
        const Vec4 nothing(0);
        Gl::ClearBufferfv(GL_COLOR, 0, &nothing.x);
        DrawShape(object, camera, glow);
        covered = 0;
        const Image image = mask->Read();
        for (size_t i = 0; i < image.pixels.size(); i += 4)
            covered += image.pixels[i] > 0;
        target.Bind();
    }
    int covered = 0; // pixels

private:
    Drawable& object;
    Material glow;
};

}

TEST(Picture, GivesPassesTheShapesThatAreNotHidden)
{
    const OffscreenContext context;
    Renderer::Start();
    MakeNoon();
    MeshRenderer& behind = AddBox({0.2f, 1, 9}, {2, 2, 0.2f}, {1, 1, 1, 1}); // partly behind the others
    Highlight highlight(behind);
    Renderer::AddFeature(highlight);
    Renderer::TakePicture(320, 180);
    const int partly = highlight.covered;
    behind.Object().SetPosition({0.2f, 1, 3});
    behind.Object().SetLocalScale({2.0f / 2.33f, 2.0f / 2.33f, 0.2f}); // as large as before, in front
    Renderer::TakePicture(320, 180);
    EXPECT_GT(partly, 500);
    EXPECT_LT(partly, highlight.covered * 9 / 10);
    Renderer::RemoveFeature(highlight);
}

TEST(Picture, ShowsACheckerForWhatIsMissingOrBroken)
{
    const OffscreenContext context;
    Renderer::Start();
    MakeNoon();
    AddBox({-0.7f, 1, 3}, {0.6f, 0.6f, 0.6f}, {1, 1, 1, 1}).materials =
        MaterialSlots({Material::Find("Gone")});
    AddBox({0.3f, 1, 3}, {0.6f, 0.6f, 0.6f}, {1, 1, 1, 1})
        .materials.Own(0)
        ->SetTexture(baseMap, Texture::Load("assets/textures/gone.png"));
    AddBox({1.3f, 1, 3}, {0.6f, 0.6f, 0.6f}, {1, 1, 1, 1})
        .materials.Own(0)
        ->SetShader(*Shader::Find("../../tests/engine/render/Broken"));
    EXPECT_TRUE(LooksLike(Renderer::TakePicture(320, 180), "missing"));
    EXPECT_THAT(Problems::All(), Contains(HasSubstr("\"Gone\"")));
}

// A square above the yard that turns its back to the sun.
TEST(Picture, ShowsShadowsOfBothFacesOnRequest)
{
    const OffscreenContext context;
    Renderer::Start();
    MakeNoon();
    MeshRenderer& leaf = AddBox({0, 6, 2}, {12, 12, 1}, {1, 1, 1, 1});
    ValueFromText(leaf.mesh, "Quad");
    leaf.Object().SetRotation(Space::FromEuler({-90, 0, 0}));
    const auto light = [] {
        const Image picture = Renderer::TakePicture(64, 36);
        return std::accumulate(picture.pixels.begin(), picture.pixels.end(), 0);
    };
    const int sunny = light();
    leaf.shadowMode = ShadowMode::TwoSided;
    EXPECT_LT(light(), sunny * 0.97f);
}

// A wide board in two halves: global values are the same on both, their materials' many values are not.
TEST(Picture, GivesShadersAllTheirValues)
{
    const OffscreenContext context;
    Renderer::Start();
    AddCamera({0, 0, -5}, {0, 0, 0});
    for (const float side : {-1.0f, 1.0f}) {
        Material& material = *AddBox({side * 5, 0, 0}, {10, 9, 1}, {0, 0, 0, 1}).materials.Own(0);
        material.SetShader(*Shader::Find("../../tests/engine/render/Values"));
        material.SetVector(PropertyId("_Value7"), {0, side, 0, 0});
        material.SetFloat(PropertyId("_Value8"), 1);
    }
    ShaderGlobals::SetFloat(PropertyId("_TestRed"), 1);
    ShaderGlobals::SetVector(PropertyId("_TestRest"), {0, 0, 0, 0});
    const Image picture = Renderer::TakePicture(16, 9);
    const auto colorAt = [&](size_t x) {
        return std::vector<int>(&picture.pixels[x * 4], &picture.pixels[x * 4 + 3]);
    };
    EXPECT_THAT(colorAt(2), ElementsAre(255, 0, 255));
    EXPECT_THAT(colorAt(13), ElementsAre(255, 255, 255));
}

TEST(Picture, MergesWhatDiffersOnlyInShapeAndColour)
{
    const OffscreenContext context;
    Renderer::Start();
    MakeNoon();
    Renderer::TakePicture(320, 180);
    const uint32_t before = Renderer::Stats().gpu.drawCalls;
    for (int i = 0; i < 50; ++i)
        AddBox({float(i % 10) - 4, 3, 10 + float(i / 10)}, Vec3(0.5f), {float(i) / 50, 0.5f, 0.5f, 1}).mesh =
            Mesh::Make(MakeBox({1, 1 + float(i % 7), 1}));
    Renderer::TakePicture(320, 180);
    EXPECT_EQ(Renderer::Stats().gpu.drawCalls, before);
}

// A board that stands half behind a box, in the light of its place.
TEST(Picture, ShowsSignsAmongThings)
{
    const OffscreenContext context;
    Renderer::Start();
    MakeNoon();
    SceneObject* sign = SceneObject::Create("Sign");
    sign->Add<Canvas>()->place = CanvasPlace::World;
    sign->Add<Rectangle>()->SetSizeDelta({400, 200});
    sign->Add<Picture>()->SetColor({1, 0.8f, 0.27f, 1});
    sign->SetLocalPose({{0.4f, 1.2f, 7}, Space::Yaw(15), Vec3(0.007f)});
    SceneObject* text = SceneObject::Create("Text", sign);
    text->Add<Rectangle>()->Stretch();
    auto* label = text->Add<Label>();
    label->fontSize = 130;
    label->alignment = Alignment::Center;
    label->SetText("1.950");
    label->SetColor({0.16f, 0.11f, 0.01f, 1});
    EXPECT_TRUE(LooksLike(Renderer::TakePicture(320, 180), "sign"));
}
