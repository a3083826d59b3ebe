/*
 * Checks how JSON text changes the economy's settings and how that text is parsed. ApplyOverrides
 * takes an object, writes the values that fit into the profile or the catalogue and returns the
 * paths of those that do not, in the order of the text. Both rely on a table that names the fields
 * of each group, and one test compares these tables with the memory layout of the structs. The
 * parser is tested alone as well, for odd but accepted input, for speed and for refusals.
 */
#include "Fixture.h"
#include "economy/MiniJson.h"
#include "economy/ProfileFields.h"

#include <chrono>
#include <string>

using namespace Economy;

using Refused = std::vector<std::string>;
using Overrides = EconomyTest;

TEST_F(Overrides, ChangesTheProfileByPath)
{
    // A path step is a field name, an array index or a tier letter: C selects element 2 of town.
    // Tier values may be lower case, and a number within rounding noise of a whole one, such as
    // 50.0000000001, fits an integer.
    EXPECT_EQ(profile.ApplyOverrides(R"({"sell.maxMarkup": 1.5, "market.tierOdds.town.C": 20,
        "office.levels.2.cost": 600000, "daily.rewards": ["spin:2"], "orders.requests.tiers.0.tier": "b",
        "xp.buy": 50.0000000001, "repair": {"secPerPart": 20}, "bills": {"perCar": 9}})"),
              Refused{});
    EXPECT_EQ(profile.sell.maxMarkup, 1.5);
    EXPECT_EQ(profile.market.tierOdds.town[2], 20);
    EXPECT_EQ(profile.office.levels[2].cost, 600000);
    EXPECT_EQ(profile.daily.rewards, Refused{"spin:2"});
    EXPECT_EQ(profile.orders.requests.tiers[0].tier, TierV2::B);
    EXPECT_EQ(profile.xp.buy, 50);
    EXPECT_EQ(profile.repair.rate.hood, 0) << "a group comes with its own defaults";
    EXPECT_EQ(profile.bills.reliefDays, 2);
}

TEST_F(Overrides, ReportsWhatDoesNotFit)
{
    // One bad member refuses its whole group or array, which is reported under the path given in
    // the text. Names are case-sensitive, so price.round is applied and Price.round is not.
    EXPECT_EQ(profile.ApplyOverrides(R"({"xp.buy": 50.5, "unlocks.auction": "9", "market.tierOdds.town.H": 1,
        "market.tierOdds.town.9": 1, "sell": {"nothing": 1}, "sell.fairByTier": [1, null], "": 1, "xp.buy.x": 1,
        "price.round": 25, "Price.round": 5})"),
              (Refused{"xp.buy", "unlocks.auction", "market.tierOdds.town.H", "market.tierOdds.town.9",
                       "sell", "sell.fairByTier", "", "xp.buy.x", "Price.round"}));
    EXPECT_EQ(profile.price.round, 25) << "what fits stays";
    EXPECT_EQ(profile.sell.fairByTier.size(), 5u);
    EXPECT_EQ(profile.ApplyOverrides("[1]"), Refused{"(not a JSON object)"});
    // Blank text means no overrides and is no error, unlike text that holds something other than
    // an object.
    EXPECT_EQ(profile.ApplyOverrides(" \n"), Refused{});
}

TEST_F(Overrides, ChangesModelsOfTheCatalogue)
{
    // Within a model the fields stand alone: the unknown colour is reported while max, tier and
    // year still take effect. The oversized year is clamped to the largest int32_t, but a max of 0
    // is refused.
    const Refused refused = CarCatalogV2::ApplyOverrides(
        catalog, R"({"aldren_regent": {"max": 20000, "tier": "b", "colour": 1, "year": 1e300},
                     "kestra_sora_ii": {"max": 0}, "nobody": {}, "moravka_tramp": 5})");
    EXPECT_EQ(refused, (Refused{"aldren_regent.colour", "kestra_sora_ii.max", "nobody", "moravka_tramp"}));
    EXPECT_EQ(catalog[0].max, 20000);
    EXPECT_EQ(catalog[0].tier, TierV2::B);
    EXPECT_EQ(catalog[0].year, 2147483647);
    EXPECT_EQ(CarCatalogV2::CreateDefault()[0].max, 16000);
    EXPECT_EQ(CarCatalogV2::ApplyOverrides(catalog, "{"), Refused{"(not a JSON object)"});
}

