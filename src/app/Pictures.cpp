#include "app/Pictures.h"

#include "app/Game.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/core/Find.h"
#include "engine/core/Loop.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Startup.h"
#include "engine/core/ValueTypes.h"
#include "engine/device/OffscreenContext.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Camera.h"
#include "engine/render/Drawable.h"
#include "engine/render/GroundPatch.h"
#include "engine/render/Light.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/render/Srgb.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "meta/Deeds.h"
#include "packages/sky/DaySky.h"
#include "startup/QorPlayerPref.h"
#include "state/Progress.h"
#include "state/cars/CarPlate.h"
#include "world/DayNightManager.h"
#include "world/NightStreetLights.h"
#include "world/SceneReflections.h"
#include "world/WeatherManager.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <optional>
#include <set>
#include <span>
#include <sstream>
#include <stdexcept>

namespace {

struct Wish {
    std::string name, file;
    std::string behind; // a scene behind a panel
    std::filesystem::path save;
    std::filesystem::path views; // a list of pictures to take in one go
    int width = 1280, height = 720;
    float hour = -1;
    std::optional<float> seconds;
    int quality = 1;
    std::optional<Vec3> from, to;
    std::string driven; // a car's template: the player sits in it, where the camera would stand
    bool isFromPlayer = false;
    bool isCutOut = false;
};

template <class T>
T Parse(const std::string& option, const std::string& text)
{
    T value{};
    if (!ValueFromText(value, text))
        throw std::invalid_argument(option + " doesn't take \"" + text + "\"");
    return value;
}

Wish ReadWish(const std::vector<std::string>& arguments, const std::filesystem::path& pathsFrom)
{
    Wish wish;
    if (arguments.size() < 2)
        throw std::invalid_argument("--shot needs a name and a file");
    wish.name = arguments[0];
    wish.file = pathsFrom / arguments[1];
    for (size_t i = 2; i < arguments.size(); i += 2) {
        const std::string& option = arguments[i];
        if (i + 1 == arguments.size())
            throw std::invalid_argument(option + " needs a value");
        const std::string& value = arguments[i + 1];
        if (option == "--size") {
            if (std::sscanf(value.c_str(), "%dx%d", &wish.width, &wish.height) != 2 || wish.width < 16 ||
                wish.height < 16 || wish.width > 8192 || wish.height > 8192)
                throw std::invalid_argument("--size takes two numbers such as 1280x720");
        } else if (option == "--hour")
            wish.hour = Parse<float>(option, value);
        else if (option == "--seconds")
            wish.seconds = Parse<float>(option, value);
        else if (option == "--behind")
            wish.behind = value;
        else if (option == "--save")
            wish.save = pathsFrom / value;
        else if (option == "--views")
            wish.views = pathsFrom / value;
        else if (option == "--quality")
            wish.quality = Parse<int32_t>(option, value);
        else if (option == "--cutout")
            wish.isCutOut = Parse<bool>(option, value);
        else if (option == "--drive")
            wish.driven = value;
        else if (option == "--from" && value == "player")
            wish.isFromPlayer = true;
        else if (option == "--from")
            wish.from = Parse<Vec3>(option, value);
        else if (option == "--to")
            wish.to = Parse<Vec3>(option, value);
        else
            throw std::invalid_argument("--shot has no option " + option);
    }
    return wish;
}

void ListNames()
{
    std::set<std::string> names;
    for (const char* folder : {"scenes", "templates", "panels", "models"}) {
        const std::filesystem::path root = std::filesystem::path("assets") / folder;
        if (!std::filesystem::exists(root))
            continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root))
            if (entry.path().extension() == ".xml" || entry.path().extension() == ".glb")
                names.insert(entry.path().lexically_relative(root).replace_extension().string());
    }
    for (const std::string& name : names)
        std::printf("%s\n", name.c_str());
}

