#include "play/Newcomer.h"

#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "meta/TutorialMarkV2.h"
#include "meta/TutorialV2.h"
#include "packages/vehicle/CarController.h"
#include "play/Driver.h"
#include "play/Play.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "player/TargetPointer.h"
#include "player/furniture/EquipmentScript.h"
#include "player/items/ItemScript.h"
#include "player/tasks/TaskItemUI.h"
#include "services/ServiceBay.h"
#include "state/AdvancedGameManager.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/WorldMapRoute.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/notifications/NotificationPill.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>

#include <algorithm>

using namespace Hearthforge;

namespace {

// --- the tutorial's green signs ---

const Picture* FingersRing() // widens from the point that the finger has tapped
{
    const SceneObject* finger = Find::Object("TutorialFingerV2");
    const Picture* ring = finger ? finger->FindChild("Ring")->Get<Picture>().Get() : nullptr;
    return ring && ring->IsActiveAndEnabled() ? ring : nullptr;
}

bool Glows(const Button* button)
{
    const SceneObject& object = button->Object();
    const SceneObject* halo =
        object.Parent() ? object.Parent()->FindChild(object.Name() + "_TutorialGlow").Get() : nullptr;
    return halo && halo->IsActive();
}

const ItemScript* Outlined()
{
    const SceneObject* thing = TutorialMarkV2::Current();
    return thing ? thing->GetBelow<ItemScript>().Get() : nullptr;
}

// What the words of a task mean.
struct Meaning {
    std::string_view task;
    ItemType thing;
};
constexpr Meaning Meanings[] = {{"Buy your first car", ItemType::CarSeller},
                                {"Buy another car", ItemType::CarSeller},
                                {"Open the door for buyers", ItemType::DealershipOpen},
                                {"Put it on sale", ItemType::Car},
                                {"Buy some furniture from Greta", ItemType::Seller},
                                {"Go home and sleep", ItemType::Bed}};

float Apart(const Vec3& a, const Vec3& b)
{
    return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z));
}

Vec3 Here()
{
    return HeroPlayerScript::Instance->Object().Position();
}

// He knows the car whose key he has.
bool IsHis(const CarInfoRandomizer& car)
{
    return car.isPurchased;
}

std::string TextOf(const Button& button)
{
    std::string text;
    for (const Label* label : button.Object().GetAllBelow<Label>())
        text += (text.empty() ? "" : " ") + label->Text();
    return text;
}

bool Bears(const Button& button, const std::string& icon)
{
    return std::ranges::any_of(button.Object().GetAllBelow<Picture>(), [&icon](const Picture* each) {
        return each->GetSprite() && each->GetSprite()->name == icon;
    });
}

bool Says(std::string_view words)
{
    return std::ranges::any_of(Find::All<Label>(),
                               [words](const Label* label) { return label->Text().starts_with(words); });
}

}

Newcomer::Newcomer(Play& newPlay) : play(newPlay), walker(newPlay)
{
    play.SetFrame(ActingFrame);
}

bool Newcomer::LiveUntil(int32_t day)
{
    return LiveUntil([day] { return DayNightManager::Instance->day >= day; });
}

bool Newcomer::LiveUntil(const std::function<bool()>& isTrue)
{
    while (!isTrue())
        if (!Act())
            return false;
    return true;
}

bool Newcomer::Act()
{
    constexpr int32_t Longest = 400;
    play.RunFor(0.5f);
    if (++attempts > Longest)
        return GiveUp("goes round in circles");
    if (CarController::ActivePlayerCar)
        return Drive();
    if (!FirstPersonController::Instance->IsEnabled() || Play::IsScreenTaken())
        return AnswerPanel();
    if (FirstPersonController::Instance->movementLocked)
        return true; // somebody brings him a key
    presses = 0;
    ReadTask();
    return TutorialV2::Active() ? FollowSigns() : FollowTask();
}

// --- how he takes it ---------------------------------------------------------------------------------------

void Newcomer::Note(const std::string& line)
{
    const DayNightManager& clock = *DayNightManager::Instance;
    diary += fmt::format("Day {} {:02}:{:02} {}\n", clock.day, int(clock.time / 3600),
                         int(clock.time / 60) % 60, line);
    if (!pictures.empty())
        play.TakePicture(fmt::format("{}_{:03}.png", pictures, std::ranges::count(diary, '\n')));
}

bool Newcomer::GiveUp(const std::string& reason)
{
    Note("He gives up: " + reason);
    return false;
}

bool Newcomer::TryAgain(const std::string& reason)
{
    constexpr int32_t Patience = 12;
    Note(reason);
    play.RunFor(3);
    return ++failures < Patience || GiveUp(reason);
}

