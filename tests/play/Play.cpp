#include "play/Play.h"

#include "app/Game.h"
#include "engine/content/BackgroundLoad.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Kind.h"
#include "engine/core/Loop.h"
#include "engine/core/Random.h"
#include "engine/core/SceneObject.h"
#include "engine/device/OffscreenContext.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Taps.h"
#include "hud/GameCanvas.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "player/FootControls.h"
#include "state/AdvancedGameManager.h"
#include "state/cars/CarCustomization.h"

#include <gtest/gtest.h>

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <stdexcept>
#include <utility>

namespace {

// 2026-06-15 10:00.
constexpr int64_t StartOfPlay = 639'170'712'000'000'000;

// The offers of that day, which would lie over the game.
constexpr std::pair<const char*, int32_t> OffersSeen[] = {
    {"v2_grand_opening_bought", 1}, {"v2_deal_seen_day", 20618}, {"v2_vdeal_seen", 20618}};

// The same in every run, unless one tries another with GTEST_RANDOM_SEED.
uint64_t Luck()
{
    return uint64_t(GTEST_FLAG_GET(random_seed)) + 1;
}

void Write(PrefStore& store, const std::string& key, const PrefValue& value)
{
    if (const auto* number = std::get_if<int32_t>(&value))
        store.SetInt(key, *number);
    else if (const auto* part = std::get_if<float>(&value))
        store.SetFloat(key, *part);
    else if (const auto* text = std::get_if<std::string>(&value))
        store.SetText(key, *text);
    else
        store.Delete(key);
}

}

Play::Play(const std::string& scene, const Save& save, bool byTouch, const std::filesystem::path& keptIn)
    : folder(keptIn), isKept(!keptIn.empty())
{
    static const OffscreenContext context;
    setenv("ALSOFT_DRIVERS", "null", 0); // sounds are mixed, but nobody has to hear them
    Renderer::Start();
    Renderer::SetMaxSamples(1);
    Clock::DriveByHand(StartOfPlay);
    Random::Shared() = Random(Luck());

    if (!isKept) {
        std::string name = std::filesystem::temp_directory_path() / "play-XXXXXX";
        folder = mkdtemp(name.data());
    }
    {
        PrefStore store;
        store.Open(folder / "save.db");
        if (!store.Has("DealershipName"))
            store.SetText("DealershipName", "Sunny Motors"); // or the game would ask for it
        store.SetInt("FirstStart", 0);                       // or it would ask for the terms of use
        if (!store.Has("EconomySaveId"))
            store.SetText("EconomySaveId", std::to_string(Luck())); // the second economy draws from it
        for (const char* place : {"JunkyardUnlocked", "DriftingUnlocked", "DragRacingUnlocked"})
            store.SetInt(place, 1);        // or it would tell of each at its level
        store.SetInt("Kelt_FirstTime", 1); // or the first race would wait until he has read how it's driven
        for (const auto& [key, day] : OffersSeen)
            store.SetInt(key, day);
        if (!store.Has("v2_tut_step"))
            store.SetInt("v2_tut_step", 16); // or it would lead him by the hand
        for (const auto& [key, value] : save)
            Write(store, key, value);
        store.CommitNow();
    }
    if (Game::Start(
            {.scene = scene, .save = folder / "save.db", .isTouchPlay = byTouch, .hasTestStore = true}) !=
        Game::Beginning::Ready)
        throw std::runtime_error("the game doesn't start in " + scene);
}

Play::~Play()
{
    Game::End();
    std::error_code ignored;
    if (!isKept)
        std::filesystem::remove_all(folder, ignored);
}

void Play::StepFrame()
{
    BackgroundLoad::FinishReading(); // the same things happen in the same frames, however busy the machine is
    MoveFinger();
    if (stick != Vec2(0)) {
        Input::AddToAxis("Horizontal", stick.x);
        Input::AddToAxis("Vertical", stick.y);
    }
    Clock::MoveByHand(frame);
    Loop::RunFrame(frame);
}

static Vec2 MiddleOf(const Rectangle& area) // in pixels
{
    const auto corners = area.WorldCorners();
    return Canvas::Of(area.Object())->Root().ToScreen((corners[0] + corners[2]) * 0.5f);
}

// By touch, it lies on the stick of whoever walks.
void Play::MoveFinger()
{
    const Hearthforge::FirstPersonController* player = Hearthforge::FirstPersonController::Instance.Get();
    const Joystick* pad = player ? player->joystick.Get() : nullptr;
    const bool isWanted = stick != Vec2(0) && Hearthforge::AdvancedGameManager::IsTouchPlay() && pad &&
                          pad->IsActiveAndEnabled();
    if (isWanted) {
        if (!isFingerDown)
            finger = MiddleOf(*pad->ring);
        const Canvas& canvas = Canvas::Of(pad->Object())->Root();
        const Vec2 across = (canvas.ToScreen(pad->ring->WorldCorners()[2]) - MiddleOf(*pad->ring));
        Input::FeedMouse(isFingerDown ? finger + across * stick : finger, Vec2(0));
    }
    if (std::exchange(isFingerDown, isWanted) != isWanted)
        Input::FeedKey(Key::MouseLeft, isWanted);
}

