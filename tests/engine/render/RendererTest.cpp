// What the game can rely on besides the picture: materials, passes of its own, views, effects.
#include "engine/render/Renderer.h"
#include "engine/anim/Animator.h"
#include "engine/anim/StateMachine.h"
#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/device/OffscreenContext.h"
#include "engine/render/CoarseMesh.h"
#include "engine/render/Curve.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Model.h"
#include "engine/render/ParticleEmitter.h"
#include "engine/render/Quality.h"
#include "engine/render/ShaderVariants.h"
#include "engine/render/StandardEffects.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

static const PropertyId baseColor("_BaseColor"), smoothness("_Smoothness"), wear("_Worn_Level");

static bool IsNear(const Vec3& left, const Vec3& right)
{
    return glm::distance(left, right) < 1e-3f;
}

TEST(Materials, AreCopiedForWhoeverChangesThem)
{
    const OffscreenContext context;
    const std::shared_ptr<Material> shared = Material::Find("CarPaint");
    const Color before = shared->GetColor(baseColor);
    SceneObject* car = SceneObject::Create("Car");
    MeshRenderer& body = *car->Add<MeshRenderer>();
    MeshRenderer& neighbour = *SceneObject::Create("Neighbour")->Add<MeshRenderer>();
    body.materials = neighbour.materials = MaterialSlots({shared, shared});

    const std::shared_ptr<Material> own = body.materials.Own(0);
    own->SetColor(baseColor, {0, 0, 1, 1});
    EXPECT_EQ(body.materials.Own(0), own);
    EXPECT_EQ(own->Name(), "CarPaint");
    EXPECT_EQ(own->Look(), shared->Look()); // still one draw with the others
    EXPECT_EQ(body.materials.At(1), shared);
    EXPECT_EQ(neighbour.materials.At(0)->GetColor(baseColor), before);

    // A night swap puts other materials in and the old ones back.
    body.materials.Set(0, Material::Find("Plate"));
    body.materials.Set(0, own);
    EXPECT_EQ(body.materials.Own(0), own);

    const MeshRenderer& copy = *car->Instantiate()->Get<MeshRenderer>();
    own->SetColor(baseColor, {1, 1, 0, 1});
    EXPECT_EQ(copy.materials.At(0)->GetColor(baseColor), (Color{0, 0, 1, 1}));
}

TEST(Materials, KeepTheirValuesWhenTheShaderChanges)
{
    const OffscreenContext context;
    Material material(*Material::Find("CarPaint"));
    material.SetFloat(smoothness, 0.3f);
    material.SetFloat(wear, 0.5f);
    EXPECT_FALSE(material.Has(wear));
    material.SetShader(*Shader::Find("Town"));
    EXPECT_FALSE(material.Has(smoothness));
    material.SetShader(*Shader::Find("Surface"));
    EXPECT_TRUE(material.Has(smoothness));
    EXPECT_EQ(material.GetFloat(smoothness), 0.3f);
    EXPECT_EQ(material.GetFloat(wear), 0.5f);
}

// A far mesh may have other materials than the near one, and one near mesh less than the model has parts.
TEST(Models, ShareTheirMaterialsBetweenLevels)
{
    const OffscreenContext context;
    const auto mesh = [](std::initializer_list<const char*> materials) {
        MeshData data = MakeBox();
        data.parts.clear();
        for (const char* material : materials)
            data.parts.push_back({uint32_t(data.parts.size()) * 3, 3, material});
        return data;
    };
    ModelData model;
    model.meshes = {mesh({"CarPaint", "Plate"}), mesh({"Plate", "Tyre"}), mesh({"Rim"})};
    model.nodes = {
        {.name = "Body_LOD1", .mesh = 1}, {.name = "Body", .mesh = 0}, {.name = "Wheel", .mesh = 2}};

    const SceneObject& car = Models::MakeTemplate(model, Models::Pack(model));
    const MeshRenderer& body = *car.FindChild("Body")->Get<MeshRenderer>();
    EXPECT_EQ(car.ChildCount(), 2u);
    ASSERT_EQ(body.levels.size(), 1u);
    std::vector<std::string> shown;
    for (size_t slot = 0; slot < body.materials.Count(); ++slot)
        shown.push_back(fmt::format("{} from {}", body.materials.At(slot)->Name(),
                                    body.levels[0].mesh->Parts()[slot].indexCount > 0
                                        ? body.levels[0].mesh->Parts()[slot].firstIndex
                                        : 99));
    EXPECT_THAT(shown, ElementsAre("CarPaint from 99", "Plate from 0", "Tyre from 3"));
    EXPECT_EQ(car.FindChild("Wheel")->Get<MeshRenderer>()->detailOf, &body);
}

