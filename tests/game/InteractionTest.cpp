// What the player can use, and what comes of it, as his own hands do it.
#include "engine/anim/ClipPlayer.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/CharacterMover.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Camera.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "play/Experienced.h"
#include "player/CameraScript.h"
#include "player/FPSArms.h"
#include "player/FPSHandRotator.h"
#include "player/HeroPlayerScript.h"
#include "player/furniture/ItemToMaintainScript.h"
#include "player/items/BoxScript.h"
#include "player/items/CabinetScript.h"
#include "player/items/DoorScript.h"
#include "player/items/ItemScript.h"
#include "player/items/KeyScript.h"
#include "player/yard/BinScript.h"
#include "player/yard/TrashBag.h"
#include "player/yard/TrashBin.h"
#include "state/AdvancedGameManager.h"
#include "trading/ShowroomParkingSpots.h"

#include <gtest/gtest.h>

#include <array>

using namespace Hearthforge;

namespace {

HeroPlayerScript& Hero()
{
    return *HeroPlayerScript::Instance;
}

// Stands so far before the player's eyes.
SceneObject& Put(const char* name, const char* tag, float away)
{
    SceneObject* object = SceneObject::Create(name);
    object->SetTag(tag);
    object->SetPosition(Camera::Main()->Object().PointToWorld({0, 0, away}));
    auto* collider = object->Add<BoxCollider>();
    collider->isTrigger = true;
    collider->size = Vec3(0.3f);
    collider->Refresh();
    return *object;
}

ItemScript& PutItem(ItemType type, const char* name, const char* tag = "Item", float away = 1)
{
    auto* item = Put(name, tag, away).Add<ItemScript>();
    item->itemType = type;
    item->itemName = name;
    return *item;
}

void Press(Play& play, Key key = Key::E)
{
    Input::FeedKey(key, true);
    play.RunFor(0.1f);
    Input::FeedKey(key, false);
    play.RunFor(0.1f);
}

void Start(Play& play)
{
    play.RunFor(0.3f);
    CameraScript::Instance->SetYawPitch(38, 0);
    play.RunFor(1);
}

}

TEST(Interaction, AimsAtPeopleBeforeThingsAndAtCarsLast)
{
    Play play("TestGround");
    Start(play);
    ItemScript& car = PutItem(ItemType::None, "Car", "MainCar", 0.8f);
    play.RunFor(0.1f);
    EXPECT_EQ(Hero().InteractableObject, &car);
    ItemScript& thing = PutItem(ItemType::None, "Thing", "Item", 1.2f);
    play.RunFor(0.1f);
    EXPECT_EQ(Hero().InteractableObject, &thing);
    ItemScript& person = PutItem(ItemType::None, "Person", "Character", 1.7f);
    PutItem(ItemType::None, "Too far", "Character", 2.4f);
    play.RunFor(0.1f);
    EXPECT_EQ(Hero().InteractableObject, &person);
    person.SetEnabled(false); // somebody who has nothing to say hides nobody behind him
    play.RunFor(0.1f);
    EXPECT_EQ(Hero().InteractableObject, &thing);
    CameraScript::Instance->SetYawPitch(218, 0);
    play.RunFor(1);
    EXPECT_FALSE(Hero().InteractableObject);
}

