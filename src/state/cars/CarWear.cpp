#include "state/cars/CarWear.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/PaintTraces.h"

#include <algorithm>

KIND(CarWear, Component) {}

static constexpr std::string_view TemplatePath = "CarWear/CarBodyWear";
static constexpr double CheckEvery = 0.25; // seconds
static constexpr double JobTimeout = 1.5;
static constexpr float Worst = 10; // of the first economy's gauges

static const PropertyId Dirt("_Dirt"), Rust("_Rust"), Damage("_Damage"), Polish("_Polish"),
    DirtClear("_DirtClear"), RustClear("_RustClear"), WearTex("_WearTex"), WearScale("_WearScale"),
    UnitScale("_UnitScale"), UpAxis("_UpAxis"), FwdAxis("_FwdAxis"), BaseY("_BaseY"), Height("_Height"),
    Front("_Front"), Length("_Length"), BaseMap("_BaseMap"), BaseColor("_BaseColor"), Traced("_Traced"),
    TraceMap("_TraceMap"), OldCoat("_OldCoat"), Haze("_Haze");

static const Material& Template()
{
    static const std::shared_ptr<Material> loaded = Material::Find(TemplatePath);
    return *loaded;
}

void CarWear::OnStarted()
{
    custom = Get<Hearthforge::CarCustomization>();
    info = Get<Hearthforge::CarInfoRandomizer>();
    Check();
    nextCheck = Clock::RealTime() + CheckEvery * Random::Shared().Value(); // not all cars in one frame
}

void CarWear::OnFrame()
{
    if (traces)
        traces->Age(Clock::GameTime());
    const double now = Clock::RealTime();
    if (now < nextCheck)
        return;
    nextCheck = now + CheckEvery;
    Check();
}

void CarWear::Check()
{
    if (!body && custom && custom->CarBodyColor)
        body = custom->CarBodyColor->Get<MeshRenderer>();
    const size_t slot = custom ? size_t(custom->CarBodyTextureNbr) : 0;
    if (!body || slot >= body->materials.Count() || !body->materials.At(slot))
        return;
    if (body->materials.At(slot) != mat || &mat->GetShader() != &Template().GetShader())
        Attach(body->materials.Own(slot));
    if (const auto base = mat->GetTexture(BaseMap);
        base && (base->Name() == "RustCar" || base->Name() == "DirtCar"))
        mat->SetTexture(BaseMap, custom->InitialTexture);
    if (traces && info && info->isInCar) {
        traces = nullptr; // the dust of the road covers all of it alike
        ShowTraces();
    }
    ShowJobs();

    const Vec4 levels = Levels();
    const Vec4 change = levels - shown;
    if (glm::dot(change, change) < 1e-10f)
        return;
    shown = levels;
    mat->SetFloat(Dirt, levels.x);
    mat->SetFloat(Rust, levels.y);
    mat->SetFloat(Damage, levels.z);
    mat->SetFloat(Polish, levels.w);
}

static Vec3 Direction(const Vec3& axis)
{
    const float length = glm::length(axis);
    return length > 1e-5f ? axis / length : Vec3(0);
}

static PaintTraces::Body Measure(const SceneObject& car, const MeshRenderer& body)
{
    const Bounds box = body.mesh ? body.mesh->LocalBounds() : Bounds::Around(Vec3(0), Vec3(0.5f));
    const Mat4 fromWorld = body.Object().FromWorld();
    const Vec3 up = Direction(fromWorld * Vec4(car.Up(), 0));
    const Vec3 forward = Direction(fromWorld * Vec4(car.Forward(), 0));
    const float halfHeight = glm::dot(glm::abs(up), box.HalfSize());
    const float halfLength = std::max(glm::dot(glm::abs(forward), box.HalfSize()), 0.01f);
    return {.up = up,
            .forward = forward,
            .bottom = glm::dot(up, box.Center()) - halfHeight,
            .height = std::max(2 * halfHeight, 0.01f),
            .nose = glm::dot(forward, box.Center()) + halfLength,
            .length = 2 * halfLength,
            .metres = body.Object().Scale().y};
}

