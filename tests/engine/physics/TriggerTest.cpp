// Half of the game's services hang on who is inside which trigger, and when that is told.
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/physics/Body.h"
#include "engine/physics/CharacterMover.h"
#include "engine/physics/Collider.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

std::string told;
int stepsInside = 0;

class Zone : public Component {
    MEMBERS_BY_NAME

protected:
    void OnTriggerEntered(Collider& visitor) override { Note("+", visitor); }
    void OnTriggerLeft(Collider& visitor) override { Note("-", visitor); }
    void OnTriggerStayed(Collider& /*visitor*/) override { ++stepsInside; }

private:
    void Note(const char* what, const Collider& visitor)
    {
        told += what + visitor.Object().Tag() + (visitor.isTrigger ? "(trigger) " : " ");
    }
};

// Whoever comes in finds himself somewhere else.
class Portal : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr Vec3 Exit{0, 50, 0};

protected:
    void OnTriggerEntered(Collider& visitor) override { visitor.Object().SetPosition(Exit); }
};

SceneObject* MakeZone()
{
    SceneObject* zone = SceneObject::CreateTemplate("zone");
    auto* box = zone->Add<BoxCollider>();
    box->size = {4, 4, 4};
    box->isTrigger = true;
    zone->Add<Zone>();
    return zone->Instantiate();
}

SceneObject* MakeCar(const Vec3& position, bool isKinematic, bool hasTrigger)
{
    SceneObject* car = SceneObject::CreateTemplate("car");
    car->SetTag("MainCar");
    car->Add<BoxCollider>();
    car->Add<BoxCollider>()->center = {0, 0, 1};
    if (hasTrigger)
        car->Add<SphereCollider>()->isTrigger = true;
    Body* body = car->Add<Body>();
    body->SetKinematic(isKinematic);
    body->SetUsesGravity(false);
    return car->Instantiate(position, Quat(1, 0, 0, 0));
}

SceneObject* MakePlayer(const Vec3& position)
{
    SceneObject* player = SceneObject::CreateTemplate("player");
    player->SetTag("Player");
    player->Add<CharacterMover>();
    return player->Instantiate(position, Quat(1, 0, 0, 0));
}

std::string TellStep()
{
    Loop::RunFrame(0.02);
    return std::exchange(told, {});
}

}

KIND(Zone, Component) {}
KIND(Portal, Component) {}

TEST(Trigger, TellsWhoComesAndGoes)
{
    const Vec3 inside(0), outside(20, 0, 0);
    SceneObject* zone = MakeZone();
    SceneObject* still = SceneObject::Create("house"); // without a body nothing visits
    still->Add<BoxCollider>();

    struct Case {
        const char* what;
        SceneObject* visitor;
        const char* enters;
        const char* leaves;
    };
    const Case cases[] = {
        {"a driven car", MakeCar(outside, false, false), "+MainCar ", "-MainCar "},
        {"a parked car with a trigger", MakeCar(outside, true, true), "+MainCar +MainCar(trigger) ",
         "-MainCar -MainCar(trigger) "},
        {"the player", MakePlayer(outside), "+Player ", "-Player "},
    };
    TellStep();
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        SceneObject* visitor = each.visitor;
        visitor->SetPosition(inside); // a jump by code counts at the next step
        EXPECT_EQ(TellStep(), each.enters);
        stepsInside = 0;
        EXPECT_EQ(TellStep() + TellStep() + TellStep(), "");
        EXPECT_EQ(stepsInside, 3 * std::ranges::count(std::string_view(each.enters), '+'));
        visitor->SetPosition(outside);
        EXPECT_EQ(TellStep(), each.leaves);

        // Who is switched off inside leaves without a word and comes in afresh.
        visitor->SetPosition(inside);
        EXPECT_EQ(TellStep(), each.enters);
        visitor->SetActive(false);
        EXPECT_EQ(TellStep(), "");
        visitor->SetActive(true);
        EXPECT_EQ(TellStep(), each.enters);

        // The same where only his colliders are.
        for (const bool isOn : {false, true}) {
            for (Component* component : visitor->AllComponents())
                if (component->GetKind().IsA(*kindOf<Collider>))
                    component->SetEnabled(isOn);
            EXPECT_EQ(TellStep(), isOn ? each.enters : "");
        }

        // Off and on within a frame is only a move.
        visitor->SetActive(false);
        visitor->SetActive(true);
        EXPECT_EQ(TellStep(), "");
        visitor->SetActive(false);
        visitor->SetPosition(outside);
        visitor->SetActive(true);
        EXPECT_EQ(TellStep(), each.leaves);

        // The same for the place itself.
        visitor->SetPosition(inside);
        TellStep();
        zone->Get<Collider>()->SetEnabled(false);
        EXPECT_EQ(TellStep(), "");
        zone->Get<Collider>()->SetEnabled(true);
        EXPECT_EQ(TellStep(), each.enters);
        zone->SetActive(false);
        EXPECT_EQ(TellStep(), "");
        zone->SetActive(true);
        EXPECT_EQ(TellStep(), each.enters);
        visitor->Destroy();
        EXPECT_EQ(TellStep(), "");
    }
}

TEST(Trigger, MayMoveWhoeverComesIn)
{
    MakeZone()->Add<Portal>();
    SceneObject* car = MakeCar({0, 0, -4}, false, false);
    car->Get<Body>()->SetVelocity({0, 0, 10});
    for (int i = 0; i < 60; ++i) {
        Loop::RunFrame(1 / 60.0);
        if (car->Position().y > 0)
            car->Get<Body>()->SetVelocity(Vec3(0));
    }
    EXPECT_LT(glm::distance(car->Position(), Portal::Exit), 0.5f);
}
