// Routines and delayed calls: what may cut them short, and what may not.
#include "engine/core/Clock.h"
#include "engine/core/Later.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"

#include <gtest/gtest.h>

#include <thread>

namespace {

struct CleanUp {
    std::string& log;
    ~CleanUp() { log += "clean "; }
};
struct StopAtEnd {
    RoutineHandle& other;
    ~StopAtEnd() { other.Stop(); }
};

class Door : public Component {
    MEMBERS_BY_NAME

public:
    std::string log;

    Routine Open()
    {
        const CleanUp cleanUp{log};
        log += "a ";
        co_await Wait::Frame();
        log += "b ";
        co_await Wait::Seconds(1);
        log += "c ";
        co_await Knock();
        log += "e ";
    }
    Routine Knock()
    {
        co_await Wait::RealSeconds(0);
        log += "d ";
    }
    Routine HideThenGoOn()
    {
        co_await Wait::Frame();
        Object().SetActive(false);
        log += "went on ";
        co_await Wait::Frame();
        log += "never ";
    }
    Routine Fail()
    {
        co_await FailInside();
        log += "never ";
    }
    Routine FailInside()
    {
        co_await Wait::Frame();
        throw std::runtime_error("stuck");
    }
    Routine WaitFor(RoutineHandle other, const bool* isReady)
    {
        co_await Wait::For(other);
        log += "other ended ";
        co_await Wait::Until([isReady] { return *isReady; });
        log += "ready ";
    }
    Routine Tick()
    {
        while (true) {
            log += "tick ";
            co_await Wait::Frame();
        }
    }
    Routine StopAnother(RoutineHandle* other)
    {
        const StopAtEnd stop{*other};
        co_await Wait::Seconds(1);
    }
    Routine HideWhen(const bool* isReady, std::string last)
    {
        co_await Wait::Until([this, isReady, last] {
            if (*isReady)
                Object().SetActive(false);
            log = last; // what the condition holds must still be there
            return *isReady;
        });
        log += "never ";
    }
    Routine Use(Later<int> answer)
    {
        co_await Wait::For(answer);
        log += answer.IsCancelled() ? "cancelled " : "answered ";
        log += std::to_string(answer.Value()) + " ";
    }
    void Ring() { log += "ring "; }
    void Knocked() { log += "knocked "; } // listed nowhere

    std::function<void()> onNextFrame;

protected:
    void OnFrame() override
    {
        if (onNextFrame)
            std::exchange(onNextFrame, nullptr)();
    }
};

Door* MakeDoor()
{
    return SceneObject::Create("door")->Add<Door>();
}

void RunFrames(int count, double seconds = 0.1)
{
    for (int i = 0; i < count; ++i)
        Loop::RunFrame(seconds);
}

}

KIND(Door, Component)
{
    OPERATION(Ring);
}

TEST(Routine, RunsStepByStepAndCleansUp)
{
    Door* door = MakeDoor();
    const RoutineHandle routine = door->StartRoutine(door->Open());
    EXPECT_EQ(door->log, "a ");
    RunFrames(1);
    EXPECT_EQ(door->log, "a b ");
    Clock::SetScale(0.000001f);
    RunFrames(20);
    EXPECT_EQ(door->log, "a b ");
    Clock::SetScale(1);
    RunFrames(10);
    EXPECT_EQ(door->log, "a b c ");
    RunFrames(1);
    EXPECT_EQ(door->log, "a b c d e clean ");
    EXPECT_TRUE(routine.IsDone());
}

TEST(Routine, EndsWithDeactivationButNotWithItsComponentsSwitch)
{
    Door* door = MakeDoor();
    door->StartRoutine(door->Open());
    door->SetEnabled(false);
    RunFrames(1);
    EXPECT_EQ(door->log, "a b ");
    door->Object().SetActive(false);
    EXPECT_EQ(door->log, "a b clean ");
    door->Object().SetActive(true);
    RunFrames(20);
    EXPECT_EQ(door->log, "a b clean ");

    door->log.clear();
    door->StartRoutine(door->HideThenGoOn());
    RunFrames(3);
    EXPECT_EQ(door->log, "went on ");
}