// What can't be done today may be possible tomorrow. Meanwhile he looks round.
bool Newcomer::Wait(const std::string& reason)
{
    constexpr float Step = 5, Long = 10, Longest = 6000; // s, more than a day
    if (waitsFor == Long)
        Note("hesitates: " + reason);
    play.SetFrame(WaitingFrame);
    play.LookAt(Here() + Space::Yaw(waitsFor * 15) * Space::Forward * 20.0f);
    play.RunFor(Step);
    play.SetFrame(ActingFrame);
    waitsFor += Step;
    return waitsFor < Longest || GiveUp(reason);
}

// --- tasks -------------------------------------------------------------------------------------------------

void Newcomer::ReadTask()
{
    if (std::exchange(step, TutorialV2::Step()) != TutorialV2::Step()) { // its line may change in between
        attempts = 0;
        hasClosed = false;
        if (onNewStep)
            onNewStep();
    }
    const auto rows = Find::All<TaskItemUI>();
    const NotificationPill* band = Find::First<NotificationPill>();
    const std::string shown = !rows.empty()          ? rows.front()->Description->Text()
                              : TutorialV2::Active() ? band->title->Text()
                                                     : "";
    if (shown == task)
        return;
    task = shown;
    if (!rows.empty())
        icon = rows.front()->Image->GetSprite()->name;
    waitsFor = 0;
    if (!TutorialV2::Active())
        attempts = 0;
    if (task == "Go home and sleep")
        tooExpensive.clear();
    Note(task);
}

bool Newcomer::FollowSigns()
{
    wish = "";
    if (Says("Step back"))
        for (const ServiceBay* bay : ServiceBay::All())
            if (Apart(bay->Object().Position(), Here()) < 6)
                return walker.GoTo(bay->Object().PointToWorld({0, 0, -9})) || TryAgain("can't step back");
    if (const ItemScript* thing = Outlined())
        return UseThing(thing);
    const WorldMapRoute& route = *WorldMapRoute::instance;
    if (route.HasRoute())
        return walker.GoTo(route.Destination(), 5) || Play::IsScreenTaken() ||
               TryAgain("gets stuck on the way");
    if (const Picture* ring = FingersRing()) {
        if (AdvancedGameManager::IsTouchPlay())
            play.Click(ring->Object());
        else
            play.PressKey(Key::M); // the map's, as the keys in the corner say
        return true;
    }
    return Wait("no sign says where to go");
}

bool Newcomer::FollowTask()
{
    const auto rows = Find::All<TaskItemUI>();
    if (rows.empty() || rows.front()->ID > 0)
        return Trade();
    const SceneObject* goal = TargetPointer::Instance->PointedTarget.Get();
    if (!goal)
        return icon == "sofa" ? PutUpFurniture() : Wait("nothing says where to go");

    if (Apart(Here(), goal->Position()) > 40 && !walker.GoTo(goal->Position(), 10))
        return Play::IsScreenTaken() || TryAgain("gets stuck on the way");

    const bool isLedToCar = Says("Your car ·");
    wish = isLedToCar ? "Drive" : "";
    if (isLedToCar)
        return Use(ItemType::Car);
    if (Find::Object("Door mark"))
        return Use(ItemType::DealershipOpen);
    if (Says("Office laptop ·"))
        return Use(ItemType::Computer);
    if (const auto* meant = std::ranges::find(Meanings, task, &Meaning::task); meant != std::end(Meanings))
        return Use(meant->thing, goal);
    return icon == "hammer" ? PutUpFurniture() : Sell();
}

// The nearest one that he sees, or the one beside that to which he is led.
bool Newcomer::Use(ItemType kind, const SceneObject* goal)
{
    constexpr float Sight = 150;
    Ref<const ItemScript> nearest;
    const Vec3 from = goal ? goal->Position() : Here();
    const auto away = [&from](const ItemScript& thing) { return Apart(thing.Object().Position(), from); };
    for (const ItemScript* thing : Find::All<ItemScript>()) {
        const CarInfoRandomizer* car = thing->Get<CarInfoRandomizer>();
        if (thing->itemType == kind && (!car || IsHis(*car)) && !std::ranges::count(tooExpensive, thing) &&
            away(*thing) < (nearest ? away(*nearest) : Sight))
            nearest = thing;
    }
    return nearest ? UseThing(nearest) : Wait("doesn't see what is meant");
}

bool Newcomer::UseThing(Ref<const ItemScript> thing)
{
    const std::string name = thing->Name();
    if (!walker.GoTo(*thing))
        return Play::IsScreenTaken() ||
               TryAgain(fmt::format("can't get to {} from {:.0f}, {:.0f}", name, Here().x, Here().z));
    if (!thing || !walker.Use(thing->Object())) // people go away, too
        return TryAgain("can't use " + name);
    failures = 0;
    talkedTo = thing.Get();
    Note("uses " + name);
    return true;
}

// Whoever wants to buy comes first; without anybody he looks after the car.
bool Newcomer::Sell()
{
    if (std::ranges::count(Find::All<ItemScript>(), ItemType::CarBuyer, &ItemScript::itemType))
        return Use(ItemType::CarBuyer);
    if (std::ranges::any_of(Find::All<CarInfoRandomizer>(),
                            [](const CarInfoRandomizer* car) { return IsHis(*car) && !car->isOnSale; }))
        return Use(ItemType::Car);
    return Wait("nobody comes to buy");
}