// As near as the camera can stand, looking that way, with all of these in the middle of the picture.
Vec3 WhereAllIsSeen(const std::vector<Drawable*>& drawables, const Quat& rotation, Vec2 slope)
{
    std::vector<Vec3> corners; // in the camera's directions
    for (const Drawable* drawable : drawables) {
        const Bounds bounds = drawable->WorldBounds();
        for (int i = 0; i < 8; ++i)
            corners.push_back(glm::conjugate(rotation) * Vec3(i & 1 ? bounds.max.x : bounds.min.x,
                                                              i & 2 ? bounds.max.y : bounds.min.y,
                                                              i & 4 ? bounds.max.z : bounds.min.z));
    }
    Vec3 place(0);
    for (int round = 0; round < 3; ++round) {
        Vec2 above(-INFINITY), below(-INFINITY); // in x right and left
        for (const Vec3& corner : corners) {
            above = glm::max(above, Vec2(corner) - slope * corner.z);
            below = glm::max(below, -Vec2(corner) - slope * corner.z);
        }
        const Vec2 back = (above + below) / (2.0f * slope);
        place = Vec3((above - below) / 2.0f, -std::max(back.x, back.y));
        slope *= back / std::max(back.x, back.y); // where there is room to spare, as much on both sides
    }
    return rotation * place;
}

// A template alone: on a plain ground under the sky, its front and one side in the sun.
void Exhibit(SceneObject& shown, float aspect)
{
    const SceneObject* ground = Content::Template("studio");
    if (!ground)
        throw std::runtime_error("the studio is missing");
    ground->Instantiate();
    SceneObject* exhibit = shown.Instantiate(Vec3(0), Space::Yaw(215));
    for (Body* body : exhibit->GetAllBelow<Body>())
        body->SetKinematic(true); // there is no ground to stand on
    const std::vector<Drawable*> drawables = exhibit->GetAllBelow<Drawable>();
    float lowest = 0;
    for (const Drawable* drawable : drawables)
        if (!dynamic_cast<const SkinnedRenderer*>(drawable)) // whose bounds leave room for every pose
            lowest = std::min(lowest, drawable->WorldBounds().min.y);
    exhibit->SetPosition({0, -lowest, 0});
    Camera* camera = Camera::Main();
    if (drawables.empty() || !camera)
        return;
    const Quat rotation = Space::FromEuler({20, 0, 0});
    const float high = std::tan(glm::radians(camera->fieldOfView / 2));
    camera->Object().SetPositionAndRotation(WhereAllIsSeen(drawables, rotation, {high * aspect, high}),
                                            rotation);
}

// Only the exhibit, with alpha where it covers nothing: it's drawn before black and before grey, and what
// differs shines through.
Image CutOut(const Wish& wish)
{
    if (!Camera::Main())
        throw std::invalid_argument("--cutout is for what stands in the world");
    Camera& camera = *Camera::Main();
    if (SceneObject* ground = Find::Object("Ground"))
        ground->SetActive(false);
    for (GroundPatch* shade : Find::All<GroundPatch>())
        shade->SetEnabled(false);
    for (const Hearthforge::CarPlate* plate : Find::All<Hearthforge::CarPlate>())
        plate->CarPlatetxt->SetText(""); // lists show it for cars with other plates
    camera.background = Background::Color;
    camera.backgroundColor = {0, 0, 0, 1};
    Image image = Renderer::TakePicture(wish.width, wish.height);
    camera.backgroundColor = {0.5f, 0.5f, 0.5f, 1};
    const Image before = Renderer::TakePicture(wish.width, wish.height);
    const auto light = [](const Image& picture, size_t at) {
        return Srgb::ToLinear(float(picture.pixels[at]) / 255);
    };
    const float whole = light(before, 0) - light(image, 0); // nothing reaches into the corner
    for (size_t pixel = 0; pixel < image.pixels.size(); pixel += 4) {
        float through = 0;
        for (size_t i = pixel; i < pixel + 3; ++i)
            through += (light(before, i) - light(image, i)) / whole / 3;
        const float cover = glm::clamp(1 - through, 0.0f, 1.0f);
        for (size_t i = pixel; i < pixel + 3; ++i)
            image.pixels[i] = uint8_t(std::lround(
                255 * Srgb::FromLinear(std::min(light(image, i) / std::max(cover, 0.01f), 1.0f))));
        image.pixels[pixel + 3] = uint8_t(std::lround(255 * cover));
    }
    return image;
}

