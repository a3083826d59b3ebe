#include "engine/prefs/PrefStore.h"

#include "engine/core/Log.h"
#include "engine/prefs/AllOrNothing.h"
#include "engine/prefs/Database.h"

#include <gtest/gtest.h>

#include <bit>
#include <csignal>
#include <fstream>
#include <functional>
#include <limits>
#include <sys/resource.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

void Damage(const fs::path& file)
{
    std::fstream stream(file, std::ios::in | std::ios::out | std::ios::binary);
    stream.seekp(4096); // the header and the table's description stay, the rows are gone
    stream << std::string(4096, 'x');
}

class Saves : public testing::Test {
protected:
    void SetUp() override
    {
        std::string name = fs::temp_directory_path() / "prefs-XXXXXX";
        folder = mkdtemp(name.data());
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
    // Seen from outside while the game plays, as by the next process after a crash.
    int32_t StoredInCopy(const char* key) const
    {
        fs::remove_all(folder / "seen");
        fs::create_directory(folder / "seen");
        for (const char* part : {"", "-wal"}) {
            if (fs::exists(file.string() + part))
                fs::copy_file(file.string() + part, folder / "seen" / ("save.db" + std::string(part)));
        }
        PrefStore other;
        EXPECT_EQ(other.Open(folder / "seen" / "save.db"), PrefOpening::Ready);
        return other.GetInt(key, -1);
    }

    fs::path folder;
    fs::path file;
    Log::Capture log;
};

TEST_F(Saves, EveryValueSurvivesExactly)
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

TEST_F(Saves, OnlyAFrameThatAsksIsCommitted)
{
    PrefStore store;
    ASSERT_EQ(store.Open(file), PrefOpening::Ready);
    store.SetInt("Money", 1);
    store.EndOfFrame();
    EXPECT_EQ(StoredInCopy("Money"), -1);
    store.SetInt("Money", 2);
    store.Save();
    EXPECT_EQ(StoredInCopy("Money"), -1);
    store.EndOfFrame();
    store.CommitNow();
    EXPECT_EQ(StoredInCopy("Money"), 2);
    store.SetInt("Money", 3);
    store.CommitNow();
    EXPECT_EQ(StoredInCopy("Money"), 3);

    const auto written = fs::last_write_time(file.string() + "-wal");
    store.SetInt("Money", 3);
    store.Save();
    store.EndOfFrame();
    store.CommitNow();
    EXPECT_EQ(fs::last_write_time(file.string() + "-wal"), written);
}

TEST_F(Saves, APurchaseWhoseStepFailsLeavesNothing)
{
    PrefStore store;
    ASSERT_EQ(store.Open(file), PrefOpening::Ready);
    store.SetInt("Money", 100);
    const auto buy = [&store](const char* part, int price, bool fails) {
        AllOrNothing purchase(store);
        store.SetInt("Money", store.GetInt("Money") - price);
        store.Save();
        store.CommitNow(); // a step that leaves the scene
        store.SetText(part, "fitted");
        store.Delete("wish");
        if (fails)
            throw std::runtime_error("no such part");
        purchase.Keep();
    };
    store.SetText("wish", "a spoiler");
    EXPECT_THROW(buy("spoiler", 30, true), std::runtime_error);
    EXPECT_EQ(store.GetInt("Money"), 100);
    EXPECT_EQ(store.GetText("wish"), "a spoiler");
    EXPECT_FALSE(store.Has("spoiler"));

    buy("hood", 20, false);
    {
        AllOrNothing bundle(store);
        buy("neon", 10, false);
        EXPECT_THROW(buy("spoiler", 30, true), std::runtime_error);
        EXPECT_EQ(store.GetInt("Money"), 70);
    }
    EXPECT_EQ(store.GetInt("Money"), 80);
    EXPECT_FALSE(store.Has("neon"));
    store.EndOfFrame();
    store.CommitNow();
    EXPECT_EQ(StoredInCopy("Money"), 80);
}

TEST_F(Saves, ASecondPlayerOfOneSaveIsTurnedAway)
{
    PrefStore first;
    ASSERT_EQ(first.Open(file), PrefOpening::Ready);
    PrefStore second;
    EXPECT_EQ(second.Open(file), PrefOpening::InUse);
    EXPECT_TRUE(log.Contains("Another process"));
}

TEST_F(Saves, AFolderIsNoSave)
{
    std::filesystem::create_directory(file);
    EXPECT_EQ(PrefStore().Open(file), PrefOpening::Unreadable);
}

TEST_F(Saves, AnOlderGameLeavesANewerSaveAlone)
{
    StoreMoney(100);
    Database(file, Database::Access::Write).Run("PRAGMA user_version = 2; DROP TABLE prefs");
    const auto written = fs::last_write_time(file);
    PrefStore store;
    store.SetInt("Money", 5);
    EXPECT_EQ(store.Open(file), PrefOpening::TooNew);
    EXPECT_EQ(store.GetInt("Money"), 5);
    EXPECT_TRUE(store.CommitNow()); // to nowhere
    EXPECT_EQ(fs::last_write_time(file), written);
    EXPECT_FALSE(fs::exists(file.string() + ".damaged1"));
    EXPECT_TRUE(log.Contains("written by a newer game"));
}

TEST_F(Saves, TheGoodCopyReplacesADamagedSave)
{
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"rows overwritten", [this] { Damage(file); }},
        {"cut off", [this] { fs::resize_file(file, 5000); }},
        {"no database at all", [this] { std::ofstream(file) << "<html>404</html>"; }},
        {"empty", [this] { fs::resize_file(file, 0); }},
    };
    for (const auto& [name, spoil] : cases) {
        SCOPED_TRACE(name);
        fs::remove_all(folder);
        StoreMoney(100); // a first session has a copy too
        spoil();
        {
            PrefStore store;
            EXPECT_EQ(store.Open(file), PrefOpening::Ready);
            EXPECT_EQ(store.GetInt("Money"), 100);
            EXPECT_EQ(store.TakeDamage(), PrefDamage::Repaired);
        }
        PrefStore store;
        EXPECT_EQ(store.Open(file), PrefOpening::Ready);
        EXPECT_EQ(store.GetInt("Money"), 100);
        EXPECT_EQ(store.TakeDamage(), PrefDamage::None); // it is told once
    }
}

