// Every number that tunes the second economy, with its default.
//
// Overrides and the rules name a value by its path from the root, as "market.spawn.damage"; the tables in
// ProfileFields.h hold those names. A range is an array with its low and high end first. Shares run from 0
// to 1; what a price or rate is "of max" is a share of the model's maximum price. Weekdays are the game day
// modulo 7: 0 is a Sunday.
#pragma once

#include "economy/MarketLocation.h"
#include "economy/TierV2.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Economy {

using VoucherTable = std::vector<std::vector<int32_t>>; // rows of the highest service price and its vouchers

std::vector<int32_t> DefaultLevelCurve();
VoucherTable RepairVoucherTable();
VoucherTable PaintVoucherTable();
VoucherTable WashVoucherTable();

// The wallet of a new game.
struct StartValues {
    int32_t coins = 19200; // coins
    int32_t gems = 200;    // gems
};

struct TimeValues {
    double speed = 30;         // game seconds per second
    int32_t dayStart = 6;      // hour of sunrise; markets without hours of their own open
    int32_t dayEnd = 23;       // hour of sunset; they close
    int32_t tutorialHold = 22; // hour at which the tutorial's first steps hold the clock
    int32_t tutorialDays = 2;
    std::vector<double> tutorialDay1 = {10.722222222222221, 11, 15.722222222222221, 22}; // hours, later steps
};

struct ValueValues {
    double floor = 0.51;           // of max, in the worst condition
    double conditionWeight = 0.51; // of max, what the best condition adds
    int32_t tutorialMin = 8000;    // coins; no car is worth less during the tutorial
};

struct AskValues {
    double floor = 0.5;           // of max
    double conditionWeight = 0.5; // of max
    int32_t round = 10;           // coins
};

struct WearValues {
    double dirtPerHourParked = 0.042; // per game hour
    double dirtPerHourDriving = 0.06;
    double fuelPerKm = 0.02;    // of the tank
    double crashMinKmh = 50;    // slower crashes do no damage
    double crashPartDamage = 1; // to one part, from twice that speed on
};

// Weights of the tiers from A up.
struct TierOdds {
    std::vector<double> town = {55, 15, 15, 10, 5};
    std::vector<double> main = {45, 15, 15, 15, 10};
    std::vector<double> city = {20, 25, 25, 15, 15};
    std::vector<double> scrapyard = {35, 20, 15, 15, 15};
    std::vector<double> hillScrapyard = {20, 20, 20, 20, 20};
    std::vector<double> highlands = {0, 0, 15, 25, 40, 0, 20};
    std::vector<double> other = {20, 20, 25, 20, 15};
};

struct SealedOdds {
    std::vector<double> town = {60, 15, 15, 6, 2, 3};
    std::vector<double> city = {60, 15, 15, 6, 2, 3};
    std::vector<double> main = {55, 10, 20, 7, 3, 5};
    std::vector<double> scrapyard = {65, 18, 10, 4, 1, 2};
    std::vector<double> highlands = {55, 10, 20, 7, 3, 5};
};

// Weekdays with a tent.
struct SealedDays {
    std::vector<int32_t> scrapyard = {0};
    std::vector<int32_t> town = {1};
    std::vector<int32_t> main = {2};
    std::vector<int32_t> city = {4};
    std::vector<int32_t> highlands = {5};
};

struct SealedGems {
    int32_t scrapyard = 300; // gems
    int32_t town = 400;      // gems
    int32_t main = 500;      // gems
    int32_t city = 400;      // gems
    int32_t highlands = 600; // gems
};

// The tent with a mystery car.
struct SealedTent {
    int32_t minLevel = 7; // level
    int32_t fromDay = 2;
    SealedDays days;
    SealedGems gems;
    double adDiscount = 0.05;
};

// The least and most cars a day.
struct PerMarketRange {
    std::vector<int32_t> town = {8, 8};
    std::vector<int32_t> main = {10, 12};
    std::vector<int32_t> city = {9, 9};
    std::vector<int32_t> scrapyard = {2, 3};
    std::vector<int32_t> highlands = {8, 8};
};

// Weekdays on which a place is open; the others open every day.
struct MarketDays {
    std::vector<int32_t> main = {0, 2, 4, 5};
    std::vector<int32_t> city = {0, 2, 4, 5};
    std::vector<int32_t> highlands = {5, 6};
    std::vector<int32_t> auction = {1, 3, 6};
};

