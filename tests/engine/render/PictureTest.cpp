// Whole pictures from the real renderer, without a window.
#include "PictureTesting.h"

#include "engine/core/SceneObject.h"
#include "engine/device/OffscreenContext.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"

static const PropertyId baseColor("_BaseColor"), coat("_Coat");

static MeshRenderer& AddBox(const Vec3& position, const Vec3& size, const Color& color)
{
    MeshRenderer& box = *SceneObject::Create("Box")->Add<MeshRenderer>();
    ValueFromText(box.mesh, "Box");
    box.Object().SetPosition(position);
    box.Object().SetLocalScale(size);
    box.materials = MaterialSlots({Material::Find("Plate")});
    box.materials.Own(0)->SetColor(baseColor, color);
    return box;
}

static Camera& AddCamera(const Vec3& position, const Vec3& target)
{
    Camera& camera = *SceneObject::Create("Camera")->Add<Camera>();
    camera.Object().SetTag("MainCamera");
    camera.Object().SetPositionAndRotation(position, Space::LookAlong(target - position));
    camera.fieldOfView = 40;
    return camera;
}

// Painted boxes on a yard at noon.
static void MakeYard()
{
    Light& sun = *SceneObject::Create("Sun")->Add<Light>();
    sun.type = LightType::Sun;
    sun.color = {1, 0.94f, 0.81f, 1};
    sun.intensity = 4.3f;
    sun.Object().SetRotation(Space::FromEuler({48, -24, 0}));
    Environment::Current().sky = Material::Find("Sky");
    Environment::Current().fogDensity = 0.01f;

    AddBox({0, -0.5f, 20}, {60, 1, 60}, {0.71f, 0.65f, 0.55f, 1});
    AddBox({-2.2f, 0.75f, 6}, {1.5f, 1.5f, 1.5f}, {0.82f, 0.26f, 0.16f, 1})
        .materials.Own(0)
        ->SetFloat(coat, 1);
    AddBox({0, 0.5f, 5}, {1, 1, 1}, {0.37f, 0.65f, 0.61f, 1}).Object().SetRotation(Space::Yaw(30));
    AddBox({2.4f, 1, 8}, {2, 2, 2}, {0.85f, 0.63f, 0.23f, 1});
    AddBox({6, 3, 40}, {6, 6, 6}, {0.5f, 0.5f, 0.6f, 1});
    AddCamera({0.4f, 2, -1.5f}, {0.2f, 0.7f, 6});
}

TEST(Picture, ShowsBoxesWithShadowsSkyAndFog)
{
    const OffscreenContext context;
    Renderer::Start();
    MakeYard();
    EXPECT_TRUE(LooksLike(Renderer::TakePicture(320, 180), "yard"));
}

TEST(Picture, IsTheSameInOpenGlEs)
{
    const OffscreenContext context(GlFlavour::Embedded);
    Renderer::Start();
    MakeYard();
    EXPECT_TRUE(LooksLike(Renderer::TakePicture(320, 180), "yard"));
}
