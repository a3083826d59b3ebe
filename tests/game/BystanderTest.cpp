// Nobody on foot stops a car that is driven, and nobody comes to harm.
#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/nav/NavAgent.h"
#include "engine/physics/Body.h"
#include "packages/vehicle/CarController.h"
#include "play/Play.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

TEST(Bystanders, MakeWayForACarAndGoBackToTheirPlaces)
{
    Play play("TestGround");
    while (SceneObject* crate = Find::Object("Crate"))
        crate->Destroy();
    const Vec3 place(0.4f, 0.12f, 2);
    SceneObject& seller = *Content::Template("townspeople/kofi")->Instantiate(place, Space::Yaw(180));
    const Vec3 post(0.4f, 0.12f, 3.5f);
    SceneObject& mechanic = *Content::Template("townspeople/kofi")->Instantiate(post, Space::Yaw(180));
    mechanic.Add<NavAgent>()->SetEnabled(false); // until there is work for him
    SceneObject& walker =
        *Content::Template("townspeople/anna")->Instantiate({-0.4f, 0.12f, 5}, Space::Yaw(0));
    NavAgent& agent = *walker.Add<NavAgent>();
    play.RunFor(0.1f);
    struct Case {
        const char* what;
        float speed, before; // km/h, and the metres between the car and the seller
    };
    for (const Case& each : {Case{"slowly", 12, 6}, Case{"as one drives", 50, 18},
                             Case{"too fast for them to get away", 250, 4}}) {
        SCOPED_TRACE(each.what);
        agent.Warp({-0.4f, 0.12f, 5});
        ASSERT_TRUE(agent.SetDestination({-0.4f, 0.12f, 8}));
        CarController& car = *Content::Template("car5")
                                  ->Instantiate({0, 0.62f, place.z - each.before - 2}, Quat(1, 0, 0, 0))
                                  ->Get<CarController>();
        Body& body = *car.Get<Body>();
        body.SetKinematic(false);
        car.isDrivenFromOutside = true;
        car.StartEngine(true);
        play.RunFor(0.1f);
        body.SetVelocity({0, 0, each.speed / 3.6f});
        const float begins = car.Object().Position().z;
        ASSERT_TRUE(play.WaitUntil(
            [&] {
                car.inputs = {.throttle = car.Speed() < each.speed ? 0.6f : 0.0f};
                if (car.Object().Position().z > begins + 1)
                    EXPECT_GT(glm::length(body.Velocity()) * 3.6f, each.speed * 0.7f);
                for (const SceneObject* person : {&seller, &mechanic, &walker}) {
                    const Vec3 at = car.Object().PointToLocal(person->Position());
                    const bool isThrough = std::abs(at.z) < 0.5f && std::abs(at.x) < 0.8f;
                    EXPECT_FALSE(isThrough) << person->Name();
                }
                return car.Object().Position().z > 10;
            },
            15));
        EXPECT_NEAR(car.Object().Position().x, 0, 0.05f);
        car.Object().Destroy();
        play.RunFor(4);
        EXPECT_LT(glm::distance(seller.Position(), place), 0.05f);
        EXPECT_LT(glm::distance(mechanic.Position(), post), 0.05f);
        EXPECT_GT(walker.Position().z, 7) << "he doesn't walk on";
    }
}