// Whatever the materials need in any light, eight at a time as the loading screen does it.
static void WarmUpAll(GlFlavour flavour)
{
    const OffscreenContext context(flavour);
    const Log::Capture log;
    ShaderVariants variants;
    for (int level = 0; level < Quality::Levels; ++level) {
        Quality::SetLevel(level);
        variants.AddAllMaterials();
    }
    ASSERT_GT(variants.Count(), 100u);
    size_t calls = 1;
    while (!variants.WarmUp(8))
        ++calls;
    EXPECT_EQ(calls, (variants.Count() + 7) / 8);
    EXPECT_TRUE(log.Lines().empty()) << log.Lines().front().message;
}

TEST(Models, KeepLettersThatOneReadsFromAfar)
{
    constexpr float Coarse = 0.12f; // m; the stroke is thinner
    MeshData letter;
    for (int row = 0; row < 5; ++row)
        for (const float x : {0.0f, 0.02f}) {
            letter.positions.emplace_back(x, 0.08f * float(row), 0);
            letter.normals.emplace_back(0, 0, 1);
        }
    for (uint32_t corner = 0; corner < 8; ++corner)
        letter.indices.insert(letter.indices.end(), {corner, corner + 1, corner + 2});
    letter.parts = {{0, uint32_t(letter.indices.size()), "Town"}};
    EXPECT_EQ(MakeCoarse(letter, Coarse).positions, letter.positions);
}

TEST(ShaderVariants, CompileForOpenGl)
{
    WarmUpAll(GlFlavour::Desktop);
}
TEST(ShaderVariants, CompileForOpenGlEs)
{
    WarmUpAll(GlFlavour::Embedded);
}

namespace {

std::vector<std::string> calls;

class NotingPass : public RenderPass {
public:
    NotingPass(const char* passName, int passPoint, bool readsDepth) : name(passName)
    {
        point = passPoint;
        needsDepth = readsDepth;
    }
    void Draw(const Camera&, const RenderTarget& target) override
    {
        calls.push_back(name + (target.Color() && target.Depth() ? " merged" : ""));
    }

private:
    std::string name;
};

class NotingFeature : public RendererFeature {
public:
    void AddPasses(const Camera&, std::vector<RenderPass*>& passes) override
    {
        for (RenderPass* pass : std::initializer_list<RenderPass*>{&outline, &fog, &disc})
            passes.push_back(pass);
    }

private:
    NotingPass outline{"outline", FramePoint::AfterTransparents, true};
    NotingPass fog{"fog", FramePoint::AfterTransparents - 50, true};
    NotingPass disc{"disc", FramePoint::AfterSky, false};
};

}

TEST(RendererFeatures, DrawAtTheirPointsForGameCamerasOnly)
{
    const OffscreenContext context;
    Renderer::Start();
    Camera& camera = *SceneObject::Create("Main")->Add<Camera>();
    Renderer::ContextBegins().Add([] { calls.push_back("context"); });
    Renderer::CameraBegins().Add(
        [](Ref<Camera> begins) { calls.push_back("camera " + begins->Object().Name()); });
    NotingFeature feature;
    Renderer::AddFeature(feature);

    Renderer::TakePicture(32, 18);
    EXPECT_THAT(std::exchange(calls, {}),
                ElementsAre("context", "camera Main", "disc", "fog merged", "outline merged"));

    camera.purpose = CameraPurpose::Reflection;
    Renderer::TakePicture(32, 18);
    EXPECT_THAT(std::exchange(calls, {}), ElementsAre("context", "camera Main"));
    Renderer::RemoveFeature(feature);
}

TEST(Cameras, HaveBodiesPosedAsOftenAsOneSees)
{
    const OffscreenContext context;
    Renderer::Start();
    Renderer::SetOutput(RenderTarget({.width = 32, .height = 18, .hasDepth = false}));
    Camera& camera = *SceneObject::Create("Main")->Add<Camera>();
    SceneObject* person = Content::Template("people/anna")->Instantiate({0, -1, 4}, Quat(1, 0, 0, 0));
    Animator& animator = *person->Add<Animator>();
    animator.states = Content::Load<StateMachine>("person");
    animator.SetFloat("Speed", 1);
    Uploads::Finish();
    const auto poses = [&](BodyPart part, const Vec3& from, float yaw, bool isReaching = false) {
        camera.Object().SetPositionAndRotation(from, Space::Yaw(yaw));
        Loop::RunFrame(1 / 60.0);
        int count = 0;
        for (int i = 0; i < 60; ++i) {
            const Quat before = animator.Bone(part)->LocalRotation();
            const float time = animator.NormalizedTime();
            if (isReaching)
                animator.ReachFor(BodyPart::RightHand, {0, 0, 5}, 0.5f);
            Loop::RunFrame(1 / 60.0);
            EXPECT_GT(animator.NormalizedTime(), time); // it lives on all the same
            count += animator.Bone(part)->LocalRotation() != before;
        }
        return count;
    };
    EXPECT_EQ(poses(BodyPart::LeftUpperArm, {0, 0, 0}, 0), 60);
    EXPECT_NEAR(poses(BodyPart::LeftUpperArm, {0, 0, -56}, 0), 15, 1);
    EXPECT_NEAR(poses(BodyPart::LeftUpperArm, {0, 0, -56}, 0, true), 15, 1); // whatever its hands do
    EXPECT_EQ(poses(BodyPart::LeftUpperArm, {0, 0, 0}, 180), 0);
}