// Opening and closing hour.
struct MarketHours {
    std::vector<int32_t> main = {6, 20};
    std::vector<int32_t> city = {10, 22};
};

// The condition of the cars on the markets.
struct SpawnState {
    std::vector<double> damage = {0.3, 0.9};
    std::vector<double> paint = {0.2, 0.8};
    std::vector<double> fuel = {0, 1}; // missing
    std::vector<double> dirt = {0, 1};
    std::vector<int32_t> km = {1000, 320000};
    double damageAllPartsAt = 0.41; // the mean damage from which no part is whole
    double paintAllPartsAt = 0.72;
};

// The car that the town's market may add for beginners.
struct StarterCar {
    double chance = 0; // per day
    int32_t slot = 1;  // in the catalogue
    std::vector<int32_t> km = {300000, 340000};
    double fuel = 0; // missing
    double dirt = 1;
};

struct MarketValues {
    TierOdds tierOdds;
    SealedOdds sealedOdds;
    SealedTent sealedCar;
    std::vector<int32_t> sealedBandEdges = {40000, 160000, 800000, 2400000}; // coins
    PerMarketRange carsPerDay;
    MarketDays days;
    MarketHours hours;
    SpawnState spawn;
    StarterCar starter;
};

// Bargaining with a seller.
struct BuyValues {
    double sliderMinOfAsk = 0.8;     // the lowest offer, of the asking price
    double freeOfferMinChance = 0.8; // offers as likely as this cost no gems
    double makeOfferGemsPerD = 62;   // gems, per missing chance
    double guaranteedGemsPerD = 94;  // gems, per missing chance
    int32_t maxRefusals = 3;
    double adDiscount = 0.05;
    double locationChanceMult = 1;
};

// Bargaining with a buyer.
struct SellValues {
    std::vector<double> fairByTier = {1.3, 1.25, 1.2, 1.15, 1.1}; // fair price, of the value
    std::vector<double> acceptByTier = {1.15, 1.125, 1.1, 1.075, 1.05};
    double firstOfferFactor = 0.987;
    double maxMarkup = 1.4;      // the highest price asked, of the first offer
    double refusePenalty = 0.15; // chance lost with each refusal
    double exponent = 1.36;
    double capOfListing = 0.915;
    double aboveMaxSlope = 1.1;
    int32_t maxRefusals = 3;
    double noClientAboveValue = 1.35;
};

// How soon buyers come.
struct ClientValues {
    int32_t spawnSec = 60;
    int32_t earlyDays = 4;
    int32_t fastDay = 1;
    double greatPriceFactor = 0.5;
    double badPriceFactor = 1.25;
    double goodPriceMaxOfValue = 1.2;
    double premiumSellerFactor = 0.9;
    int32_t earlySpawnSec = 30;
    int32_t leaveSec = 120;
    int32_t firstSaleSec = 1;
    double lastHour = 23;
    int32_t instantGems = 20;    // gems
    int32_t friendlySales = 1;   // so many first sales begin with a friendly offer
    double friendlyMargin = 0.1; // over the car's cost
};

// Prices of work on one part, of max for a dial of 1.
struct PartRates {
    double hood = 0;
    double trunk = 0;
    double bumper = 0;
    double door = 0;
};

struct PartRateValues {
    PartRates rate;
    int32_t secPerPart = 0;
};

struct RepaintValues {
    double rate = 0.15; // of max
    int32_t sec = 150;
    double cleanupMult = 2;      // washes that a dirty car needs before
    double cleanupDirtMin = 0.2; // dirtier cars need them
    double valueBonus = 0.15;    // of max
};

struct WashValues {
    double base = 320;   // coins
    double rate = 0.001; // of max
    int32_t sec = 120;
    double dirtMin = 0.05;
};

struct RustValues {
    double rate = 0.35; // of max
    int32_t sec = 240;
};

struct SpeedUpValues {
    int32_t gems = 20; // gems, for a whole job
};

// Steps of computed prices.
struct PriceValues {
    int32_t round = 10;   // coins
    int32_t gemRound = 2; // gems
};

struct TowValues {
    double base = 160;   // coins
    double rate = 0.005; // of max
    int32_t gems = 20;   // gems
};