TEST_F(Saves, WhatCantBeReadAnyMoreIsKeptAndTold)
{
    StoreMoney(100);
    Damage(file);
    Damage(file.string() + ".good");
    PrefStore store;
    EXPECT_EQ(store.Open(file), PrefOpening::Ready);
    EXPECT_FALSE(store.Has("Money"));
    EXPECT_EQ(store.TakeDamage(), PrefDamage::Lost);
    EXPECT_TRUE(fs::exists(file.string() + ".damaged1"));
    EXPECT_TRUE(fs::exists(file.string() + ".damaged2"));
}

TEST_F(Saves, WhoeverDeletesTheSaveBetweenSessionsGetsANewGame)
{
    StoreMoney(100);
    fs::remove(file);
    PrefStore store;
    EXPECT_EQ(store.Open(file), PrefOpening::Ready);
    EXPECT_FALSE(store.Has("Money"));
    EXPECT_EQ(store.TakeDamage(), PrefDamage::None);
}

TEST_F(Saves, ASaveThatGoesWhileItIsPlayedIsWrittenAnew)
{
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"deleted", [this] { fs::remove(file); }},
        {"with all that lies beside it", [this] { fs::remove_all(folder); }},
        {"replaced",
         [this] {
             fs::rename(file, folder / "mine.db");
             std::ofstream(file) << "another";
         }},
    };
    for (const auto& [name, takeAway] : cases) {
        for (const bool isChanged : {false, true}) {
            SCOPED_TRACE(testing::Message() << name << (isChanged ? ", then changed" : ""));
            fs::remove_all(folder);
            {
                PrefStore store;
                ASSERT_EQ(store.Open(file), PrefOpening::Ready);
                store.SetInt("Money", 100);
                store.CommitNow();
                store.SetInt("Gems", 3); // with a log, which SQLite would apply to whatever lies there
                store.CommitNow();
                takeAway();
                if (isChanged)
                    store.SetInt("Money", 50);
                EXPECT_TRUE(store.CommitNow());
                EXPECT_TRUE(fs::exists(file));
                PrefStore second;
                EXPECT_EQ(second.Open(file), PrefOpening::InUse);
            }
            PrefStore store;
            ASSERT_EQ(store.Open(file), PrefOpening::Ready);
            EXPECT_EQ(store.GetInt("Money"), isChanged ? 50 : 100);
            EXPECT_EQ(store.GetInt("Gems"), 3);
            EXPECT_EQ(store.TakeDamage(), PrefDamage::None);
        }
    }
}

