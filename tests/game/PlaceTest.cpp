// The places where an evening is played: one gets into each of them, and what opens there opens.
#include "engine/anim/Animator.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/nav/NavAgent.h"
#include "engine/nav/NavPlace.h"
#include "engine/nav/Navigation.h"
#include "play/Play.h"
#include "services/AnimationStateController.h"
#include "trading/ParkingLayout.h"
#include "trading/SpawnBuyers.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

// How near somebody comes to a point who walks there, in metres.
float WalkTo(Play& play, const Vec3& from, const Vec3& to)
{
    SceneObject* person = SceneObject::Create("Visitor");
    person->SetPosition(from);
    NavAgent* agent = person->Add<NavAgent>();
    agent->speed = agent->acceleration = 12;
    play.RunFor(Play::Frame);
    agent->SetDestination(to);
    play.WaitUntil([agent] { return !agent->IsPathPending() && agent->HasArrived(); }, 20);
    const float away = glm::distance(person->Position(), to);
    person->Destroy();
    return away;
}

// Whether each clip that the object will play moves something.
bool Opens(ClipPlayer& player, std::initializer_list<const char*> clips)
{
    const SceneObject& leaf = *player.Object().Child(0);
    return std::ranges::all_of(clips, [&](const char* clip) {
        player.Sample(clip, 0);
        const Pose start = leaf.LocalPose();
        player.Sample(clip, player.Length(clip));
        return glm::distance(start.position, leaf.LocalPose().position) > 0.3f ||
               std::abs(glm::dot(start.rotation, leaf.LocalPose().rotation)) < 0.8f;
    });
}

}

TEST(Places, EachLevelLetsThePlayerInAndHasMoreRoomForCars)
{
    Play play("Town");
    struct Case {
        const char* place;
        const char* from;
        const char* to;
    };
    for (const Case& each : {Case{"Dealership", "Player", "Furniture"}, Case{"House", "Player", "Wake"}}) {
        const NavPlace* place = Find::Object(each.place)->Get<NavPlace>();
        size_t spots = 0;
        for (const std::string& path : place->templates) {
            SCOPED_TRACE(path);
            place->Object().Child(place->Object().ChildCount() - 1)->Destroy(); // the level before it
            SceneObject* level = Content::Template(path)->Instantiate(&place->Object());
            Navigation::FinishChanges();
            const Vec3 goal = level->FindPath(each.to)->Position();
            EXPECT_LT(WalkTo(play, level->FindPath(each.from)->Position(), goal), 1.2f);
            if (const ParkingLayout* layout = level->Get<ParkingLayout>()) {
                EXPECT_GT(layout->anchors.size(), spots);
                spots = layout->anchors.size();
                const Vec3 buyers = Find::First<SpawnBuyers>()->SpawnPosition->Position();
                for (const size_t spot : {spots / 2, spots - 1})
                    EXPECT_LT(WalkTo(play, buyers, layout->GetAnchor(int32_t(spot))->Position()), 1.2f);
                EXPECT_TRUE(Opens(*level->FindPath("Door")->Get<ClipPlayer>(),
                                  {"Dealershipdoor", "DealershipDoorClose"}));
                EXPECT_TRUE(
                    Opens(*level->FindPath("Drawer")->Get<ClipPlayer>(), {"DrawerOpen", "DrawerClose"}));
            } else {
                EXPECT_TRUE(Opens(*level->FindPath("Door")->Get<ClipPlayer>(),
                                  {"Custom_Animation_DoorLeft_Open", "Custom_Animation_DoorRight_Open"}));
            }
        }
    }
}

TEST(Places, WorkersCanBeReachedFromTheYard)
{
    Play play("Town");
    struct Case {
        const char* post;
        const char* from;
    };
    for (const Case& each :
         {Case{"Mechanic0", "TowTruck0"}, Case{"Mechanic1", "TowTruck1"}, Case{"Post", "Exit"},
          Case{"Attendant", "PlayerExit"}, Case{"Pay", "Player"}, Case{"Detailer", "Player"}}) {
        SCOPED_TRACE(each.post);
        const SceneObject* post = Find::Object(each.post);
        ASSERT_TRUE(post);
        EXPECT_LT(WalkTo(play, post->Parent()->FindPath(each.from)->Position(), post->Position()), 1.2f);
    }
}

TEST(Places, MachinesMoveCars)
{
    Play play("Town");
    struct Case {
        const char* machine;
        const char* state;
        const char* part;
        Vec3 way;
    };
    for (const Case& each : {Case{"Lift0/Lift", "GarageLift", "Tracks", {0, 1.85f, 0}},
                             Case{"AuctionSystem/Lot 1", "AuctionAnim", "Car", {0, 0, 21}}}) {
        SCOPED_TRACE(each.state);
        const std::string path(each.machine);
        const size_t slash = path.find('/');
        const SceneObject* machine = Find::Object(path.substr(0, slash))->FindPath(path.substr(slash + 1));
        const SceneObject* part = machine->FindPath(each.part);
        const Vec3 start = part->LocalPose().position;
        machine->Get<Animator>()->CrossFade(each.state, 0.1f);
        play.RunFor(4);
        EXPECT_LT(glm::distance(part->LocalPose().position - start, each.way), 0.05f);
    }
}

TEST(Places, TheAuctionsCameraLooksAtTheRingFromAllSides)
{
    Play play("Town");
    SceneObject* camera = &*Find::Object("CameraMainAuction", true);
    camera->SetActive(true);
    for (const char* state : {"Pos1", "Pos2", "Pos3", "Pos4"}) {
        camera->Get<AnimationStateController>()->SetAnimationState(state);
        play.RunFor(0.1f);
        const SceneObject& eyes = *camera->FindPath("Eyes");
        const Vec3 ring = camera->Parent()->FindPath("Lot 1")->Position(); // where each car comes to stand
        const Vec3 way = glm::normalize(ring - eyes.Position());
        EXPECT_GT(glm::dot(way, eyes.Rotation() * Vec3(0, 0, 1)), 0.9f) << state;
    }
}