struct WreckValues {
    int32_t towGems = 60;            // gems
    int32_t towSelfCost = 800;       // coins
    double askMin = 0.3;             // of max
    double askMax = 0.35;            // of max
    double scrapRate = 0.5;          // of the price paid
    double estimatedRepairs = 0.508; // of max
    double fuel = 0.75;              // missing
    std::vector<int32_t> km = {150000, 385000};
};

struct TravelValues {
    int32_t busCost = 80;  // coins
    int32_t taxiGems = 20; // gems
};

struct FuelValues {
    int32_t fullTankCost = 160; // coins
};

// What falls due each night.
struct BillValues {
    int32_t perCar = 160;                                    // coins
    double salesTax = 0.02;                                  // of the day's sales
    std::vector<int32_t> officeRent = {160, 240, 560, 1120}; // coins, by office level
    double adDiscount = 0.1;
    int32_t graceDays = 2;
    int32_t reliefDays = 2; // first days without bills
};

struct AuctionValues {
    double startRate = 0.5;        // of max
    int32_t firstTicketCost = 800; // coins
    int32_t ticketCost = 8000;     // coins
    int32_t ticketGems = 50;       // gems
    std::vector<std::vector<double>> hallOdds = {
        {30, 25, 20, 15, 15}, {25, 25, 25, 15, 10}, {20, 20, 25, 20, 15}, {10, 10, 20, 30, 30}}; // by lot
    std::vector<int32_t> aiBids = {9, 18};
    double bidStep = 0.0625;          // of the start price
    int32_t ticketCostFromLevel = 15; // level
};

struct XpValues {
    int32_t buy = 50;                                      // xp
    int32_t sell = 50;                                     // xp
    int32_t repair = 50;                                   // xp
    int32_t paint = 40;                                    // xp
    int32_t auction = 40;                                  // xp
    int32_t fuel = 15;                                     // xp
    int32_t wash = 15;                                     // xp
    int32_t race = 10;                                     // xp
    int32_t upgrade = 250;                                 // xp
    std::vector<int32_t> levelCurve = DefaultLevelCurve(); // xp from each level to the next
    int32_t levelUpCoins = 400;                            // coins
    int32_t levelsPerSkillPoint = 2;
};

struct SellerWorkerValues {
    int32_t gemsPerDay = 100;                        // gems
    int32_t delayMin = 10;                           // game minutes
    std::vector<double> margins = {5, 3, 2};         // percent
    std::vector<double> marginOdds = {15, 30, 70};   // percent, tried in order
    std::vector<double> premiumMargins = {10, 7, 5}; // percent
};

struct WasherWorkerValues {
    int32_t gemsPerDay = 100; // gems
    double dirtMin = 0.5;
    int32_t taskMin = 10; // game minutes
};

struct DriverWorkerValues {
    int32_t gemsPerDay = 150; // gems
    int32_t cooldownH = 4;    // game hours
    int32_t premiumCooldownH = 2;
};

struct WorkerValues {
    int32_t dayHours = 17; // game hours
    SellerWorkerValues seller;
    WasherWorkerValues washer;
    DriverWorkerValues driver;
};

struct OfficeLevel {
    int32_t cost = 0;           // coins
    int32_t offerBonus = 0;     // points in negotiations
    int32_t billboardCap = 0;   // coins a night; no cap at 0
    int32_t repairVouchers = 0; // a night
};

struct OfficeValues {
    std::vector<OfficeLevel> levels = {
        {0, 0, 8000, 0}, {160000, 1, 16000, 0}, {560000, 2, 32000, 1}, {1600000, 4, 80000, 2}};
};

struct HomeLevel {
    int32_t cost = 0; // coins
    double fuelDiscount = 0;
    int32_t washVouchers = 0; // a night
    int32_t paintVouchers = 0;
};

struct HomeValues {
    std::vector<HomeLevel> levels = {
        {0, 0, 0, 0}, {120000, 0.2, 1, 0}, {320000, 0.3, 2, 1}, {800000, 0.5, 3, 2}};
};

struct ExpandValues {
    int32_t workshopGems = 200;  // gems
    int32_t paintShopGems = 200; // gems
};

struct BillboardValues {
    std::vector<int32_t> dailyByOffice = {2040, 4080, 7280, 11840}; // coins, by office level
    int32_t raceSpot = 240;          // coins, left out while the race is locked
    int32_t hillScrapyardSpot = 240; // coins, left out while the ridge scrapyard is locked
};