// Whatever errand there is: he knows by now what he lives by, and the map shows him his car.
bool Newcomer::Trade()
{
    const auto cars = Find::All<CarInfoRandomizer>();
    const auto his = std::ranges::find_if(cars, [](const CarInfoRandomizer* car) { return IsHis(*car); });
    const bool hasCar = his != cars.end(),
               isElsewhere = hasCar && !ShowroomParkingSpots::IsAtYard((*his)->Object());
    const SceneObject& place =
        isElsewhere ? (*his)->Object() : *Find::Object(hasCar ? "Spot 0" : "NeighbourHoodMinimap");
    if (Apart(Here(), place.Position()) > 40 && !walker.GoTo(place.Position(), 10))
        return Play::IsScreenTaken() || TryAgain("gets stuck on the way");
    wish = isElsewhere ? "Drive" : "";
    if (isElsewhere)
        return Use(ItemType::Car);
    if (Find::Object("Door mark"))
        return Use(ItemType::DealershipOpen);
    return hasCar ? Sell() : Use(ItemType::CarSeller);
}

// The row of keys names the one for tools, and the hammer is among them.
bool Newcomer::PutUpFurniture()
{
    icon = "hammer";
    if (AdvancedGameManager::Instance->CurrentMode != AdvancedGameManager::Mode::InInventoryLocating) {
        play.PressKey(Key::Tab);
        return true;
    }
    const Vec3 ahead = Space::Yaw(float(failures) * 50) * HeroPlayerScript::Instance->Object().Forward();
    play.LookAt(Here() + ahead * 2.5f - Vec3(0, 0.9f, 0));
    play.PressKey(Key::MouseLeft);
    return TryAgain("puts it up");
}

// Where the orange line leads: into the yard, or into a bay, whose sign hangs over its entrance.
bool Newcomer::Drive()
{
    Driver driver(play, *CarController::ActivePlayerCar);
    driver.LeaveBay();
    const WorldMapRoute* route = TutorialV2::Active() ? WorldMapRoute::instance.Get() : nullptr;
    const std::vector<ServiceBay*> bays = ServiceBay::All();
    const auto bay = std::ranges::find_if(bays, [route](const ServiceBay* each) {
        return route && route->HasRoute() && Apart(each->Object().Position(), route->Destination()) < 1;
    });
    Note(bay == bays.end() ? "drives home" : "drives to " + (*bay)->Object().Name());
    if (!(bay == bays.end() ? driver.GoHome() : driver.GoTo(**bay))) {
        driver.BackOut(failures);
        return TryAgain(driver.trouble);
    }
    failures = 0;
    play.Press("ExitCar");
    play.RunFor(1);
    return true;
}

// --- panels ------------------------------------------------------------------------------------------------

bool Newcomer::AnswerPanel()
{
    constexpr int32_t Patience = 40;
    if (isHasty && !std::exchange(hasClosed, true)) {
        play.PressKey(Key::Escape);
        return true;
    }
    const std::vector<Button*> buttons = Play::ButtonsInSight();
    if (++presses > Patience) {
        for (const Button* button : buttons)
            Note("sees " + TextOf(*button));
        return GiveUp("nothing that he presses helps");
    }
    if (Says("Not enough cash")) {
        tooExpensive.push_back(talkedTo);
        play.PressKey(Key::Escape);
        return true;
    }
    const auto isGoods = [](const Button* each) {
        return bool(each->Object().Parent()->Get<EquipmentScript>());
    };
    const auto isMeant = [this](const Button* each) {
        const std::string text = TextOf(*each);
        return !text.empty() && (text == wish || task.starts_with(text));
    };
    auto choice = std::ranges::find_if(buttons, Glows);
    if (choice == buttons.end())
        choice = std::ranges::find_if(buttons, [](const Button* each) { return Play::IsOffered(*each); });
    if (choice == buttons.end())
        if (const Picture* ring = FingersRing()) {
            Note("taps where the finger does");
            play.Click(ring->Object());
            return true;
        }
    if (choice == buttons.end())
        choice = std::ranges::find_if(buttons, isMeant);
    if (choice == buttons.end()) {
        choice = std::ranges::find_if(buttons, isGoods);
        if (std::exchange(hasBought, choice != buttons.end() && !hasBought)) {
            play.PressKey(Key::Escape);
            return true;
        }
    }
    if (choice == buttons.end())
        choice = std::ranges::find_if(
            buttons, [this](const Button* each) { return each != lastPressed && Bears(*each, icon); });
    if (choice != buttons.end()) {
        lastPressed = *choice;
        Note("presses " + TextOf(**choice));
        play.Click((*choice)->Object());
    } else if (presses % 8 == 7) // he has read it
        play.PressKey(Key::Escape);
    return true;
}
