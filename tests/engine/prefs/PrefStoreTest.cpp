#include "engine/prefs/PrefStore.h"

#include "engine/core/Log.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <csignal>
#include <fstream>
#include <limits>
#include <sys/resource.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

class PrefStoreTest : public testing::Test {
protected:
    void SetUp() override
    {
        char name[] = "/tmp/prefs-XXXXXX";
        folder = mkdtemp(name);
        file = folder / "save.db";
    }
    void TearDown() override { fs::remove_all(folder); }

    void StoreMoney(int32_t money) const
    {
        PrefStore store;
        ASSERT_EQ(store.Open(file), PrefOpening::Ready);
        store.SetInt("Money", money);
    }
    int32_t StoredMoney() const
    {
        PrefStore store;
        EXPECT_EQ(store.Open(file), PrefOpening::Ready);
        return store.GetInt("Money", -1);
    }

    fs::path folder;
    fs::path file;
    Log::Capture log;
};

TEST_F(PrefStoreTest, EveryValueSurvivesExactly)
{
    const std::string oddKey = "'; DROP TABLE prefs; -- " + std::string("\0x", 2);
    const std::string oddText = "naïve \xff\"" + std::string("\0end", 4);
    const std::vector<float> floats{0.1f,
                                    -0.0f,
                                    std::numeric_limits<float>::denorm_min(),
                                    std::numeric_limits<float>::max(),
                                    -std::numeric_limits<float>::infinity(),
                                    std::numeric_limits<float>::quiet_NaN()};
    {
        PrefStore store;
        ASSERT_EQ(store.Open(file), PrefOpening::Ready);
        store.SetText(oddKey, oddText);
        store.SetText("empty", "");
        store.SetInt("lowest", std::numeric_limits<int32_t>::min());
        for (size_t i = 0; i < floats.size(); ++i)
            store.SetFloat("float" + std::to_string(i), floats[i]);
        store.SetInt("changes type", 5);
        store.SetText("changes type", "five");
        store.SetInt("deleted", 1);
        EXPECT_TRUE(store.CommitNow());
        store.Delete("deleted");
        store.Delete("never there");
    }
    PrefStore store;
    ASSERT_EQ(store.Open(file), PrefOpening::Ready);
    EXPECT_EQ(store.GetText(oddKey), oddText);
    EXPECT_TRUE(store.Has("empty"));
    EXPECT_EQ(store.GetText("empty", "fallback"), "");
    EXPECT_EQ(store.GetInt("lowest"), std::numeric_limits<int32_t>::min());
    for (size_t i = 0; i < floats.size(); ++i)
        EXPECT_EQ(std::bit_cast<uint32_t>(store.GetFloat("float" + std::to_string(i), 7)),
                  std::bit_cast<uint32_t>(floats[i]));
    EXPECT_EQ(store.GetInt("changes type", -1), -1);
    EXPECT_EQ(store.GetText("changes type"), "five");
    EXPECT_FALSE(store.Has("deleted"));
    EXPECT_EQ(store.GetFloat("deleted", 0.5f), 0.5f);

    store.DeleteAll();
    EXPECT_FALSE(store.Has("lowest"));
}

TEST_F(PrefStoreTest, OnlyAFrameThatAsksIsCommitted)
{
    // Seen from outside, like the next process after a crash would.
    const auto stored = [this] {
        fs::remove_all(folder / "seen");
        fs::create_directory(folder / "seen");
        for (const char* part : {"", "-wal"}) {
            if (fs::exists(file.string() + part))
                fs::copy_file(file.string() + part, folder / "seen" / ("save.db" + std::string(part)));
        }
        PrefStore other;
        EXPECT_EQ(other.Open(folder / "seen" / "save.db"), PrefOpening::Ready);
        return other.GetInt("Money", -1);
    };
    PrefStore store;
    ASSERT_EQ(store.Open(file), PrefOpening::Ready);
    store.SetInt("Money", 1);
    store.EndOfFrame();
    EXPECT_EQ(stored(), -1);
    store.SetInt("Money", 2);
    store.Save();
    EXPECT_EQ(stored(), -1);
    store.EndOfFrame();
    store.CommitNow();
    EXPECT_EQ(stored(), 2);
    store.SetInt("Money", 3);
    store.CommitNow();
    EXPECT_EQ(stored(), 3);

    const auto written = fs::last_write_time(file.string() + "-wal");
    store.SetInt("Money", 3);
    store.Save();
    store.EndOfFrame();
    store.CommitNow();
    EXPECT_EQ(fs::last_write_time(file.string() + "-wal"), written);
}

TEST_F(PrefStoreTest, ASecondPlayerOfOneSaveIsTurnedAway)
{
    PrefStore first;
    ASSERT_EQ(first.Open(file), PrefOpening::Ready);
    PrefStore second;
    EXPECT_EQ(second.Open(file), PrefOpening::InUse);
    EXPECT_TRUE(log.Contains("Another process"));
}

}
