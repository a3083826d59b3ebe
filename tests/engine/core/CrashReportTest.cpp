// A crash says on the console which callback ran and in which line, and still ends the process as a crash.
#include "engine/core/CrashReport.h"

#include "engine/core/Component.h"
#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/core/Scene.h"
#include "engine/core/SceneObject.h"

#include <gtest/gtest.h>

#include <csignal>
#include <stdexcept>
#include <thread>

namespace {

class Clumsy final : public Component {
    MEMBERS_BY_NAME

public:
    std::function<void()> action;

protected:
    void OnFrame() override { action(); }
};

void Fall()
{
    *static_cast<volatile int*>(nullptr) = 1;
}

void ThrowElsewhere()
{
    // An exception that leaves a thread's function can't be caught by whoever joins it. It calls
    // std::terminate, which ends the process with SIGABRT.
    std::thread([] { throw std::runtime_error("no wheels"); }).join();
}

void PlayClumsily(void (*action)())
{
    CrashReport::Begin();
    SceneObject::Create("Clown")->Add<Clumsy>()->action = action;
    Loop::RunFrame(0.1);
    Loop::RunFrame(0.1);
}

}

KIND(Clumsy, Component) {}

TEST(CrashReport, NamesTheCallbackAndTheLine)
{
    struct sigaction current = {};
    // With no new action given, this only asks for the current one and changes nothing.
    sigaction(SIGSEGV, nullptr, &current);
    if (current.sa_handler != SIG_DFL)
        GTEST_SKIP() << "a sanitizer reports crashes itself";
    // The pattern ends in the first digit of the line, so the faulting statements in Fall and
    // ThrowElsewhere both have to stay in lines of this file whose numbers begin with 3.
    EXPECT_EXIT(PlayClumsily(&Fall), testing::KilledBySignal(SIGSEGV),
                "Segmentation fault, in Clumsy.OnFrame\n(.*\n)*.*CrashReportTest.cpp:3");
    EXPECT_EXIT(PlayClumsily(&ThrowElsewhere), testing::KilledBySignal(SIGABRT),
                "no wheels\n(.*\n)*.*CrashReportTest.cpp:3");
}
