#include "play/Newcomer.h"

#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"
#include "engine/nav/Navigation.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "packages/vehicle/CarController.h"
#include "play/Driver.h"
#include "play/Play.h"
#include "player/FirstPersonController.h"
#include "player/FootControls.h"
#include "player/HeroPlayerScript.h"
#include "player/TargetPointer.h"
#include "player/furniture/EquipmentScript.h"
#include "player/items/ItemScript.h"
#include "player/tasks/TaskItemUI.h"
#include "state/AdvancedGameManager.h"
#include "state/cars/CarInfoRandomizer.h"
#include "trading/ParkingSpot.h"
#include "world/DayNightManager.h"

#include <fmt/format.h>

#include <algorithm>

using namespace Hearthforge;

namespace {

// What the words of a task mean.
struct Meaning {
    std::string_view task;
    ItemType thing;
};
constexpr Meaning Meanings[] = {
    {"Buy a car in the village", ItemType::CarSeller},      {"Buy another car", ItemType::CarSeller},
    {"Open the door for buyers", ItemType::DealershipOpen}, {"Put it on sale", ItemType::Car},
    {"Buy some furniture from Greta", ItemType::Seller},    {"Go home and sleep", ItemType::Bed}};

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

struct Stand {
    Vec3 place;
    float nearEnough = 0.8f; // metres
};

// Where one stands to use it: before it or beside it, on this side of the wall. Somebody who waits between
// parked cars leaves no such place: one walks up to him.
Stand PlaceBefore(const ItemScript& thing)
{
    const SceneObject& object = thing.Object();
    if (thing.itemType == ItemType::Car)
        return {object.PointToWorld({-2.2f, 0, 0})};
    const Vec3 middle = thing.Get<Collider>()->WorldBounds().Center();
    for (const Vec3& side : {Vec3(0, 0, 1.6f), Vec3(1.5f, 0, 0), Vec3(-1.5f, 0, 0), Vec3(0, 0, -1.6f)}) {
        const Vec3 place = object.PointToWorld(side);
        const std::optional<Vec3> stand = Navigation::NearestPoint(place, 1);
        if (!stand || Apart(*stand, place) > 0.6f)
            continue;
        const Vec3 eyes = *stand + Vec3(0, 1.6f, 0);
        RayHit wall;
        if (!Physics::Ray(eyes, glm::normalize(middle - eyes), glm::distance(middle, eyes), wall) ||
            wall.collider->Object().IsBelow(object))
            return {*stand};
    }
    return {object.Position(), 1.8f};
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

Newcomer::Newcomer(Play& newPlay) : play(newPlay), walker(newPlay) {}

bool Newcomer::LiveUntil(int32_t day)
{
    while (DayNightManager::Instance->day < day)
        if (!Act())
            return false;
    return true;
}

bool Newcomer::Act()
{
    play.RunFor(0.5f);
    if (CarController::ActivePlayerCar)
        return Park();
    if (!FirstPersonController::Instance->IsEnabled() || FootControls::IsScreenTaken())
        return AnswerPanel();
    presses = 0;
    ReadTask();
    return FollowTask();
}

// --- how he takes it ---------------------------------------------------------------------------------------

void Newcomer::Note(const std::string& line)
{
    const DayNightManager& clock = *DayNightManager::Instance;
    diary += fmt::format("Day {} {:02}:{:02} {}\n", clock.day, int(clock.time / 3600),
                         int(clock.time / 60) % 60, line);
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
    constexpr float Step = 5, Longest = 6000; // s, more than a day
    play.SetFrame(0.33f);
    play.LookAt(Here() + Space::Yaw(waitsFor * 15) * Space::Forward * 20.0f);
    play.RunFor(Step);
    play.SetFrame(Play::Frame);
    waitsFor += Step;
    return waitsFor < Longest || GiveUp(reason);
}

// --- tasks -------------------------------------------------------------------------------------------------

void Newcomer::ReadTask()
{
    const auto rows = Find::All<TaskItemUI>();
    const std::string shown = rows.empty() ? "" : rows.front()->Description->Text();
    if (shown == task)
        return;
    task = shown;
    if (!rows.empty())
        icon = rows.front()->Image->GetSprite()->name;
    waitsFor = 0;
    if (task == "Go home and sleep")
        tooExpensive.clear();
    Note(task);
}

bool Newcomer::FollowTask()
{
    const SceneObject* goal = TargetPointer::Instance->PointedTarget.Get();
    if (!goal)
        return icon == "sofa" ? PutUpFurniture() : Wait("nothing says where to go");

    if (Apart(Here(), goal->Position()) > 40 && !walker.GoTo(goal->Position(), 10))
        return FootControls::IsScreenTaken() || TryAgain("gets stuck on the way");

    const bool isLedToCar = Says("Your car ·");
    wish = isLedToCar ? "Drive" : "";
    if (isLedToCar)
        return Use(ItemType::Car);
    if (Find::Object("Door mark"))
        return Use(ItemType::DealershipOpen);
    if (const auto* meant = std::ranges::find(Meanings, task, &Meaning::task); meant != std::end(Meanings))
        return Use(meant->thing);
    return icon == "hammer" ? PutUpFurniture() : Sell();
}

// The nearest one that he sees.
bool Newcomer::Use(ItemType kind)
{
    constexpr float Sight = 150;
    Ref<const ItemScript> nearest;
    const auto away = [](const ItemScript& thing) { return Apart(thing.Object().Position(), Here()); };
    for (const ItemScript* thing : Find::All<ItemScript>()) {
        const CarInfoRandomizer* car = thing->Get<CarInfoRandomizer>();
        if (thing->itemType == kind && (!car || IsHis(*car)) && !std::ranges::count(tooExpensive, thing) &&
            away(*thing) < (nearest ? away(*nearest) : Sight))
            nearest = thing;
    }
    if (!nearest)
        return Wait("doesn't see what is meant");
    const std::string name = nearest->Name();
    const Stand stand = PlaceBefore(*nearest);
    if (!walker.GoTo(stand.place, stand.nearEnough))
        return FootControls::IsScreenTaken() || TryAgain("can't get to " + name);
    if (!nearest || !walker.Use(nearest->Object())) // people go away, too
        return TryAgain("can't use " + name);
    failures = 0;
    talkedTo = nearest.Get();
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

// On the first place that is free behind the gate.
bool Newcomer::Park()
{
    constexpr Vec3 Street(-111, 10.2f, 157), Gate(-107, 10.2f, 166);
    const ParkingSpot* free = nullptr;
    for (const ParkingSpot* spot : Find::All<ParkingSpot>())
        if (spot->IsUnlocked() && !spot->IsOccupied() &&
            (!free || Apart(spot->Object().Position(), Gate) < Apart(free->Object().Position(), Gate)))
            free = spot;
    if (!free)
        return GiveUp("sees no place for his car");
    Driver driver(play, *CarController::ActivePlayerCar);
    const Vec3 place = free->Object().Position();
    if (!driver.GoTo({Street, Gate, {place.x, Gate.y, 170}, place})) {
        play.HoldStick({failures % 2 ? 0.7f : -0.7f, -1}); // back, and round whatever stands there
        play.RunFor(2.5f);
        play.HoldStick({0, 0});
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
    const auto isGoods = [](const Button* each) { return bool(each->Get<EquipmentScript>()); };
    const auto isMeant = [this](const Button* each) {
        const std::string text = TextOf(*each);
        return !text.empty() && (text == wish || task.starts_with(text));
    };
    auto choice = std::ranges::find_if(buttons, [](const Button* each) { return Play::IsOffered(*each); });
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
        choice = std::ranges::find_if(buttons, [this](const Button* each) { return Bears(*each, icon); });
    if (choice != buttons.end())
        play.Click((*choice)->Object());
    else if (presses % 8 == 7) // he has read it
        play.PressKey(Key::Escape);
    return true;
}