TEST(Interaction, OffersWhatHeLooksOverNearestToHisLookFirst)
{
    Play play("TestGround");
    Start(play);
    const SceneObject& eyes = Camera::Main()->Object();
    const auto put = [&](const char* name, float aside, float below, float away) -> ItemScript& {
        ItemScript& item = PutItem(ItemType::None, name);
        item.Object().SetPosition(eyes.PointToWorld({aside, -below, away}));
        return item;
    };
    ItemScript& floor = put("At his feet", 0, 1.3f, 0.8f);
    put("Beside him", 1, 0.4f, 0.5f);
    play.RunFor(0.1f);
    EXPECT_EQ(Hero().InteractableObject, &floor);
    ItemScript& past = put("Past his look", 0.25f, 0, 1.1f);
    play.RunFor(0.1f);
    EXPECT_EQ(Hero().InteractableObject, &past);
    past.Object().SetPosition(eyes.PointToWorld({0, 0.25f, 1.1f}));
    play.RunFor(0.1f);
    EXPECT_EQ(Hero().InteractableObject, &past) << "he looks too low";
    past.Object().Destroy();
    ItemScript& table = put("On a table", 0.15f, 0.6f, 0.9f);
    play.RunFor(0.1f);
    EXPECT_EQ(Hero().InteractableObject, &table);
    ItemScript& ahead = put("Ahead", 0, 0, 1.5f);
    play.RunFor(0.1f);
    EXPECT_EQ(Hero().InteractableObject, &ahead);
    for (ItemScript* item : {&floor, &table, &ahead})
        item->Object().Destroy();
    play.RunFor(0.1f);
    EXPECT_FALSE(Hero().InteractableObject);
}

