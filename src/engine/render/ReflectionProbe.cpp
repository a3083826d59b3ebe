#include "engine/render/ReflectionProbe.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Camera.h"
#include "engine/render/CubeTexture.h"
#include "engine/render/Quality.h"
#include "engine/render/ShaderValues.h"

#include <algorithm>
#include <array>

KIND(ReflectionProbe, Component)
{
    FIELD(intensity);
    FIELD(roomSize);
    FIELD(layers);
    FIELD(renewsEvery);
}

static constexpr int HighQuality = 2;
static constexpr int FaceSize = 256;

// Pitch and yaw of the faces, as graphics cards number them. Cameras' pictures begin with the lowest row and
// cube pictures with the highest, so this one holds the world upside down, and shaders look it up that way.
static constexpr std::array<Vec2, CubeTexture::Faces> directions{
    {{0, 90}, {0, -90}, {90, 0}, {-90, 0}, {0, 0}, {0, 180}}};

static const PropertyId probePlace("_ProbePlace"), probeRoom("_ProbeRoom");
static const KeywordSet mirrorsProbe = Keyword("REFLECTION_PROBE");

static std::vector<ReflectionProbe*> probes;

ReflectionProbe::ReflectionProbe() = default;
ReflectionProbe::~ReflectionProbe() = default;

void ReflectionProbe::OnCreated()
{
    SceneObject* holder = SceneObject::Create("Eye", &Object());
    holder->SetActive(false); // it draws when it is told to
    eye = holder->Add<Camera>();
    eye->purpose = CameraPurpose::Reflection;
    eye->fieldOfView = 90;
    eye->farClip = 400;
    eye->postProcessing = false;
    eye->showsShadows = false;
}

void ReflectionProbe::OnEnabled()
{
    probes.push_back(this);
}
void ReflectionProbe::OnDisabled()
{
    std::erase(probes, this);
}

int ReflectionProbe::Render(Faces faces)
{
    pace = faces;
    nextFace = 0;
    return ++requested;
}

void ReflectionProbe::DrawRequested()
{
    if (Quality::Level() == HighQuality)
        for (ReflectionProbe* probe : probes)
            probe->DrawSome();
}

void ReflectionProbe::DrawSome()
{
    if (requested == finished && renewsEvery > 0 && Clock::RealTime() >= renewsAt && IsSeen()) {
        renewsAt = Clock::RealTime() + renewsEvery;
        Render(picture ? Faces::OneAFrame : Faces::AllAtOnce);
    }
    if (requested == finished)
        return;
    if (!picture) {
        const ColorFormat format = RenderTarget::FormatForLight();
        picture = std::make_unique<CubeTexture>(FaceSize, format);
        eye->target = std::make_shared<RenderTarget>(
            TargetOptions{.width = FaceSize, .height = FaceSize, .color = format, .hasDepth = false});
    }
    do
        DrawFace(nextFace++);
    while (pace == Faces::AllAtOnce && nextFace < CubeTexture::Faces);
    if (nextFace == CubeTexture::Faces) {
        picture->Soften();
        finished = requested;
        nextFace = 0;
    }
}

void ReflectionProbe::DrawFace(int face)
{
    eye->layers = layers;
    const Vec2& direction = directions[size_t(face)];
    eye->Object().SetPositionAndRotation(Object().Position(),
                                         Space::FromEuler({direction.x, direction.y, 0}));
    eye->Draw();
    picture->CopyFace(face, *eye->target);
}

Vec3 ReflectionProbe::HalfRoom() const
{
    return glm::abs(Object().Rotation() * roomSize) * 0.5f;
}

bool ReflectionProbe::Contains(const Vec3& point) const
{
    return glm::all(glm::lessThanEqual(glm::abs(point - Object().Position()), HalfRoom()));
}

bool ReflectionProbe::IsInRoom(const Vec3& point)
{
    return std::ranges::any_of(
        probes, [&point](const ReflectionProbe* probe) { return probe->IsRoom() && probe->Contains(point); });
}

bool ReflectionProbe::IsSeen() const
{
    const Camera* camera = Camera::Main();
    return !IsRoom() || (camera && Contains(camera->Object().Position()));
}

// Rooms go before what serves everywhere.
const ReflectionProbe* ReflectionProbe::At(const Vec3& point)
{
    const ReflectionProbe* found = nullptr;
    for (const ReflectionProbe* probe : probes)
        if (probe->finished > 0 && (probe->IsRoom() ? probe->Contains(point) : !found))
            found = probe;
    return found;
}

void ReflectionProbe::ShowTo(const Camera& camera)
{
    const bool mirrors = Quality::Level() == HighQuality && camera.purpose != CameraPurpose::Reflection;
    const ReflectionProbe* probe = mirrors ? At(camera.Object().Position()) : nullptr;
    ShaderGlobals::SetKeyword(mirrorsProbe, probe != nullptr);
    if (!probe)
        return;
    probe->picture->Show();
    ShaderGlobals::SetVector(probePlace, Vec4(probe->Object().Position(), probe->intensity));
    ShaderGlobals::SetVector(probeRoom, Vec4(probe->HalfRoom(), probe->IsRoom()));
}
