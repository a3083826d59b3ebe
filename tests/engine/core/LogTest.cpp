#include "engine/core/Log.h"

#include <gtest/gtest.h>
#include <stdexcept>
#include <thread>

TEST(Log, ListenersHearEveryLineEvenWhenNothingIsPrinted)
{
    Log::Capture capture;
    Log::SetOutput(false);
    Log::Info("{} of {}", 3, 7);
    Log::Warning("a player's {text}");
    Log::Exception("Wallet.Update", std::runtime_error("no money"));
    Log::Exception("Wallet.Update", std::make_exception_ptr(5));
    Log::SetOutput(true);

    ASSERT_EQ(capture.Lines().size(), 4u);
    EXPECT_EQ(capture.Lines()[0].message, "3 of 7");
    EXPECT_EQ(capture.Lines()[1].message, "a player's {text}");
    EXPECT_EQ(capture.Lines()[2].type, Log::Type::Exception);
    EXPECT_EQ(capture.Lines()[2].message, "no money");
    EXPECT_EQ(capture.Lines()[2].place, "Wallet.Update");
    EXPECT_EQ(capture.Lines()[3].message, "unknown exception");
}

TEST(Log, LinesOfOtherThreadsWaitForTheMainThread)
{
    Log::Capture capture;
    std::thread([] { Log::Error("disk full"); }).join();
    EXPECT_FALSE(capture.Contains("disk full"));
    Log::DeliverQueued();
    EXPECT_TRUE(capture.Contains("disk full"));
}

TEST(Log, AListenerMayWriteThrowAndRemoveItself)
{
    Log::Capture capture;
    int calls = 0;
    int id = 0;
    id = Log::AddListener([&](const Log::Line&) {
        ++calls;
        Log::RemoveListener(id);
        Log::Info("from the listener");
        throw std::runtime_error("failed");
    });
    Log::Info("first");
    EXPECT_FALSE(capture.Contains("from the listener"));
    Log::DeliverQueued();
    EXPECT_TRUE(capture.Contains("from the listener"));
    EXPECT_EQ(calls, 1);
}