TEST(Interaction, OffersHisCarFromEachSideAndAgainAfterItsMenu)
{
    Play play("Gameplay", Experienced("v1", {{"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}}));
    const ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&yard] { return !yard.GetOwnedCars().empty(); }, 10));
    const SceneObject& car = *yard.GetOwnedCars().front();
    for (float yaw = 0; yaw < 360; yaw += 90) {
        const Vec3 place = car.PointToWorld(Space::Yaw(yaw) * Vec3(0, 0, 4));
        Hero().StandAt(place, 0);
        CameraScript::Instance->SetYawPitch(Space::YawTowards(car.Position() - place), 0);
        play.RunFor(0.3f);
        play.HoldStick({0, 0.6f});
        play.RunFor(2);
        play.HoldStick({0, 0});
        play.RunFor(0.1f);
        const auto isOffered = [&] {
            return Hero().InteractableObject && &Hero().InteractableObject->Object() == &car;
        };
        EXPECT_TRUE(isOffered()) << yaw;
        Press(play);
        play.RunFor(2); // he is led to where he sees it all
        EXPECT_FALSE(isOffered()) << yaw;
        EXPECT_TRUE(play.Press("Hide_Panel_CarOptions")) << yaw;
        play.RunFor(2);
        EXPECT_TRUE(isOffered()) << yaw;
    }
}

TEST(Interaction, GetsOutOfHisCarWithoutTakingWhatLiesThere)
{
    Play play("Gameplay", Experienced("v1", {{"MyGarageCars", "car3_1,"}, {"GarageCarIdCounter", 1}}));
    const ShowroomParkingSpots& yard = *ShowroomParkingSpots::instance;
    ASSERT_TRUE(play.WaitUntil([&yard] { return !yard.GetOwnedCars().empty(); }, 10));
    const auto getOut = [&play] {
        Play::GetInto("car3_1");
        play.RunFor(2);
        Press(play);
        play.RunFor(1);
    };
    getOut();
    const ItemScript& apple = PutItem(ItemType::Food, "Apple");
    getOut();
    EXPECT_EQ(Prefs::GetInt("Storage_Apple"), 0);
    EXPECT_EQ(Hero().InteractableObject, &apple);
    Press(play);
    EXPECT_EQ(Prefs::GetInt("Storage_Apple"), 1);
}

TEST(Interaction, ReachesHisBedThroughTheOpenDoorAndNotThroughTheWall)
{
    Play play("Gameplay");
    play.RunFor(1);
    const SceneObject& bed = *Find::Object("House_level0")->FindChild("Bed");
    const auto aimsFrom = [&](float yaw, float away) {
        const Vec3 place = bed.PointToWorld(Space::Yaw(yaw) * Vec3(0, 0, away));
        Hero().StandAt({place.x, bed.Position().y, place.z}, 0);
        play.RunFor(0.4f);
        play.LookAt(bed.Get<Collider>()->WorldBounds().Center());
        const ItemScript* aim = Hero().InteractableObject.Get();
        return aim ? aim->itemType : ItemType::None;
    };
    EXPECT_EQ(aimsFrom(315, 1.6f), ItemType::Bed); // inside
    CameraScript::Instance->SetYawPitch(Space::YawTowards(Camera::Main()->Object().Forward()), 0);
    play.RunFor(0.4f);
    EXPECT_EQ(Hero().InteractableObject->itemType, ItemType::Bed) << "he looks over it";
    EXPECT_EQ(aimsFrom(307, 2.1f), ItemType::Bed); // on the threshold
    EXPECT_EQ(aimsFrom(307, 2.9f), ItemType::None) << "he would shut the door in his own face";
    EXPECT_EQ(aimsFrom(90, 1.6f), ItemType::None); // behind the caravan
    EXPECT_EQ(aimsFrom(180, 2), ItemType::None);
}

TEST(Interaction, UsesOneThingAPressAndNothingBehindAPanel)
{
    Play play("TestGround");
    Start(play);
    for (float away : {0.8f, 1.1f, 1.4f})
        PutItem(ItemType::Food, "Apple", "Item", away);
    const auto apples = [] { return Prefs::GetInt("Storage_Apple"); };
    Press(play);
    EXPECT_EQ(apples(), 1);
    Press(play); // within half a second
    EXPECT_EQ(apples(), 1);
    play.RunFor(0.5f);
    Hero().DeactivatePlayer();
    Press(play);
    EXPECT_EQ(apples(), 1);
    Hero().ActivatePlayer();
    Press(play);
    EXPECT_EQ(apples(), 2);
}

TEST(Interaction, HearsWhoPassesTheThingWhileHePresses)
{
    Play play("TestGround");
    Start(play);
    for (const auto& [seconds, isHeard] : {std::pair{0.2f, true}, {0.5f, false}}) {
        const int32_t had = Prefs::GetInt("Storage_Apple");
        const Ref<ItemScript> apple = &PutItem(ItemType::Food, "Apple");
        play.RunFor(0.6f);
        Input::FeedKey(Key::E, true);
        play.RunFor(0.1f);
        apple->Object().SetPosition({0, 50, 0});
        play.RunFor(seconds);
        Input::FeedKey(Key::E, false);
        play.RunFor(0.1f);
        EXPECT_EQ(Prefs::GetInt("Storage_Apple") - had, isHeard);
    }
}

TEST(Interaction, LeavesTheButtonUnderAThumbThatIsOnItsWay)
{
    Play play("Gameplay", {}, true);
    play.RunFor(3); // until his eyes are open
    play.LookAt(Camera::Main()->Object().PointToWorld({0, 100, 1}));
    const SceneObject& button = *GameCanvas::Instance->Button_Interact;
    for (const auto& [seconds, isHeard] : {std::pair{0.2f, true}, {0.5f, false}}) {
        const int32_t had = Prefs::GetInt("Storage_Apple");
        const Ref<ItemScript> apple = &PutItem(ItemType::Food, "Apple");
        play.RunFor(0.6f);
        EXPECT_TRUE(button.IsActive());
        apple->Object().SetPosition({0, -50, 0});
        play.RunFor(seconds);
        EXPECT_EQ(button.IsActive(), isHeard);
        if (isHeard)
            play.PressUse();
        play.RunFor(0.5f);
        EXPECT_EQ(Prefs::GetInt("Storage_Apple") - had, isHeard);
    }
}

TEST(Interaction, CleansOnlyWhileThePlayerKeepsAtIt)
{
    Play play("TestGround");
    Start(play);
    ItemScript& litter = PutItem(ItemType::Trash, "Litter");
    litter.interactionType = InteractionType::Clean;
    auto* chore = litter.Object().Add<ItemToMaintainScript>();
    chore->durationForMaintain = 4;
    chore->PlayerPrefKey = "litter_1";
    const auto workFor = [&](float seconds) {
        Input::FeedKey(Key::E, true);
        play.RunFor(seconds);
        Input::FeedKey(Key::E, false);
        play.RunFor(0.1f);
    };
    workFor(0.7f);
    EXPECT_EQ(FPSHandRotator::Instance->Current_HandType, Hand_Type::Clean) << "with a broom";
    workFor(0.7f);
    EXPECT_TRUE(litter.Object().IsActive());
    EXPECT_FALSE(Prefs::Has("litter_1"));
    const int32_t money = Prefs::GetInt("Money");
    workFor(1.5f);
    EXPECT_FALSE(litter.Object().IsActive());
    EXPECT_EQ(Prefs::GetInt("litter_1"), 1);
    EXPECT_EQ(Prefs::GetInt("Money") - money, ItemScript::TrashCoins);
    EXPECT_EQ(FPSHandRotator::Instance->Current_HandType, Hand_Type::Free) << "he can run again";
}

TEST(Interaction, TakesTheBroomAwayOnlyFromWhoHasNotChosenIt)
{
    Play play("Gameplay", {}, true);
    play.RunFor(3); // until his eyes are open
    play.LookAt(Camera::Main()->Object().PointToWorld({0, 100, 1}));
    FPSHandRotator& hand = *FPSHandRotator::Instance;
    for (const Hand_Type chosen : {Hand_Type::Free, Hand_Type::Clean}) {
        ItemScript& litter = PutItem(ItemType::Trash, "Litter");
        litter.interactionType = InteractionType::Clean;
        litter.Object().Add<ItemToMaintainScript>()->durationForMaintain = 40;
        hand.Switch_Hand(chosen);
        play.RunFor(0.1f);
        Hero().PointerDown();
        play.RunFor(0.5f);
        EXPECT_EQ(hand.Current_HandType, Hand_Type::Clean);
        litter.Object().Destroy();
        play.RunFor(0.5f);
        EXPECT_EQ(hand.Current_HandType, chosen);
    }
}

TEST(Interaction, CarriesABoxAndThrowsIt)
{
    Play play("TestGround");
    Start(play);
    ItemScript& item = PutItem(ItemType::Box, "Box");
    SceneObject& object = item.Object();
    object.SetLocalScale(Vec3(0.8f));
    object.Add<Body>()->SetKinematic(true);
    auto* box = object.Add<BoxScript>();
    auto* prompt = SceneObject::Create("Text", SceneObject::Create("Prompt"))->Add<Label>();
    GameCanvas::Instance->Text_Info = prompt;
    play.RunFor(0.1f);
    Input::FeedKey(Key::E, true);
    play.RunFor(0.1f);
    CameraScript::Instance->SetYawPitch(90, 0); // away from where it lies
    play.RunFor(0.1f);
    Input::FeedKey(Key::E, false);
    play.RunFor(0.1f);
    ASSERT_TRUE(box->isHolding);
    EXPECT_NEAR(object.Scale().x, 0.4f, 0.001f);
    play.RunFor(1);
    EXPECT_LT(glm::distance(object.Position(), Camera::Main()->Object().Position()), 0.6f);
    EXPECT_EQ(prompt->Text(), "Box\nThrow it");
    Press(play);
    EXPECT_FALSE(box->isHolding || Hero().isHoldingBox);
    EXPECT_NEAR(object.Scale().x, 0.8f, 0.001f);
    play.RunFor(0.3f);
    EXPECT_GT(glm::distance(object.Position(), Camera::Main()->Object().Position()), 0.7f);
    EXPECT_TRUE(Hero().characterController->IsEnabled());

    // Right before a wall it stays on his side of it.
    auto* solid = object.Add<BoxCollider>();
    solid->size = Vec3(0.3f);
    solid->Refresh();
    box->Interact();
    SceneObject& wall = Put("Wall", "Untagged", 0.36f);
    wall.SetRotation(Space::Yaw(90));
    wall.Get<BoxCollider>()->isTrigger = false;
    wall.Get<BoxCollider>()->size = {4, 4, 0.04f};
    wall.Get<BoxCollider>()->Refresh();
    box->Interact();
    play.RunFor(1);
    EXPECT_LT(object.Position().x, wall.Position().x);

    box->Interact();
    FPSHandRotator::Instance->Switch_Hand(Hand_Type::Clean);
    play.RunFor(0.1f);
    EXPECT_FALSE(Hero().isHoldingBox) << "he has a broom in his hands";
}

TEST(Interaction, ThrowsBoxesIntoABin)
{
    Play play("TestGround");
    Start(play);
    SceneObject& bin = Put("Bin", "Item", 1.6f);
    bin.SetPosition(bin.Position() * Vec3(1, 0, 1));
    bin.Get<BoxCollider>()->size = {1.5f, 1, 1.5f};
    bin.Get<BoxCollider>()->Refresh();
    bin.Add<ItemScript>()->itemType = ItemType::Bin;
    std::array<Ref<SceneObject>, 2> stages{SceneObject::Create("One box"), SceneObject::Create("Two boxes")};
    for (const Ref<SceneObject>& stage : stages) {
        stage->SetActive(false);
        bin.GetOrAdd<BinScript>()->Boxes.push_back(stage);
    }
    for (const Ref<SceneObject>& stage : stages) {
        const Ref<SceneObject> box = Content::Template("props/parcel")->Instantiate();
        play.RunFor(0.1f);
        box->Get<BoxScript>()->Interact();
        play.RunFor(0.1f);
        box->Get<BoxScript>()->Interact();
        EXPECT_TRUE(play.WaitUntil([&] { return !box; }, 2));
        EXPECT_TRUE(stage->IsActive());
    }
}

TEST(Interaction, TearsOffAnOldPaper)
{
    Play play("TestGround");
    Start(play);
    ItemScript& item = PutItem(ItemType::OldPaper, "Old paper");
    const Ref<SceneObject> paper = &item.Object();
    SceneObject::Create("Sheet")->SetParent(paper.Get());
    const Ref<SceneObject> nail = SceneObject::Create("Nail");
    nail->SetParent(paper.Get());
    paper->Add<Body>()->SetKinematic(true);
    play.RunFor(0.1f);
    Press(play);
    EXPECT_TRUE(item.isInteracted && nail->IsActive());
    play.RunFor(1.2f);
    EXPECT_FALSE(nail->IsActive() || paper->Get<Body>()->IsKinematic());
    play.RunFor(2);
    EXPECT_FALSE(paper);
}

TEST(Interaction, OpensBothLeavesOfALockedDoorWithItsKey)
{
    Play play("TestGround");
    Start(play);
    const SceneObject& house = *Content::Template("houses/House_level1");
    std::array<DoorScript*, 2> leaves{};
    for (size_t i = 0; i < 2; ++i) {
        leaves[i] =
            house.FindPath("Door")->Instantiate(Vec3(20, 0, 3 * float(i)), Space::Yaw(0))->Get<DoorScript>();
        leaves[i]->isLocked = true;
        leaves[i]->isOpened = false;
        leaves[i]->KeyID_ToOpen = 7;
    }
    const auto areOpen = [&] { return int(leaves[0]->isOpened) + int(leaves[1]->isOpened); };
    const auto pull = [&](float wait) {
        leaves[0]->TryToOpen();
        play.RunFor(wait);
    };
    play.RunFor(0.1f);
    pull(1.2f);
    EXPECT_EQ(areOpen(), 0);
    ItemScript& key = PutItem(ItemType::Key, "Key");
    key.Object().Add<KeyScript>()->KeyID = 7;
    play.RunFor(0.1f);
    Press(play);
    pull(0.3f);
    EXPECT_EQ(areOpen(), 0) << "the lock takes a moment";
    play.RunFor(0.5f);
    EXPECT_EQ(areOpen(), 2);
    pull(0.1f); // too soon after that
    EXPECT_EQ(areOpen(), 2);
    play.RunFor(1);
    pull(0.1f);
    EXPECT_EQ(areOpen(), 0);
}

TEST(Interaction, OpensTheCupboardsOfEveryHome)
{
    Play play("TestGround");
    Start(play);
    for (const char* name : {"houses/House_level1", "houses/House_level2", "houses/House_level3"}) {
        SceneObject* cupboard =
            Content::Template(name)->FindPath("Cabinet")->Instantiate(Vec3(20, 0, 0), Space::Yaw(0));
        const SceneObject& door = *cupboard->FindPath("Leaf");
        const Vec3 shut = door.Forward();
        cupboard->Get<CabinetScript>()->Open();
        play.RunFor(1.2f);
        EXPECT_LT(glm::dot(door.Forward(), shut), 0.5f) << name;
        cupboard->Destroy();
    }
}

TEST(Bags, AreCarriedToABinAndCountOnce)
{
    Play play("TestGround");
    Start(play);
    SceneObject* spot = SceneObject::Create("Spot");
    ItemScript& item = PutItem(ItemType::TrashBag, "Bag");
    item.Object().SetParent(spot);
    auto* bag = item.Object().Add<TrashBag>();
    SceneObject& bin = Put("Bin", "Item", 2.5f);
    auto* binItem = bin.Add<ItemScript>();
    binItem->itemType = ItemType::TrashBin;
    bin.Add<TrashBin>();
    play.RunFor(0.1f);

    const int32_t money = Prefs::GetInt("Money");
    Press(play);
    Press(play); // again at once: it stays in the hand
    EXPECT_TRUE(FPSArms::Instance->IsCarrying());
    EXPECT_FALSE(FPSArms::Instance->Borrow());
    EXPECT_FALSE(bag->IsWaiting());
    play.RunFor(1.5f);
    Press(play);
    Press(play);
    EXPECT_TRUE(play.WaitUntil([&] { return !FPSArms::IsHandsFull(); }, 3));
    play.RunFor(1);
    EXPECT_EQ(Prefs::GetInt("Money") - money, ItemScript::TrashCoins);
    EXPECT_FALSE(item.Object().IsActive());
    EXPECT_EQ(item.Object().Parent(), spot);
    EXPECT_TRUE(FPSArms::Instance->Borrow());
}

TEST(Bags, LeaveTheHandFreeWhenTheyAreGone)
{
    Play play("TestGround");
    Start(play);
    SceneObject& bin = Put("Bin", "Item", 2.5f);
    bin.Add<ItemScript>();
    bin.Add<TrashBin>();
    for (const auto& [isThrown, after] :
         {std::pair{false, 0.1f}, {false, 0.4f}, {false, 1.5f}, {true, 0.1f}, {true, 0.5f}}) {
        auto* bag = PutItem(ItemType::TrashBag, "Bag").Object().Add<TrashBag>();
        bag->PickUp();
        if (isThrown) {
            play.RunFor(1.5f);
            bin.Get<TrashBin>()->ThrowIn();
        }
        play.RunFor(after);
        bag->Object().Destroy();
        play.RunFor(0.1f);
        EXPECT_FALSE(FPSArms::IsHandsFull()) << isThrown << after;
        EXPECT_FALSE(FPSArms::Instance->model->IsActiveItself()) << isThrown << after;
    }
}

TEST(Arm, ReachesWhereItIsToldTo)
{
    Play play("TestGround");
    Start(play);
    FPSArms& arm = *FPSArms::Instance;
    ASSERT_TRUE(arm.Borrow());
    arm.SetPose({0.1f, -0.1f, 0.45f}, {0, 0.3f, 1}, {-1, 0, 0}, 0.5f);
    play.RunFor(0.1f);
    const SceneObject& eyes = Camera::Main()->Object();
    EXPECT_LT(glm::distance(arm.handRoot->Position(), eyes.PointToWorld({0.1f, -0.1f, 0.45f})), 0.002f);
    EXPECT_LT(Space::AngleBetween(arm.FingerDirection(), eyes.DirectionToWorld({0, 0.3f, 1})), 0.5f);
    EXPECT_LT(Space::AngleBetween(arm.PalmDirection(), eyes.DirectionToWorld({-1, 0, 0})), 0.5f);
    arm.SetPose({0, 0, 3}, {0, 0, 1}, {-1, 0, 0}, 0); // too far: it points there
    play.RunFor(0.1f);
    EXPECT_NEAR(glm::distance(arm.handRoot->Position(), arm.upperArm->Position()), 0.675f * 0.999f, 0.002f);
    arm.Release();
    EXPECT_FALSE(arm.model->IsActive());
}