// Low quality brings the far clip near, and hills must stay.
TEST(Cameras, ShowBackdropsBeyondTheirFarClip)
{
    const OffscreenContext context;
    Renderer::Start();
    Camera& camera = *SceneObject::Create("Main")->Add<Camera>();
    camera.background = Background::Color;
    camera.farClip = 50;
    MeshRenderer& hill = *SceneObject::Create("Hill")->Add<MeshRenderer>();
    ValueFromText(hill.mesh, "Box");
    hill.materials = MaterialSlots({Material::Find("StandIn")});
    hill.Object().SetPosition({0, 0, 400});
    hill.Object().SetLocalScale(Vec3(300));

    const auto brightest = [] {
        const Image picture = Renderer::TakePicture(16, 9);
        int light = 0;
        for (size_t i = 0; i < picture.pixels.size(); i += 4)
            light = std::max<int>(light, picture.pixels[i]);
        return light;
    };
    EXPECT_EQ(brightest(), 0);
    hill.isBackdrop = true;
    EXPECT_GT(brightest(), 0);
}

TEST(Views, TurnPointsIntoPicturePlaces)
{
    const Quat rotation = Space::FromEuler({10, 130, 0});
    for (const View& view : {View::Perspective({3, 2, 1}, rotation, 50, 16.0f / 9, 0.1f, 100),
                             View::Flat({3, 2, 1}, rotation, 4, 16.0f / 9, 0.1f, 100)}) {
        EXPECT_TRUE(IsNear(view.ToViewport(view.position + view.Forward() * 7.0f), {0.5f, 0.5f, 7}));
        EXPECT_GT(view.ToViewport(view.position + view.Forward() * 7.0f + Space::Up).y, 0.5f);
        EXPECT_LT(view.ToViewport(view.position - view.Forward()).z, 0);
    }
}

TEST(Curves, AreLevelAtKeysWithoutSlope)
{
    Curve curve;
    ASSERT_TRUE(ValueFromText(curve, "0 1, 7 3.2, 8 2.8"));
    EXPECT_FLOAT_EQ(curve.At(-1), 1);
    EXPECT_FLOAT_EQ(curve.At(3.5f), 2.1f); // half way by value as well
    EXPECT_NEAR(curve.At(0.01f), 1, 1e-4f);
    EXPECT_FLOAT_EQ(curve.At(9), 2.8f);
    EXPECT_FALSE(ValueFromText(curve, "0 1, 7"));
}

TEST(EffectVolumes, BlendWhatTheirProfilesSet)
{
    const auto addVolume = [](float priority, float weight) -> SceneObject& {
        EffectVolume& volume = *SceneObject::Create("Volume")->Add<EffectVolume>();
        SceneObject& profile = *SceneObject::CreateTemplate("Profile");
        volume.sharedProfile = &profile;
        volume.priority = priority;
        volume.weight = weight;
        return profile;
    };
    SceneObject& night = addVolume(1, 0.25f);
    SceneObject& day = addVolume(0, 1);
    Bloom& nightBloom = *night.Add<Bloom>();
    nightBloom.threshold.Set(0.6f);
    Bloom& dayBloom = *day.Add<Bloom>();
    dayBloom.threshold.Set(1);
    dayBloom.intensity.Set(0.1f);

    EffectVolume::BlendAll();
    EXPECT_FLOAT_EQ(EffectVolume::Blended<Bloom>().threshold, 0.9f);
    EXPECT_FLOAT_EQ(EffectVolume::Blended<Bloom>().intensity, 0.1f); // the night leaves it alone
    EXPECT_FALSE(EffectVolume::HasAny<Tonemapping>());

    dayBloom.SetEnabled(false);
    EffectVolume::BlendAll();
    EXPECT_FLOAT_EQ(EffectVolume::Blended<Bloom>().threshold, 0.9f); // from the default 1
    EXPECT_FLOAT_EQ(EffectVolume::Blended<Bloom>().intensity, 0);
}

TEST(Particles, FinishTheirWayAfterTheEmitterStops)
{
    ParticleEmitter& steam = *SceneObject::Create("Steam")->Add<ParticleEmitter>();
    steam.rate = 50;
    steam.lifetime = 1;
    const auto run = [](int frames) {
        for (int i = 0; i < frames; ++i)
            Loop::RunFrame(0.1);
    };
    run(10);
    EXPECT_GT(steam.Count(), 30u);
    steam.Stop();
    run(3);
    EXPECT_GT(steam.Count(), 5u);
    run(15);
    EXPECT_EQ(steam.Count(), 0u);
    EXPECT_FALSE(steam.IsPlaying());
}