void Play::RunFor(float seconds)
{
    for (float time = 0; time < seconds; time += frame)
        StepFrame();
}

bool Play::WaitUntil(const std::function<bool()>& isTrue, float limitSeconds)
{
    for (float time = 0; time < limitSeconds; time += frame) {
        if (isTrue())
            return true;
        StepFrame();
    }
    return isTrue();
}

static Button* Offered(std::string_view operation)
{
    for (Button* button : Find::All<Button>()) {
        const bool calls =
            std::ranges::any_of(button->onClick.authored, [operation](const AuthoredListener& each) {
                return each.isOn && each.operation == operation;
            });
        if (calls && button->Object().Get<Rectangle>() && Canvas::Of(button->Object()) &&
            button->IsActiveAndEnabled() && button->IsInteractable())
            return button;
    }
    return nullptr;
}

bool Play::Press(std::string_view operation)
{
    if (!Offered(operation))
        return false;
    WaitUntil([] { return !Taps::IsResting(); }, 0.5f); // he notices first what has come
    Button* button = Offered(operation);
    if (button)
        Click(button->Object());
    return button;
}

static bool CanBeClicked(const Button& button)
{
    const Rectangle* area = button.Object().Get<Rectangle>();
    Canvas* canvas = Canvas::Of(button.Object());
    if (!button.IsActiveAndEnabled() || !button.IsInteractable() || !area || !canvas ||
        canvas->Root().place != CanvasPlace::Screen)
        return false;
    const SceneObject* top = Pointers::TopAt(MiddleOf(*area));
    return top && top->IsBelow(button.Object());
}

std::vector<Button*> Play::ButtonsInSight()
{
    std::vector<Button*> buttons = Find::All<Button>();
    std::erase_if(buttons, [](const Button* each) { return !CanBeClicked(*each); });
    return buttons;
}

bool Play::IsOffered(const Button& button)
{
    const Color& face = button.colors.normal;
    return face.r > 0.95f && face.g > 0.7f && face.g < 0.9f && face.b < 0.3f;
}

void Play::Call(Component& component, std::string_view operation)
{
    component.GetKind().FindOperation(operation, {})->Call(component, {});
}

void Play::Click(const Vec2& pixels)
{
    Input::FeedMouse(pixels, Vec2(0));
    StepFrame();
    Input::FeedKey(Key::MouseLeft, true);
    StepFrame();
    Input::FeedKey(Key::MouseLeft, false);
    StepFrame();
}

void Play::Click(const SceneObject& element)
{
    const Ref<const SceneObject> control = &element;
    Click(MiddleOf(*element.Get<Rectangle>()));
    if (!control || !Taps::KeepsWaiting(element))
        return;
    WaitUntil([&] { return !control || !Taps::KeepsWaiting(element); }, 2); // he presses again
    if (control && element.IsActive())
        Click(MiddleOf(*element.Get<Rectangle>()));
}

void Play::PressKey(Key key)
{
    Input::FeedKey(key, true);
    StepFrame();
    Input::FeedKey(key, false);
    StepFrame();
}

void Play::PressUse()
{
    if (Hearthforge::AdvancedGameManager::IsTouchPlay())
        Click(*Hearthforge::GameCanvas::Instance->Button_Interact);
    else
        PressKey(Hearthforge::AdvancedGameManager::Instance->InteractingKey);
}

// By touch it covers the stick.
bool Play::IsScreenTaken()
{
    if (!Hearthforge::AdvancedGameManager::IsTouchPlay())
        return Hearthforge::FootControls::IsScreenTaken();
    const Joystick& pad = *Hearthforge::FirstPersonController::Instance->joystick;
    const SceneObject* top = Pointers::TopAt(MiddleOf(*pad.ring));
    return !top || !top->IsBelow(pad.Object());
}

void Play::LookAt(const Vec3& point)
{
    const Vec3 way = point - Find::Tagged("MainCamera")->Position();
    Hearthforge::CameraScript::Instance->SetYawPitch(
        Space::YawTowards(way), -glm::degrees(std::atan2(way.y, std::hypot(way.x, way.z))));
    RunFor(0.2f); // for his eyes to follow
}

void Play::GetInto(const std::string& ownedCar)
{
    Hearthforge::GameCanvas& hud = *Hearthforge::GameCanvas::Instance;
    for (Hearthforge::CarCustomization* car : Find::All<Hearthforge::CarCustomization>())
        if (car->CarPrefId == ownedCar)
            hud.CurrentSelectedCar = &car->Object();
    hud.EnterCar();
}

void Play::HoldStick(const Vec2& direction)
{
    stick = direction;
}

void Play::Type(std::string_view text)
{
    Input::FeedText(text);
    StepFrame();
}

void Play::TakePicture(const std::filesystem::path& file) const
{
    Renderer::TakePicture(1280, 720).WritePng(file);
}

bool Play::InOwnProcess(const std::function<void()>& part)
{
    std::fflush(nullptr);
    const pid_t process = fork();
    if (process == 0) {
        part();
        std::fflush(nullptr);
        _exit(testing::Test::HasFailure());
    }
    int result = 1;
    return waitpid(process, &result, 0) == process && result == 0;
}