TEST_F(Saves, AnotherProgramMayChangeRows)
{
    for (const auto& [change, money] : {std::pair("UPDATE prefs SET value = 70 WHERE key = 'Money'", 70),
                                        {"INSERT OR REPLACE INTO prefs VALUES ('Money', 70)", 70},
                                        {"DELETE FROM prefs WHERE key = 'Money'", -1}}) {
        StoreMoney(100);
        Database(file, Database::Access::Write).Run(change);
        PrefStore store;
        ASSERT_EQ(store.Open(file), PrefOpening::Ready);
        EXPECT_EQ(store.GetInt("Money", -1), money) << change;
        EXPECT_EQ(store.TakeDamage(), PrefDamage::None) << change;
    }
}

TEST_F(Saves, AValueThatNoKeyCanHoldReadsAsAbsent)
{
    StoreMoney(100);
    Database(file, Database::Access::Write)
        .Run("INSERT INTO prefs VALUES ('too large', 3000000000), ('blob', x'00ff')");
    PrefStore store;
    ASSERT_EQ(store.Open(file), PrefOpening::Ready);
    EXPECT_EQ(store.GetInt("Money"), 100);
    EXPECT_FALSE(store.Has("too large"));
    EXPECT_FALSE(store.Has("blob"));
}

TEST_F(Saves, ASaveThatForbidsWritingIsReplacedWithAllItHolds)
{
    StoreMoney(100);
    std::fstream(file, std::ios::in | std::ios::out | std::ios::binary).seekp(18) << '\x07'; // its format
    {
        PrefStore store;
        ASSERT_EQ(store.Open(file), PrefOpening::Ready);
        store.SetInt("Gems", 3);
        EXPECT_TRUE(store.CommitNow());
    }
    PrefStore store;
    ASSERT_EQ(store.Open(file), PrefOpening::Ready);
    EXPECT_EQ(store.GetInt("Money"), 100);
    EXPECT_EQ(store.GetInt("Gems"), 3);
    EXPECT_TRUE(fs::exists(file.string() + ".damaged1"));
}

// A limit on the size of files refuses writes just as a full disk does.
TEST_F(Saves, AFullDiskIsReportedAndTheChangesAreKept)
{
    PrefStore store;
    ASSERT_EQ(store.Open(file), PrefOpening::Ready);
    store.SetInt("Money", 100);
    ASSERT_TRUE(store.CommitNow());
    store.SetInt("Money", 90);
    ASSERT_TRUE(store.CommitNow()); // the first commit makes the file, and this one its log

    std::signal(SIGXFSZ, SIG_IGN);
    rlimit former;
    getrlimit(RLIMIT_FSIZE, &former);
    const rlimit full{fs::file_size(file.string() + "-wal") + 1000, former.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    store.SetInt("Money", 60);
    store.SetText("carName_7", std::string(10000, 'x'));
    EXPECT_FALSE(store.CommitNow());
    store.SetInt("Money", 50);
    EXPECT_FALSE(store.CommitNow());
    EXPECT_EQ(store.GetInt("Money"), 50);
    setrlimit(RLIMIT_FSIZE, &former);

    store.Save();
    EXPECT_TRUE(store.CommitNow());
    Log::DeliverQueued();
    EXPECT_TRUE(log.Contains("can't be written"));
    EXPECT_TRUE(log.Contains("written again"));
}

TEST_F(Saves, AReadOnlyFolderLetsTheGamePlay)
{
    StoreMoney(100);
    fs::permissions(file, fs::perms(0444));
    fs::permissions(folder, fs::perms(0555));
    const uid_t user = geteuid();
    if (user == 0)
        ASSERT_EQ(seteuid(65534), 0); // nothing is read-only to root
    {
        PrefStore store;
        EXPECT_EQ(store.Open(file), PrefOpening::Ready);
        EXPECT_EQ(store.GetInt("Money"), 100);
        store.SetInt("Money", 50);
        EXPECT_FALSE(store.CommitNow());
        EXPECT_EQ(store.GetInt("Money"), 50);
    }
    ASSERT_EQ(seteuid(user), 0);
    fs::permissions(folder, fs::perms::owner_all);
}

}
