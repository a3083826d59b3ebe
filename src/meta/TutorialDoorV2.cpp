#include "meta/TutorialDoorV2.h"

#include "base/Rounding.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Layers.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Collider.h"
#include "engine/prefs/Stored.h"
#include "engine/render/Camera.h"
#include "engine/text/Texts.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/LookPad.h"
#include "meta/DoorTapV2.h"
#include "meta/TutorialV2.h"
#include "player/CameraScript.h"
#include "player/HeroPlayerScript.h"
#include "player/furniture/ItemToMaintainScript.h"
#include "player/items/ItemScript.h"
#include "startup/Analytics/Telemetry.h"
#include "state/EconomyService.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/notifications/NotificationBand.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSounds.h"
#include "world/DealershipOpenSign.h"

#include <algorithm>
#include <cmath>

using Hearthforge::CameraScript;
using Hearthforge::HeroPlayerScript;
using Hearthforge::ItemScript;

namespace TutorialDoorV2 {

static constexpr Stored<int32_t> ClearedKey{"v2_tut_yard_cleared"}; // pieces
static constexpr Stored<int32_t> OpenedKey{"v2_tut_door_opened"};
static constexpr float AssistRange = 5, AssistCone = 15, AssistDown = 50; // m, and degrees

static bool hasAimed = false;
static int32_t taps = 0; // since the game was started

bool Active()
{
    return EconomyService::IsV2() && TutorialV2::Step() < TutorialStep::NameOffice;
}

bool Opened()
{
    return OpenedKey.Exists();
}

bool StillToOpen()
{
    const ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    return Active() && !Opened() && showroom && !showroom->DealershipOpen;
}

// --- finding it --------------------------------------------------------------------------------------------

bool IsDoor(const ItemScript* item)
{
    return item && item->itemType == Hearthforge::ItemType::DealershipOpen &&
           !item->Object().GetAbove<DealershipOpenSign>(true);
}

// Asked for in each frame in which he looks at nothing.
const std::vector<Ref<ItemScript>>& Doors()
{
    constexpr double Pause = 2; // s
    static std::vector<Ref<ItemScript>> doors;
    static double foundAt = -10;
    const double now = Clock::UnscaledTime();
    const bool isOld = now < foundAt || now - foundAt > Pause; // a test's clock begins anew
    if (!isOld && std::ranges::all_of(doors, [](const auto& door) { return bool(door); }))
        return doors;
    foundAt = now;
    doors.clear();
    for (ItemScript* item : Find::All<ItemScript>())
        if (IsDoor(item))
            doors.emplace_back(item);
    return doors;
}

static Vec3 Center(const ItemScript& door)
{
    const Collider* shape = door.Object().GetBelow<Collider>(true);
    return shape && shape->IsEnabled() ? shape->WorldBounds().Center() : door.Object().Position();
}

static float Angle(const Vec3& a, const Vec3& b)
{
    const float lengths = glm::length(a) * glm::length(b);
    return lengths < 1e-15f ? 0 : glm::degrees(std::acos(std::clamp(glm::dot(a, b) / lengths, -1.0f, 1.0f)));
}

ItemScript* Assist(const SceneObject& camera)
{
    if (!StillToOpen())
        return nullptr;
    const Vec3 ahead = camera.Forward();
    ItemScript* best = nullptr;
    float limit = AssistCone;
    for (const Ref<ItemScript>& door : Doors()) {
        if (!door || !door->IsActiveAndEnabled())
            continue;
        const Vec3 way = Center(*door) - camera.Position();
        if (glm::length(way) > AssistRange || Angle(ahead, way) > AssistDown)
            continue;
        const float aside = Angle({ahead.x, 0, ahead.z}, {way.x, 0, way.z});
        if (aside <= limit) {
            best = door.Get();
            limit = aside;
        }
    }
    return best;
}

void Aimed()
{
    hasAimed = true;
}

std::string Phase()
{
    return hasAimed && !Opened() ? "2aimed" : "";
}

void DoorOpened()
{
    if (!Active() || Opened())
        return;
    OpenedKey.Set(1);
    Prefs::Save();
    GameAudio::Play(GameAudio::Sounds().objectiveCompleted);
    TutorialV2::CheckSoon();
}

// --- helping him there -------------------------------------------------------------------------------------

void ClearYard()
{
    if (!Active() || ClearedKey.Exists())
        return;
    int32_t cleared = 0;
    for (const ItemToMaintainScript* piece : Find::All<ItemToMaintainScript>()) {
        if (!piece->isTutorialCount || piece->PlayerPrefKey.empty())
            continue;
        cleared += !Prefs::Has(piece->PlayerPrefKey);
        Prefs::SetInt(piece->PlayerPrefKey, 1);
        piece->Object().SetActive(false);
    }
    if (cleared == 0)
        return;
    ClearedKey.Set(cleared);
    Prefs::Save();
}

// The look pad lies under all of the screen.
void ListenForTaps()
{
    if (!StillToOpen())
        return;
    for (const LookPad* pad : Find::All<LookPad>())
        pad->Object().GetOrAdd<DoorTapV2>();
    for (const Joystick* stick : Find::All<Joystick>())
        stick->Object().GetOrAdd<DoorTapV2>();
}

static const ItemScript* DoorNear(const Vec2& screen, const Camera& camera)
{
    constexpr float PickRadius = 0.15f; // of the screen's height
    const Vec2& size = Canvas::ScreenSize();
    const ItemScript* picked = nullptr;
    float limit = PickRadius * size.y;
    for (const Ref<ItemScript>& door : Doors()) {
        const Vec3 seen = door ? camera.WorldToViewport(Center(*door)) : Vec3(0);
        const float away = glm::distance(Vec2(seen) * size, screen);
        if (seen.z > 0 && away < limit) {
            picked = door.Get();
            limit = away;
        }
    }
    return picked;
}

void Tapped(const Vec2& screen)
{
    constexpr int32_t LogLimit = 20;
    const Camera* camera = Camera::Main();
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (!StillToOpen() || !camera || !hero)
        return;
    const ItemScript* door = DoorNear(screen, *camera);
    const float away = door ? glm::distance(hero->Object().Position(), door->Object().Position()) : 0;
    const std::string detail = !door ? "none" : away <= AssistRange ? "near" : "far";
    Telemetry::TutorialStep("tut_2tap_" + detail, int32_t(TutorialV2::Step()), TutorialV2::SecondsInStep());
    if (++taps <= LogLimit)
        Telemetry::EconV2Action("tut_door_tap",
                                {.value = int32_t(RoundHalfToEven(away)), .detail = detail, .n = taps});
    if (!door)
        return;
    if (CameraScript* eyes = CameraScript::Instance.Get(); eyes && eyes->IsEnabled())
        eyes->TurnToShow(Center(*door), 0.5f, 0.35f);
    if (away > AssistRange)
        NotificationBand::Show(
            Texts::Get("V2_TutTrashCloser", "Walk closer to it, then press the glowing button."),
            NotificationBand::Kind::Hint);
}

}
