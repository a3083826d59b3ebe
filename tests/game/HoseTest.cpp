// The hose of the hand wash among what it may lie on.
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/physics/Body.h"
#include "engine/physics/Collider.h"
#include "services/HoseChain.h"

#include <gtest/gtest.h>

#include <algorithm>

using Hearthforge::HoseChain;

namespace {

struct Hose : testing::Test {
    SceneObject* place = SceneObject::Create("place");
    SceneObject* tool = SceneObject::Create("tool", place);
    HoseChain chain{*tool};
    HoseChain::Ends ends{{0, 1.5f, 0}, {4, 1.2f, 0}, {0, -1, 0}};

    Hose() { chain.Hang(ends.start, ends.end, 1.2f); }
    ~Hose() override { place->Destroy(); }

    BoxCollider& Box(const Vec3& at, const Vec3& size) const
    {
        SceneObject* box = SceneObject::Create("box", place);
        box->SetPosition(at);
        BoxCollider& collider = *box->Add<BoxCollider>();
        collider.size = size;
        collider.Refresh();
        return collider;
    }
    void MoveOn(float seconds, float length = 6)
    {
        for (float time = 0; time < seconds; time += HoseChain::Step)
            chain.MoveOn(ends, length);
    }
};

}

TEST_F(Hose, DrapesOverThingsAndComesToRest)
{
    const BoxCollider& car = Box({2, 0.4f, 0}, {1.6f, 0.8f, 3});
    MoveOn(8, 9);
    EXPECT_TRUE(chain.IsAtRest());
    EXPECT_NEAR(chain.Length(), 9, 0.1f);
    EXPECT_TRUE(
        std::ranges::any_of(chain.Places(), [](const Vec3& p) { return std::abs(p.y - 0.822f) < 0.01f; }));
    EXPECT_TRUE(
        std::ranges::any_of(chain.Places(), [](const Vec3& p) { return std::abs(p.y - 0.022f) < 0.01f; }));
    for (const Vec3& point : chain.Places()) {
        EXPECT_GT(point.y, 0.02f);
        EXPECT_GT(glm::distance(car.ClosestPoint(point), point), 0.01f);
    }

    ends.end.x = 4.5f;
    MoveOn(0.1f);
    EXPECT_FALSE(chain.IsAtRest());
}

TEST_F(Hose, NoticesWhatMovesBesideIt)
{
    Box({2, 0.4f, 0}, {1.6f, 0.8f, 3});
    MoveOn(1);
    EXPECT_FALSE(chain.IsSomethingMovingNearby());
    Body& ball = *Box({2, 1.5f, 0}, Vec3(0.5f)).Object().Add<Body>();
    EXPECT_FALSE(chain.IsSomethingMovingNearby());
    ball.SetVelocity({0, 0, 0.5f});
    EXPECT_TRUE(chain.IsSomethingMovingNearby());
}