// The player's camera goes where he goes. Pictures are taken with one of their own, the scene's or a new one.
void PutUpCamera()
{
    SceneObject* player = Find::Tagged("Player");
    Camera* eyes = Camera::Main();
    if (SceneObject* postcard = Find::Object("Postcard", true)) {
        if (player)
            player->SetActive(false);
        postcard->SetActive(true);
    } else if (player && eyes) {
        SceneObject* made = SceneObject::Create("Postcard");
        made->SetTag("MainCamera");
        made->SetPositionAndRotation(eyes->Object().Position(), eyes->Object().Rotation());
        made->Add<Camera>()->CopySettings(*eyes);
        eyes->SetEnabled(false);
    }
}

void PointCamera(const Wish& wish)
{
    Camera* camera = Camera::Main();
    if (camera && wish.from)
        camera->Object().SetPosition(*wish.from);
    if (camera && wish.to)
        camera->Object().SetRotation(Space::LookAlong(*wish.to - camera->Object().Position()));
}

void TakeTheWheel(const Wish& wish)
{
    const SceneObject* car = Content::Template(wish.driven);
    Hearthforge::GameCanvas* hud = Hearthforge::GameCanvas::Instance.Get();
    if (!car || !hud || !wish.from || !wish.to)
        throw std::invalid_argument("--drive needs a car, --from and --to in a scene with a player");
    hud->CurrentSelectedCar = car->Instantiate(*wish.from, Space::LookAlong(*wish.to - *wish.from));
    hud->EnterCar();
}

// Of the floor that one stands on there: the town's ground, or what lies a little above it.
float FloorAt(float x, float z)
{
    constexpr float Highest = 100, BelowRoofs = 3.7f;
    std::array<RayHit, 32> hits;
    const size_t count = Physics::RayAll({x, Highest, z}, -Space::Up, 2 * Highest, hits);
    const SceneObject* ground = Find::Object("Ground");
    float high = 0;
    for (const RayHit& hit : std::span(hits).first(count))
        if (ground && hit.collider->Object().IsBelow(*ground))
            high = hit.point.y;
    RayHit floor;
    return Physics::Ray({x, high + BelowRoofs, z}, -Space::Up, Highest, floor) ? floor.point.y : high;
}

// One start for many pictures without the HUD. A line is the name of a picture, from x z, to x z and its
// height above the eyes, the hour, and 1 for rain; or "put", a template, x z and where it looks. Eyes
// are 1.65 m high.
void TakeViews(const Wish& wish)
{
    Loop::RunFrame(1.0 / 60); // the HUD puts up the player's buildings
    if (SceneObject* hud = Find::Object("Canvas", true))
        hud->SetActive(false);
    std::ifstream lines(wish.views);
    std::string line, name, shown;
    while (std::getline(lines, line)) {
        std::istringstream words(line);
        Vec3 from(0), to(0);
        float hour = 12, yaw = 0;
        bool rains = false;
        if (!(words >> name) || name[0] == '#')
            continue;
        if (name == "put") {
            words >> shown >> from.x >> from.z >> yaw;
            from.y = FloorAt(from.x, from.z) + (shown.starts_with("car") ? 0.55f : 0.0f);
            if (const SceneObject* found = Content::Template(shown))
                found->Instantiate(from, Space::Yaw(yaw));
            continue;
        }
        words >> from.x >> from.z >> to.x >> to.z >> to.y >> hour >> rains;
        from.y = FloorAt(from.x, from.z) + 1.65f;
        to.y += from.y;
        Wish view = wish;
        view.from = from;
        view.to = to;
        if (DayNightManager* clock = DayNightManager::Instance.Get()) {
            clock->time = hour * 3600;
            clock->speed = 0;
        } else if (DaySky* sky = Find::First<DaySky>())
            sky->SetHour(hour);
        if (WeatherManager* weather = Find::First<WeatherManager>())
            weather->SetRain(rains);
        PointCamera(view);
        if (SceneObject* player = Find::Tagged("Player")) // rooms and squares are lit where he is
            player->SetPosition(from - 3.0f * glm::normalize(to - from));
        Game::ShowTown();
        NightStreetLights::Rehearse(-1); // the hour has jumped
        if (const auto mirrored = Find::First<SceneReflections>())
            mirrored->Renew();
        for (float time = 0; time <= wish.seconds.value_or(0.5f); time += 1.0f / 60)
            Loop::RunFrame(1.0 / 60);
        PointCamera(view);
        Renderer::TakePicture(64, 36); // reads pictures that only it shows
        Loop::RunFrame(0);
        PointCamera(view);
        Renderer::TakePicture(wish.width, wish.height).WritePng(wish.file + name + ".png");
        const GpuCounters& gpu = Renderer::Stats().gpu;
        std::printf("%s: %u draws, %u triangles\n", name.c_str(), gpu.drawCalls, gpu.triangles);
    }
}

