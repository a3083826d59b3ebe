#include "Fixture.h"
#include "economy/CarValueV2.h"
#include "economy/ServicesV2.h"

using namespace Economy;

// A car that every price below is known for: the model costs 16000 at most.
static const CarStateV2 Used = {PartsV2::All(0.4), PartsV2::All(0.2), 0.5, 0.1, 0};

using CarValues = EconomyTest;

TEST_F(CarValues, FollowsTheCondition)
{
    EXPECT_NEAR(Used.Condition(), 0.7, 1e-12);
    EXPECT_NEAR(CarValueV2::Value(profile, 16000, Used), 13872, 1e-8);
    EXPECT_EQ(CarValueV2::Ask(profile, 16000, Used), 13600);
    EXPECT_EQ(CarValueV2::Ask(profile, 16000, {}), 16000);
}

TEST_F(CarValues, RoundsToTheEvenStepAndStaysInRange)
{
    const std::tuple<double, int32_t, int32_t> cases[] = {
        {125, 10, 120}, {135, 10, 140}, {2.5, 1, 2}, {3.5, 0, 4}, {-125, 10, -120}, {1e12, 10, 2147483647}};
    for (const auto& [value, step, rounded] : cases)
        EXPECT_EQ(CarValueV2::Round(value, step), rounded) << value;
}

TEST_F(CarValues, WearsWithTimeCrashesAndDistance)
{
    EXPECT_NEAR(CarValueV2::DirtNow(profile, 0.2, 0, 600, false), 0.62, 1e-12);
    EXPECT_NEAR(CarValueV2::DirtNow(profile, 0.2, 0, 600, true), 0.8, 1e-12);
    EXPECT_EQ(CarValueV2::DirtNow(profile, 0.2, 600, 0, false), 0.2);
    EXPECT_EQ(CarValueV2::DirtNow(profile, 0.2, 0, 1e6, false), 1);

    const std::pair<double, double> crashes[] = {{40, 0}, {50, 0.25}, {75, 0.5}, {100, 1}, {200, 1}};
    for (const auto& [kmh, damage] : crashes)
        EXPECT_EQ(CarValueV2::CrashDamage(profile, kmh, 0), damage) << kmh;

    CarStateV2 state;
    state.body.hood = 0.9;
    EXPECT_NEAR(CarValueV2::Crash(state, PartsV2::Hood, 0.25), 0.0125, 1e-12);
    EXPECT_EQ(state.body.hood, 1);
    EXPECT_NEAR(CarValueV2::FuelUsed(profile, 50, 0), 1, 1e-12);
}

TEST_F(CarValues, PricesTheWork)
{
    EXPECT_EQ(ServicesV2::Repair(profile, 16000, Used.body), 1280);
    EXPECT_EQ(ServicesV2::RepairSeconds(profile, Used.body), 240);
    EXPECT_EQ(ServicesV2::TouchUp(profile, 16000, Used.coat), 160);
    EXPECT_EQ(ServicesV2::Refuel(profile, Used.fuel), 80);
    EXPECT_EQ(ServicesV2::Tow(profile, 16000), 240);
    EXPECT_EQ(ServicesV2::FullRepaint(profile, 16000, Used.dirt), 2400);
    EXPECT_EQ(ServicesV2::FullRepaint(profile, 16000, 0.21), 2400 + 2 * 340);

    CarStateV2 repainted = Used;
    repainted.SetPaint(0);
    repainted.dirt = 0;
    repainted.bonus += ServicesV2::FullRepaintBonus(profile, 16000);
    EXPECT_NEAR(CarValueV2::Value(profile, 16000, repainted), 16884, 1e-8);
}

TEST_F(CarValues, PricesSpeedAndVouchers)
{
    EXPECT_EQ(ServicesV2::SpeedUpGems(profile, 30, 120), 6);
    EXPECT_EQ(ServicesV2::SpeedUpGems(profile, 30, 0), 0);
    const std::pair<int32_t, int32_t> repairs[] = {
        {4800, 1}, {4801, 2}, {80000, 11}, {160001, 20}, {9999999, 50}};
    for (const auto& [price, vouchers] : repairs)
        EXPECT_EQ(ServicesV2::Vouchers(profile.vouchers.repair, price), vouchers) << price;
    EXPECT_EQ(ServicesV2::Vouchers({}, 5), 1);
}
