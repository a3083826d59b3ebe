#include "engine/input/Input.h"
#include "engine/core/Loop.h"

#include <gtest/gtest.h>

TEST(Input, ShowsEachChangeToOneFrame)
{
    Input::FeedKey(Key::W, true);
    Input::FeedMouse({100, 50}, {10, 0});
    Input::FeedMouse({110, 50}, {10, 0});
    Input::FeedWheel(2);
    Loop::RunFrame(0.02);
    EXPECT_TRUE(Input::WentDown(Key::W));
    EXPECT_FLOAT_EQ(Input::Axis("Vertical"), 1);
    EXPECT_FLOAT_EQ(Input::Axis("Mouse X"), 1);
    EXPECT_FLOAT_EQ(Input::Axis("Mouse ScrollWheel"), 0.2f);

    Loop::RunFrame(0.02);
    EXPECT_TRUE(Input::IsHeld(Key::W));
    EXPECT_FALSE(Input::WentDown(Key::W));
    EXPECT_FLOAT_EQ(Input::Axis("Mouse X"), 0);

    Input::ReleaseAll();
    Loop::RunFrame(0.02);
    EXPECT_TRUE(Input::WentUp(Key::W));
    EXPECT_FLOAT_EQ(Input::Axis("Vertical"), 0);
}

// At a few frames a second all of it may happen within one.
TEST(Input, AShortPressCountsWhereItWas)
{
    Input::FeedMouse({100, 50}, {0, 0});
    for (const Key key : {Key::MouseLeft, Key::W}) {
        Input::FeedKey(key, true);
        Input::FeedKey(key, false);
    }
    Input::FeedMouse({300, 50}, {200, 0});
    Loop::RunFrame(0.16);
    EXPECT_EQ(Input::MousePosition(), Vec2(100, 50));
    EXPECT_FLOAT_EQ(Input::Axis("Vertical"), 1);
    Loop::RunFrame(0.16);
    EXPECT_EQ(Input::MousePosition(), Vec2(300, 50));
    EXPECT_FLOAT_EQ(Input::Axis("Vertical"), 0);
}

// The mouse as a finger and a real finger tell the same story, also when a tap is over within one frame.
TEST(Input, AQuickTapHasABeginningAndAnEnd)
{
    for (const bool isMouse : {true, false}) {
        Input::SetMouseIsFinger(true); // as in touch play
        if (isMouse) {
            Input::FeedMouse({30, 40}, {0, 0});
            Input::FeedKey(Key::MouseLeft, true);
            Input::FeedKey(Key::MouseLeft, false);
        } else {
            Input::FeedTouch(5, Touch::Phase::Began, {30, 40});
            Input::FeedTouch(5, Touch::Phase::Ended, {31, 40});
        }
        Loop::RunFrame(0.02);
        ASSERT_EQ(Input::Touches().size(), 1u);
        EXPECT_EQ(Input::Touches()[0].phase, Touch::Phase::Began);
        EXPECT_TRUE(Input::WentDown(Key::MouseLeft));
        Loop::RunFrame(0.02);
        ASSERT_EQ(Input::Touches().size(), 1u);
        EXPECT_EQ(Input::Touches()[0].phase, Touch::Phase::Ended);
        Loop::RunFrame(0.02);
        EXPECT_TRUE(Input::Touches().empty());
    }
    Input::SetMouseIsFinger(false);
}