// Ends the recursion at plain fields. The two overloads below are more specialised, so groups and
// vectors go to them.
static void ExpectNoGaps(auto&) {}

// Must be declared before the vector overload. Otherwise the call in there would not see it, and
// groups inside vectors would end unchecked in the empty overload.
template <IsProfileClass Group>
static void ExpectNoGaps(Group& group);

template <typename T>
static void ExpectNoGaps(std::vector<T>& array)
{
    for (T& element : array)
        ExpectNoGaps(element);
}

// Lays the fields of a group's table out as the compiler does: a field that the table lacks leaves a gap.
template <IsProfileClass Group>
static void ExpectNoGaps(Group& group)
{
    const char* const begin = reinterpret_cast<const char*>(&group);
    size_t end = 0;
    const auto place = [&](std::string_view name, auto& field) {
        const size_t alignment = alignof(std::remove_reference_t<decltype(field)>);
        const size_t offset = reinterpret_cast<const char*>(&field) - begin;
        // A field belongs at the end of the previous one, rounded up to its own alignment: after
        // an end of 12, a field aligned to 8 belongs at 16.
        EXPECT_EQ(offset, (end + alignment - 1) / alignment * alignment) << "missing before " << name;
        end = offset + sizeof field;
        ExpectNoGaps(field);
    };
    // The comma fold visits the fields from left to right, which end depends on, so a table must
    // list them in the order of declaration.
    std::apply([&](auto... field) { (place(field.name, field.value), ...); }, Fields(group));
    EXPECT_EQ(sizeof group, (end + alignof(Group) - 1) / alignof(Group) * alignof(Group))
        << "missing at the end";
}

TEST_F(Overrides, EveryFieldHasItsName)
{
    ExpectNoGaps(profile);
}

TEST(MiniJson, ReadsValues)
{
    const JsonValue value =
        MiniJson::Parse(R"( {"a": [1, +2.5, "x"], "b": true, "a": "\u0041\ud83d\ude97\n\q"} )");
    const JsonObject* const object = value.As<JsonObject>();
    ASSERT_TRUE(object);
    ASSERT_EQ(object->size(), 2u);
    // The surrogate pair becomes one character: 0x10000 + (0x3D << 10) + 0x297 = 0x1F697. An
    // unknown escape such as \q yields the letter itself.
    EXPECT_EQ(*object->at(0).value.As<std::string>(), "A\U0001F697\nq")
        << "the last value in the first place";
    EXPECT_EQ(*MiniJson::Parse("1e3").As<double>(), 1000);
}

TEST(MiniJson, ReadsAMillionCharactersAtOnce)
{
    std::string text = "{";
    for (int i = 0; text.size() < 1'000'000; ++i)
        text += '"' + std::to_string(i) + R"(":0,)";
    // Replaces the last comma, since a trailing comma is refused.
    text.back() = '}';
    const auto begin = std::chrono::steady_clock::now();
    EXPECT_GT(MiniJson::Parse(text).As<JsonObject>()->size(), 90'000u);
    EXPECT_LT(std::chrono::steady_clock::now() - begin,
              std::chrono::seconds(5)); // a search for each key: 27 s
}

TEST(MiniJson, RefusesMalformedTexts)
{
    const std::string deepest = std::string(MiniJson::MaxDepth, '[') + std::string(MiniJson::MaxDepth, ']');
    EXPECT_TRUE(MiniJson::Parse(deepest).As<JsonArray>());
    // The nesting limit is exact: one more level around the deepest accepted text is refused. The
    // million brackets at the end must stop at that limit too, not exhaust the stack.
    const std::string texts[] = {"",
                                 " ",
                                 "{\"a\":1,}",
                                 "[1,]",
                                 "[1",
                                 "trueX",
                                 "True",
                                 "-",
                                 "1.2.3",
                                 "\"a",
                                 "\"\\u00g0\"",
                                 "{a:1}",
                                 "{\"a\" 1}",
                                 "[" + deepest + "]",
                                 "nan",
                                 std::string(1000000, '[')};
    for (const std::string& text : texts)
        EXPECT_TRUE(std::holds_alternative<std::monostate>(MiniJson::Parse(text).value))
            << text.substr(0, 20);
}
