// Things that glow to be noticed.
#include "engine/core/SceneObject.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "play/Play.h"
#include "world/OutlineEffect.h"
#include "world/OutlineEffectBuyer.h"

#include <gtest/gtest.h>

static const PropertyId Light("_EmissionColor"), Map("_EmissionMap");

TEST(Outline, PulsesWhileItIsOn)
{
    Play play("TestGround");
    SceneObject* bin = SceneObject::Create("Bin");
    const MeshRenderer& mesh = *bin->Add<MeshRenderer>();
    OutlineEffectBuyer& glow = *bin->Add<OutlineEffectBuyer>();
    float least = 9, most = 0;
    for (int i = 0; i < 100; ++i) {
        play.RunFor(0.05f);
        least = std::min(least, mesh.values.Find(Light)->x);
        most = std::max(most, mesh.values.Find(Light)->x);
    }
    EXPECT_NEAR(least, 0.2f, 0.02f);
    EXPECT_NEAR(most, 2, 0.02f);

    const MeshRenderer& lid = *SceneObject::Create("Lid", bin)->Add<MeshRenderer>();
    glow.Refresh();
    EXPECT_TRUE(lid.values.Find(Light));
    glow.SetEnabled(false);
    play.RunFor(0.1f);
    EXPECT_EQ(mesh.values.Find(Light)->x, 0);
    EXPECT_EQ(lid.values.Find(Light)->x, 0);
}

TEST(Outline, GivesAThingItsOwnLightBack)
{
    Play play("TestGround");
    const auto picture = Texture::Make("sign", {1, 1, {255, 255, 255, 255}});
    SceneObject* sign = SceneObject::Create("Sign");
    sign->SetActive(false);
    SceneObject* post = SceneObject::Create("Post", sign);
    for (SceneObject* part : {sign, post})
        part->Add<MeshRenderer>()->materials.Set(0,
                                                 std::make_shared<Material>("a", *Shader::Find("Surface")));
    Material& lit = *sign->Get<MeshRenderer>()->materials.Own(0);
    Material& dark = *post->Get<MeshRenderer>()->materials.Own(0);
    lit.SetTexture(Map, picture);
    lit.SetColor(Light, {0.5f, 0, 0, 1});
    dark.SetColor(Light, {0.5f, 0, 0, 1});
    OutlineEffect& effect = *sign->Add<OutlineEffect>();
    effect.endColor = {0, 1, 0, 1};
    sign->SetActive(true);

    effect.Enable();
    EXPECT_EQ(lit.GetColor(Light).g, 1);
    EXPECT_EQ(lit.GetTexture(Map), nullptr);
    effect.Disable();
    EXPECT_EQ(lit.GetColor(Light).r, 0.5f);
    EXPECT_EQ(lit.GetTexture(Map), picture);
    EXPECT_EQ(dark.GetColor(Light).r, 0);
}