void ExhibitPanel(SceneObject& panel)
{
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->Add<Rectangle>();
    canvas->Add<Canvas>();
    panel.Instantiate(canvas)->SetActive(true);
}

}

int TakePicture(const std::vector<std::string>& arguments, const std::filesystem::path& pathsFrom)
{
    if (arguments.empty()) {
        ListNames();
        return 0;
    }
    const Wish wish = ReadWish(arguments, pathsFrom);
    const OffscreenContext context;
    setenv("ALSOFT_DRIVERS", "null", 0); // nobody listens to a picture
    Renderer::Start();
    Quality::SetLevel(wish.quality);
    Canvas::SetScreenSize(Vec2(wish.width, wish.height));

    // As the game leaves it after the first start; newcomers are asked for the name, right before the camera.
    Progress::DealershipName.Set("Brassmeadow");
    QorPlayerPref::TrafficEnabled.Set(true);
    QorPlayerPref::PostProcessing.Set(true);
    Prefs::SetInt(Deeds::CarSold, 1); // or it never gets night
    if (wish.hour >= 0)
        Progress::DayTime.Set(wish.hour * 3600);
    const std::string scene = assetTypeOf<SceneContent>->Has(wish.name) ? wish.name : wish.behind;
    if (scene.empty())
        RunStartupHooks(StartupMoment::Earliest);
    else if (Game::Start({.scene = scene, .save = wish.save}) != Game::Beginning::Ready)
        return 1;
    if (!wish.isFromPlayer && wish.driven.empty())
        PutUpCamera();
    if (scene != wish.name) {
        SceneObject* shown = Content::Template(wish.name);
        if (!shown)
            throw std::invalid_argument("There is no " + wish.name + ": --shot alone lists the names");
        if (shown->Get<Rectangle>())
            ExhibitPanel(*shown);
        else
            Exhibit(*shown, float(wish.width) / float(wish.height));
    }
    if (!wish.views.empty()) {
        TakeViews(wish);
        return 0;
    }
    if (DaySky* sky = Find::First<DaySky>(); sky && wish.hour >= 0)
        sky->SetHour(wish.hour);
    if (wish.driven.empty())
        PointCamera(wish); // people look at it
    else
        TakeTheWheel(wish);
    Game::ShowTown();
    const float seconds = wish.seconds.value_or(scene == wish.name ? 2 : 0.5f); // scenes fade in
    for (float time = 0; time <= seconds; time += 1.0f / 60)
        Loop::RunFrame(1.0 / 60);
    for (int look = 0; look < 2; ++look) { // the first has shaders made, the second pictures read
        Renderer::TakePicture(64, 36);
        Loop::RunFrame(0);
    }
    if (wish.driven.empty())
        PointCamera(wish); // it may have been moved meanwhile
    (wish.isCutOut ? CutOut(wish) : Renderer::TakePicture(wish.width, wish.height)).WritePng(wish.file);
    return 0;
}
