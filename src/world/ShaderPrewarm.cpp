#include "world/ShaderPrewarm.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "ui/loading/DPLoadScreen.h"
#include "world/NightStreetLights.h"

#include <fmt/format.h>

KIND(ShaderPrewarm, Component) {}

static constexpr const char* HoldName = "ShaderPrewarm";

static void Trace(const std::string& line)
{
    if (DPLoadScreen::Trace)
        DPLoadScreen::Trace(line);
}

// Where a scene begins without a loading screen, nobody would wait for it.
void ShaderPrewarm::OnStarted()
{
    if (!Renderer::IsRunning() || !DPLoadScreen::IsBeforeScene())
        return;
    StartRoutine(Prewarm());
    // Better quality needs more of them: they are made while the player is still in the menu.
    Quality::Changed().Add(this, [this] { StartRoutine(MakeAll()); });
}

// What no material of a file says: paint with dents, signs, landmarks that come in later, the line around
// what the player aims at.
static void AddOthers(ShaderVariants& variants)
{
    const KeywordSet dents = Keyword("_NORMALMAP");
    variants.AddInEveryLight(*Shader::Find("Car"), dents);
    variants.AddInEveryLight(*Shader::Find("CarWear"), dents);
    variants.AddInEveryLight(*Shader::Find("Sign"), 0);
    variants.AddInEveryLight(*Shader::Find("Surface"), Keyword("BACKDROP"));
    Shader& outline = *Shader::Find("Hidden/Plovan/ObjectOutline");
    variants.Add(outline, Keyword("SKINNED"));
    for (Shader* shader : {&outline, Shader::Find("Bloom")})
        for (const int pass : {0, 1})
            variants.Add(*shader, 0, pass);
    for (const char* name : {"Compose", "Fxaa", "Interface", "Hidden/Plovan/SunDisc", "Plovan/GuideArrow"})
        variants.Add(*Shader::Find(name), 0);
}

Routine ShaderPrewarm::MakeAll()
{
    variants.AddWhatStandsInScenes();
    variants.AddAllMaterials();
    AddOthers(variants);
    while (!variants.WarmUp(VariantsPerFrame))
        co_await Wait::Frame();
}

Routine ShaderPrewarm::Prewarm()
{
    DPLoadScreen::BeginHold(HoldName);
    co_await Wait::Frame();
    co_await MakeAll();
    Trace(fmt::format("ShaderPrewarm: collection warmed ({} variants), waiting for the other holds",
                      variants.Count()));
    const double giveUp = Clock::UnscaledTime() + WaitForOthersSeconds;
    while (DPLoadScreen::Holds() > 1 && Clock::UnscaledTime() < giveUp)
        co_await Wait::Frame();
    Trace("ShaderPrewarm: rehearsal starts (day + night, 6 directions)");
    co_await Rehearse();
    DPLoadScreen::EndHold(HoldName);
}

namespace {

// However the rehearsal ends, also with its scene: the hour's own light comes back.
struct RehearsalEyes {
    Ref<SceneObject> object;
    Ref<Camera> camera;

    explicit RehearsalEyes(const Camera& main)
    {
        object = SceneObject::Create("ShaderPrewarm camera");
        object->SetPosition(main.Object().Position());
        camera = object->Add<Camera>();
        camera->CopySettings(main);
        camera->SetEnabled(false); // it draws when it is told to
        camera->target =
            std::make_shared<RenderTarget>(TargetOptions{.width = 256, .height = 128, .hasDepth = false});
    }
    ~RehearsalEyes()
    {
        NightStreetLights::Rehearse(-1);
        if (object)
            object->Destroy();
    }
    RehearsalEyes(const RehearsalEyes&) = delete;
    RehearsalEyes& operator=(const RehearsalEyes&) = delete;
};

}

Routine ShaderPrewarm::Rehearse()
{
    constexpr float PitchDown = 10;
    const Ref<Camera> main = Camera::Main();
    if (!main)
        co_return;
    const RehearsalEyes eyes(*main);
    for (const float level : {0.0f, 1.0f}) {
        NightStreetLights::Rehearse(level);
        for (int i = 0; i < Directions && main && eyes.camera; ++i) {
            const float heading = Space::YawTowards(main->Object().Forward()) + float(i) * 360 / Directions;
            eyes.object->SetRotation(Space::FromEuler({PitchDown, heading, 0}));
            eyes.camera->Draw();
            co_await Wait::Frame();
        }
    }
}
