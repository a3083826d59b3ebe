// Saves of a first session in which up to 40 bytes have changed, wherever they lie.
// BM_DAMAGES=2000 damages them more often than the usual run.
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/prefs/PrefFile.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// All rows tell the same number, and one is longer than a page.
PrefValues RowsAfter(int32_t trade)
{
    PrefValues rows;
    for (int car = 0; car < 100; ++car)
        rows.emplace("carPrice_" + std::to_string(car), trade);
    rows.emplace("MyGarageCars", std::string(9000, char('0' + trade)));
    rows.emplace("DayTime", float(trade) / 3);
    return rows;
}

void CopySave(const fs::path& from, const fs::path& to, bool withGoodCopy)
{
    fs::remove_all(to);
    fs::create_directory(to);
    for (const std::string part : {"", "-wal", ".good"})
        if (fs::exists(from / ("save.db" + part)) && (withGoodCopy || part != ".good"))
            fs::copy_file(from / ("save.db" + part), to / ("save.db" + part));
}

void ChangeBytes(const fs::path& file, Random& random)
{
    std::fstream stream(file, std::ios::in | std::ios::out | std::ios::binary);
    const int size = int(fs::file_size(file));
    for (int left = 1 + random.Below(40); left > 0; --left)
        stream.seekp(random.Below(size)) << char(random.Below(256));
}

}

TEST(PrefDamage, CostsAMinuteAtMostOrIsTold)
{
    std::string name = fs::temp_directory_path() / "damage-XXXXXX";
    const fs::path folder = mkdtemp(name.data());
    fs::create_directory(folder / "played");
    {
        PrefFile save(folder / "played/save.db");
        ASSERT_EQ(save.Open(), PrefOpening::Ready);
        save.Write(RowsAfter(1));
        save.Write(RowsAfter(2));
        CopySave(folder / "played", folder / "crashed", true);
        ASSERT_TRUE(fs::exists(folder / "crashed/save.db-wal"));
    }
    const char* wanted = std::getenv("BM_DAMAGES");
    const int tries = wanted ? std::atoi(wanted) : 100;
    Log::SetOutput(false);
    Random random(9);
    for (int i = 0; i < tries && !testing::Test::HasFailure(); ++i) {
        const bool hasCrashed = random.Below(2) == 1, hasGoodCopy = random.Below(2) == 1;
        const fs::path file = folder / "damaged/save.db";
        CopySave(folder / (hasCrashed ? "crashed" : "played"), folder / "damaged", hasGoodCopy);
        ChangeBytes(file.string() + (hasCrashed && random.Below(2) == 1 ? "-wal" : ""), random);
        SCOPED_TRACE(testing::Message() << "try " << i << (hasCrashed ? ", crashed" : "")
                                        << (hasGoodCopy ? ", with a good copy" : ""));
        PrefFile save(file);
        ASSERT_EQ(save.Open(), PrefOpening::Ready);
        const PrefValues& rows = save.Contents();
        const PrefValues last = RowsAfter(2);
        if (save.Damage() == PrefDamage::Partly) {
            EXPECT_FALSE(hasGoodCopy);
            EXPECT_GT(std::ranges::count_if(rows, [&](const auto& row) { return last.contains(row.first); }),
                      50);
        } else {
            // A log whose last place is damaged looks like one that was being written.
            EXPECT_TRUE(rows == last || (hasCrashed && rows == RowsAfter(1)));
        }
        EXPECT_EQ(fs::exists(file.string() + ".damaged1"), save.Damage() != PrefDamage::None);
    }
    Log::SetOutput(true);
    fs::remove_all(folder);
}