void CarWear::Attach(const std::shared_ptr<Material>& paint)
{
    mat = paint;
    shown = Vec4(-1);
    mat->SetShader(Template().GetShader());
    mat->SetTexture(WearTex, Template().GetTexture(WearTex));
    mat->SetFloat(WearScale, Template().GetFloat(WearScale));

    const PaintTraces::Body shape = Measure(Object(), *body);
    mat->SetFloat(UnitScale, shape.metres);
    mat->SetVector(UpAxis, Vec4(shape.up, 0));
    mat->SetVector(FwdAxis, Vec4(shape.forward, 0));
    mat->SetFloat(BaseY, shape.bottom);
    mat->SetFloat(Height, shape.height);
    mat->SetFloat(Front, shape.nose);
    mat->SetFloat(Length, shape.length);
    ShowTraces();
}

void CarWear::ShowTraces()
{
    mat->SetFloat(Traced, traces ? 1 : 0);
    mat->SetTexture(TraceMap, traces ? traces->Picture() : nullptr);
}

float CarWear::Held::Show(float level, bool isAtWork)
{
    isHeld = isAtWork && level == 0 && last > 0;
    if (!isHeld)
        last = level;
    return last;
}

Vec4 CarWear::Levels()
{
    if (!info || custom->isTowingCar)
        return Vec4(0);
    const auto level = [](int32_t gauge, bool isDone) {
        return isDone ? 0 : std::clamp(float(gauge) / Worst, 0.0f, 1.0f);
    };
    const bool isPainted = info->isUnderPaint || previewed != After::Nothing;
    const Vec4 levels{dirt.Show(level(info->dirty, info->fullycarclean), isPainted),
                      rust.Show(level(info->paintAndRust, info->fullycarPaintAndRustFree), isPainted),
                      damage.Show(level(info->damage, info->fullydamagerepair), info->isUnderRepair),
                      info->fullcarpolish ? 1.0f : 0.0f};
    const bool hidesDirt = previewed == After::WashAndPaint, hidesRust = previewed != After::Nothing;
    return levels * Vec4(!hidesDirt, !hidesRust, 1, 1);
}

void CarWear::Preview(After work)
{
    if (std::exchange(previewed, work) != work)
        Check();
}

float CarWear::Progress::Now() const
{
    return Clock::GameTime() - seen < JobTimeout ? part : 0;
}

// Where tools touch the paint, the sweep over the whole car only takes what they have left, near the end.
void CarWear::ShowJobs()
{
    const float kept = traces ? 0.7f : 0;
    const auto sweep = [kept](const Progress& job) { return std::max(job.Now() - kept, 0.0f) / (1 - kept); };
    mat->SetFloat(DirtClear, sweep(wash));
    mat->SetFloat(RustClear, sweep(painting));
    mat->SetColor(OldCoat, oldCoat);
    mat->SetFloat(Haze, haze);
}

void CarWear::ShowProgress(SceneObject* car, Job job, float progress)
{
    CarWear* wear = car ? car->Get<CarWear>().Get() : nullptr;
    if (!wear)
        return;
    const Progress now{std::clamp(progress, 0.0f, 1.0f), Clock::GameTime()};
    if (job == Job::Paint)
        wear->painting = now;
    if (job == Job::Wash || wear->dirt.isHeld) // as above
        wear->wash = now;
    if (wear->mat)
        wear->ShowJobs();
}

PaintTraces& CarWear::Traces()
{
    if (!traces) {
        traces = std::make_unique<PaintTraces>(Measure(Object(), *body));
        if (mat)
            ShowTraces();
    }
    return *traces;
}

void CarWear::Touch(SceneObject* car, const Vec3& point, float radius, PaintTrace trace, float amount,
                    Reach reach)
{
    CarWear* wear = car ? car->Get<CarWear>().Get() : nullptr;
    if (!wear || !wear->mat || !wear->body)
        return;
    const auto touch = reach == Reach::There ? &PaintTraces::Touch : &PaintTraces::TouchAllRound;
    const Vec3 place = wear->body->Object().FromWorld() * Vec4(point, 1);
    (wear->Traces().*touch)(place, radius, trace, amount);
    if (trace == PaintTrace::Done && wear->dirt.isHeld) // paint covers the dirt as well
        (wear->Traces().*touch)(place, radius, PaintTrace::Washed, amount);
}

void CarWear::ForgetTraces()
{
    traces = nullptr;
    oldCoat = {0, 0, 0, 0};
    haze = 0;
    if (mat) {
        ShowTraces();
        ShowJobs();
    }
}

void CarWear::CoverCoat(std::optional<Color> old)
{
    const Color now = mat ? mat->GetColor(BaseColor) : Color();
    oldCoat = old.value_or(now);
    oldCoat.a = 1;
}

void CarWear::SetHaze(float dull)
{
    haze = dull;
}