TEST(Routine, AllEndWhereTheCleanUpOfOneStopsAnother)
{
    Door* door = MakeDoor();
    door->StartRoutine(door->Tick());
    RoutineHandle second = door->StartRoutine(door->Tick());
    door->StartRoutine(door->StopAnother(&second));
    door->Object().SetActive(false);
    EXPECT_EQ(Routines::Count(), 0u);
}

TEST(Routine, WaitsForTheNextFrameAlsoWhenAFrameStartsIt)
{
    Door* door = MakeDoor();
    door->onNextFrame = [door] {
        door->StartRoutine(door->Tick());
        door->StartRoutine(door->Knock());
    };
    RunFrames(1);
    EXPECT_EQ(door->log, "tick ");
    RunFrames(1);
    EXPECT_EQ(door->log, "tick tick d ");
}

TEST(Routine, WaitsForOthersAndConditionsAndSurvivesFailures)
{
    Door* door = MakeDoor();
    bool isReady = false;
    RoutineHandle knocking = door->StartRoutine(door->Fail());
    door->StartRoutine(door->WaitFor(knocking, &isReady));
    RunFrames(2);
    EXPECT_EQ(door->log, "other ended ");
    isReady = true;
    RunFrames(1);
    EXPECT_EQ(door->log, "other ended ready ");
    EXPECT_EQ(Routines::Count(), 0u);
}

TEST(Routine, MayBeEndedByItsOwnCondition)
{
    Door* door = MakeDoor();
    bool isReady = false;
    const std::string text = "a text too long to be kept in the string itself";
    door->StartRoutine(door->HideWhen(&isReady, text));
    RunFrames(1);
    isReady = true;
    RunFrames(2);
    EXPECT_EQ(door->log, text);
    EXPECT_EQ(Routines::Count(), 0u);
}

TEST(Routine, TakesWhatArrivesFromElsewhere)
{
    Door* door = MakeDoor();
    const Log::Capture log;
    const Later<int> value, failure, cancelled;
    for (const Later<int>& each : {value, failure, cancelled})
        door->StartRoutine(door->Use(each));
    RunFrames(1);
    EXPECT_EQ(door->log, "");

    std::jthread([value] {
        value.Deliver(7);
        value.Fail("too late");
    }).join();
    RunFrames(1);
    EXPECT_EQ(door->log, "answered 7 ");
    failure.Fail("no answer");
    cancelled.Cancel();
    RunFrames(1);
    EXPECT_EQ(door->log, "answered 7 answered cancelled ");
    EXPECT_TRUE(log.Contains("no answer"));
    EXPECT_EQ(Routines::Count(), 0u);
}

TEST(DelayedCalls, SurviveDeactivationAndDieWithTheComponent)
{
    Door* door = MakeDoor();
    door->CallLater("Ring", 0.25f);
    door->CallLater("Ring", 0.45f); // the same one may be pending twice
    door->Object().SetActive(false);
    RunFrames(4);
    EXPECT_EQ(door->log, "ring ");
    RunFrames(4);
    EXPECT_EQ(door->log, "ring ring ");

    door->CallRepeatedly("Ring", 0, 0.2f);
    RunFrames(5);
    EXPECT_EQ(door->log, "ring ring ring ring ring ");
    door->CancelCalls("Ring");
    EXPECT_FALSE(door->IsCallPending("Ring"));

    door->CallLater(&Door::Ring, 0.1f); // the same operation, whichever way it is named
    door->CallLater(&Door::Knocked, 0.1f);
    EXPECT_TRUE(door->IsCallPending("Ring"));
    door->CancelCalls("Ring");
    door->log.clear();
    RunFrames(2);
    EXPECT_EQ(door->log, "knocked ");

    door->CallRepeatedly("Ring", 0, 0.1f);
    const std::string before = door->log;
    door->Destroy();
    EXPECT_EQ(door->log, before);
    RunFrames(3);
}