// The vouchers that pay for a service.
struct VoucherValues {
    VoucherTable repair = RepairVoucherTable(); // coins in the first column
    VoucherTable paint = PaintVoucherTable();   // coins in the first column
    VoucherTable wash = WashVoucherTable();     // coins in the first column
    int32_t touchUp = 2;
    int32_t rust = 2;
};

struct DailyValues {
    std::vector<std::string> rewards = {"gems:20", "coins:4000", "spin:1", "gems:50", "car:bastion_m1"};
};

struct RequestTier {
    TierV2 tier = TierV2::A;
    int32_t levelMin = 0; // level
    int32_t levelMax = 0; // level; 0 has no end
    int32_t hours = 0;    // game hours to deliver
    int32_t maxKm = 0;
};

struct SpecialRequests {
    std::vector<RequestTier> tiers = {{TierV2::A, 7, 20, 72, 380000},
                                      {TierV2::B, 11, 30, 72, 330000},
                                      {TierV2::C, 19, 0, 96, 290000},
                                      {TierV2::D, 29, 0, 120, 290000},
                                      {TierV2::E, 39, 0, 120, 240000}};
    std::vector<double> bonusByTier = {5, 5, 6, 6, 8}; // percent
    std::vector<double> gapDays = {2, 3};
    int32_t extendHours = 5; // game hours
};

struct OrderValues {
    SpecialRequests requests;
};

// The level from which a feature is open.
struct UnlockLevels {
    int32_t repair = 1;
    int32_t scrapyard = 3;
    int32_t billboards = 5;
    int32_t orders = 7;
    int32_t auction = 9;
    int32_t workers = 11;
    int32_t events = 17;
    int32_t race = 19;
    int32_t highlands = 29;
    int32_t gasStation2 = 29;
    int32_t tuning = 29;
    int32_t careCenter = 31;
    int32_t hillScrapyard = 39;
};

// The cars on the office laptop. Their price bands are shares of the player's money.
struct LaptopValues {
    int32_t cars = 3;
    std::vector<double> damage = {0.75, 0.85};
    std::vector<double> paint = {0.55, 0.75};
    std::vector<double> fuel = {0.6, 0.9}; // missing
    std::vector<double> dirt = {0.6, 0.9};
    std::vector<int32_t> km = {120000, 320000};
    double asIsMargin = 0.03; // below a buyer's first offer
    double adDiscount = 0.15;
    double cheapMinOfMoney = 0.25;
    double cheapMaxOfMoney = 0.6;
    double fairMaxOfMoney = 0.95;
    std::vector<double> dreamOfMoney = {1.2, 1.5};
};

struct EconomyProfileV2 {
    StartValues start;
    TimeValues time;
    ValueValues value;
    AskValues ask;
    WearValues wear;
    MarketValues market;
    BuyValues buy;
    SellValues sell;
    ClientValues client;
    PartRateValues repair = {{0.06, 0.04, 0.01, 0.02}, 30};
    PartRateValues touchUp = {{0.015, 0.01, 0.0025, 0.005}, 15};
    RepaintValues repaint;
    WashValues wash;
    RustValues rust;
    SpeedUpValues speedUp;
    PriceValues price;
    TowValues tow;
    WreckValues wreck;
    TravelValues travel;
    FuelValues fuel;
    BillValues bills;
    AuctionValues auction;
    XpValues xp;
    WorkerValues worker;
    OfficeValues office;
    HomeValues home;
    ExpandValues expand;
    BillboardValues billboards;
    VoucherValues vouchers;
    DailyValues daily;
    OrderValues orders;
    UnlockLevels unlocks;
    LaptopValues laptop;

    // The first economy's level that a player level stands for, and back to the first level that does.
    int32_t Stage(int32_t level) const;
    int32_t FirstLevelOfStage(int32_t stage) const;

    const std::vector<int32_t>& CarsPerDayFor(MarketLocation loc) const;
    const std::vector<double>& TierOddsFor(MarketLocation loc) const;
    const std::vector<double>& SealedOddsFor(MarketLocation loc) const;
    const std::vector<double>& AuctionHallOdds(int32_t lot) const;

    // The nearest level that the table has.
    OfficeLevel Office(int32_t level) const;
    HomeLevel Home(int32_t level) const;

    // To whole coins, halves away from zero, as the first economy's prices are converted.
    static int32_t RoundCoins(double v);

    // Changes values from {"sell.maxMarkup": 1.5} and returns the keys it refused.
    std::vector<std::string> ApplyOverrides(std::string_view json);
};

}
