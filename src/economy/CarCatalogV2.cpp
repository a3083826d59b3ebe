/*
 * Builds the list of car models from a table fixed at compile time, then finds, filters or changes
 * models in it. No state is kept here: the caller owns the vector that creation returns and hands
 * it back for later calls. The three lookups share one linear search and, like the filter, give
 * out pointers into that vector, which hold only while it lives and keeps its size. Overrides
 * write to the same rows, so a change shows at once through pointers given out before, and a new
 * tier or car id changes what the filters answer.
 */
#include "economy/CarCatalogV2.h"

#include "economy/JsonOverrides.h"

#include <algorithm>
#include <iterator>

namespace Economy {

namespace {

// One line of the table below. The rows are filled by position, so the order of these fields must
// match the columns; two neighbours of the same type could be swapped without a compile error. The
// order differs from that of `CarModelDefV2`, which is why the rows are copied field by field.
struct Row {
    int32_t slot;
    // The key for lookups and overrides. It has to be unique, because a search stops at the first
    // match and a second row with the same id could not be reached by it.
    const char* id;
    const char* displayName;
    int32_t year;
    int32_t max;
    // Doesn't follow from the price: slot 8 at 48000 is in tier B, while slot 9 at 56000 is in
    // tier A.
    TierV2 tier;
    // Not derivable from the tier, as tier G has rows with 690 and rows with 1150.
    int32_t tuningClass;
    int32_t collectionGems;
    // 0 is a real id, held by slot 5, so only a negative number can mean that there is no car.
    int32_t ourCarId;
    // In this table it is true for just the last four rows, the ones whose car id is -1.
    bool optional;
};

// clang-format off
constexpr Row Rows[] = {
    {1, "aldren_regent", "Aldren Regent", 1980, 16000, TierV2::A, 230, 6, 28, false},
    {2, "kestra_sora_ii", "Kestra Sora II", 1979, 22400, TierV2::A, 230, 6, 3, false},
    {3, "brennwald_pfeil", "Brennwald Pfeil", 2008, 24000, TierV2::A, 230, 6, 5, false},
    {4, "brennwald_kiesel", "Brennwald Kiesel", 1970, 25600, TierV2::A, 230, 6, 15, false},
    {5, "kestra_haru_wagon", "Kestra Haru Wagon", 1970, 28800, TierV2::A, 230, 6, 0, false},
    {6, "rhenmark_gx6", "Rhenmark GX6", 2010, 32000, TierV2::A, 230, 10, 14, false},
    {7, "moravka_tramp", "Moravka Tramp", 1983, 40000, TierV2::A, 230, 10, 8, false},
    {8, "lucetta_bambina", "Lucetta Bambina", 2013, 48000, TierV2::B, 345, 10, 13, false},
    {9, "norvik_fjord", "Norvik Fjord Wagon", 1989, 56000, TierV2::A, 230, 10, 12, false},
    {10, "highmoor_ridge", "Highmoor Ridge", 2011, 64000, TierV2::B, 345, 16, 16, false},
    {11, "calder_strider", "Calder Strider", 2004, 72000, TierV2::B, 345, 16, 101, false},
    {12, "bolton_thunder", "Bolton Thunder", 2000, 80000, TierV2::B, 345, 16, 20, false},
    {13, "arden_summit", "Arden Summit", 2015, 128000, TierV2::B, 345, 16, 17, false},
    {14, "quobble_commuter", "Quobble Commuter", 2018, 240000, TierV2::C, 460, 20, 59, false},
    {15, "bastion_m1", "Bastion M1", 2012, 320000, TierV2::C, 460, 20, 21, false},
    {16, "aldren_celestine", "Aldren Celestine", 1954, 400000, TierV2::C, 460, 20, 84, false},
    {17, "harlow_striker_gt", "Harlow Striker GT", 2013, 400000, TierV2::C, 460, 20, 88, false},
    {18, "harlow_roadster_33", "Harlow Roadster 33", 2018, 480000, TierV2::C, 460, 30, 81, false},
    {19, "harlow_rally_x", "Harlow Rally X", 2011, 480000, TierV2::C, 460, 60, 78, false},
    {20, "stellmark_trekker", "Stellmark Trekker", 2017, 480000, TierV2::C, 460, 30, 31, false},
    {21, "kestra_raijin", "Kestra Raijin", 2009, 480000, TierV2::C, 460, 30, 82, false},
    {22, "brennwald_strom", "Brennwald Strom", 2013, 480000, TierV2::C, 460, 30, 41, false},
    {23, "bolton_hauler", "Bolton Hauler 1500", 2003, 512000, TierV2::D, 690, 30, 29, false},
    {24, "bolton_mamba", "Bolton Mamba", 2021, 544000, TierV2::D, 690, 30, 25, false},
    {25, "calder_scoop_van", "Calder Scoop Van", 1989, 640000, TierV2::D, 690, 30, 38, false},
    {26, "kestra_kaze_gt", "Kestra Kaze GT", 2018, 720000, TierV2::D, 690, 30, 24, false},
    {27, "harlow_packhorse", "Harlow Packhorse", 2021, 800000, TierV2::D, 690, 30, 39, false},
    {28, "brennwald_hummel", "Brennwald Hummel", 1942, 800000, TierV2::F, 690, 60, 49, false},
    {29, "brennwald_hummel_frost", "Brennwald Hummel Frost", 1948, 800000, TierV2::F, 690, 60, 32, false},
    {30, "dunewolf_buggy", "Dunewolf Buggy", 1993, 880000, TierV2::G, 690, 50, 72, false},
    {31, "kestra_sora_x", "Kestra Sora X", 2022, 880000, TierV2::D, 690, 30, 95, false},
    {32, "harlow_packhorse_desert", "Harlow Packhorse Desert", 2016, 960000, TierV2::D, 690, 40, 97, false},
    {33, "groovy_wanderer", "Groovy Wanderer", 1965, 1040000, TierV2::F, 690, 60, 69, false},
    {34, "trailhound_ridgeback", "Trailhound Ridgeback", 2022, 1120000, TierV2::F, 690, 60, 71, false},
    {35, "velantis_aero_12", "Velantis Aero 12", 2016, 1200000, TierV2::D, 690, 40, 98, false},
    {36, "harlow_stallion", "Harlow Stallion", 2020, 1280000, TierV2::D, 690, 40, 91, false},
    {37, "stellmark_regalia", "Stellmark Regalia", 2006, 1440000, TierV2::D, 690, 60, 74, false},
    {38, "trailhound_lakeland", "Trailhound Grand Lakeland", 2023, 1440000, TierV2::D, 690, 40, 66, false},
    {39, "kestra_hikari", "Kestra Hikari", 2003, 1520000, TierV2::D, 690, 40, 58, false},
    {40, "aldren_presidio", "Aldren Presidio", 2020, 1560000, TierV2::G, 690, 50, 48, false},
    {41, "kessler_714", "Kessler 714", 2020, 1600000, TierV2::E, 1150, 40, 47, false},
    {42, "rossano_furia", "Rossano Furia", 2017, 1600000, TierV2::E, 1150, 50, 52, false},
    {43, "arden_vortex", "Arden Vortex", 2022, 1760000, TierV2::E, 1150, 50, 36, false},
    {44, "calder_halberd", "Calder Halberd", 2019, 2000000, TierV2::E, 1150, 50, 96, false},
    {45, "stellmark_lumen", "Stellmark Lumen", 2025, 2400000, TierV2::E, 1150, 50, 64, false},
    {46, "calder_ember_69", "Calder Ember 69", 1972, 2560000, TierV2::E, 1150, 50, 51, false},
    {47, "calder_halberd_67", "Calder Halberd 67", 1969, 2640000, TierV2::E, 1150, 60, 102, false},
    {48, "toroveda_fulmine", "Toroveda Fulmine", 2021, 2800000, TierV2::E, 1150, 50, 60, false},
    {49, "valmont_aquilon", "Valmont Aquilon", 2017, 3200000, TierV2::E, 1150, 50, 43, false},
    {50, "saint_varenne", "Saint-Varenne", 1985, 4000000, TierV2::E, 1150, 50, 50, false},
    {51, "kessler_820_spyder", "Kessler 820 Spyder", 2025, 4800000, TierV2::G, 1150, 50, 44, false},
    {52, "pemberton_talonwing", "Pemberton Talonwing 72", 1973, 4800000, TierV2::E, 1150, 60, 54, false},
    {53, "rossano_ciclone", "Rossano Ciclone", 2019, 5600000, TierV2::E, 1150, 50, 53, false},
    {54, "calder_halberd_classic", "Calder Halberd Classic", 1959, 6400000, TierV2::E, 1150, 50, 93, false},
    {55, "toroveda_tempesta", "Toroveda Tempesta", 2018, 8000000, TierV2::E, 1150, 50, 87, false},
    {56, "toroveda_corrida", "Toroveda Corrida", 2009, 9600000, TierV2::E, 1150, 50, 55, false},
    {57, "corvane_wisp", "Corvane Wisp", 2004, 12800000, TierV2::G, 1150, 50, 94, false},
    {58, "kestra_arashi", "Kestra Arashi RX", 2021, 560000, TierV2::C, 460, 30, -1, true},
    {59, "kingsley_majestic", "Kingsley Majestic 300", 1963, 1440000, TierV2::D, 690, 40, -1, true},
    {60, "calder_tamarack", "Calder Tamarack", 2024, 2720000, TierV2::D, 690, 40, -1, true},
    {61, "toroveda_picador", "Toroveda Picador", 2016, 4800000, TierV2::E, 1150, 50, -1, true},
};
// clang-format on

}

// Copies the table into a new vector on each call, so overrides made to one catalogue don't reach
// another. The row order is kept, which puts slot n at index n - 1.
std::vector<CarModelDefV2> CarCatalogV2::CreateDefault()
{
    std::vector<CarModelDefV2> catalog;
    catalog.reserve(std::size(Rows));
    for (const Row& row : Rows) {
        // Designated initializers must follow the order in which `CarModelDefV2` declares its
        // members, so `optional` comes before `ourCarId` here. `canRepaint` isn't named and keeps
        // its default, true.
        catalog.push_back({.slot = row.slot,
                           .id = row.id,
                           .displayName = row.displayName,
                           .year = row.year,
                           .max = row.max,
                           .tier = row.tier,
                           .tuningClass = row.tuningClass,
                           .collectionGems = row.collectionGems,
                           .optional = row.optional,
                           .ourCarId = row.ourCarId});
    }
    return catalog;
}

// Sorts by tier alone: the sealed tier is refused at every place, the exclusive one passes only in
// the Highlands, and the others pass everywhere. Whether the model has a drivable car isn't looked
// at, so that needs a separate check with `Usable()`.
bool CarCatalogV2::AllowedAt(const CarModelDefV2& def, MarketLocation loc)
{
    if (def.tier == TiersV2::Sealed)
        return false;
    return def.tier != TiersV2::Exclusive || loc == MarketLocation::Highlands;
}

template <typename Key>
static const CarModelDefV2* FindFirst(const std::vector<CarModelDefV2>& catalog, const auto& wanted, Key key)
{
    // `key` is a pointer to a member and serves as the projection, so `wanted` is compared with
    // that one field of each model. An id given as a string view is thus compared without building
    // a string.
    const auto found = std::ranges::find(catalog, wanted, key);
    // `&*` turns the iterator into a plain pointer to the element in the caller's vector; the end
    // iterator must not be dereferenced, hence the test before it.
    return found == catalog.end() ? nullptr : &*found;
}

const CarModelDefV2* CarCatalogV2::FindById(const std::vector<CarModelDefV2>& catalog, std::string_view id)
{
    return FindFirst(catalog, id, &CarModelDefV2::id);
}

// Several models can share the id -1, and a search for it gives the first of them, by default slot
// 58.
const CarModelDefV2* CarCatalogV2::FindByCarId(const std::vector<CarModelDefV2>& catalog, int32_t carId)
{
    return FindFirst(catalog, carId, &CarModelDefV2::ourCarId);
}

const CarModelDefV2* CarCatalogV2::FindBySlot(const std::vector<CarModelDefV2>& catalog, int32_t slot)
{
    return FindFirst(catalog, slot, &CarModelDefV2::slot);
}

// Keeps the catalogue's order and leaves out models with a negative car id, so the default
// catalogue gives 57 of its 61. Both the catalogue and `memory` must outlive the result.
std::pmr::vector<const CarModelDefV2*> CarCatalogV2::UsableModels(const std::vector<CarModelDefV2>& catalog,
                                                                  std::pmr::memory_resource* memory)
{
    std::pmr::vector<const CarModelDefV2*> models(memory);
    // Room for the whole catalogue is the most that can be needed, so the vector takes its memory
    // once and doesn't grow in the loop.
    models.reserve(catalog.size());
    for (const CarModelDefV2& model : catalog) {
        if (model.Usable())
            models.push_back(&model);
    }
    return models;
}

// Sets one field by its JSON name and returns false if the value doesn't convert or the name isn't
// listed. The id, slot, display name and the two flags aren't listed, so an override can't change
// the key by which models are found.
static bool Override(CarModelDefV2& model, std::string_view field, const JsonValue& value)
{
    if (field == "max") {
        // Goes through a local so that a refused price leaves the model as it was. Zero and
        // negative prices are refused, since asking prices and `Min()` are shares of this number.
        int32_t max = 0;
        if (!Convert(value, max) || max <= 0)
            return false;
        model.max = max;
        return true;
    }
    if (field == "tier")
        return Convert(value, model.tier);
    if (field == "year")
        return Convert(value, model.year);
    if (field == "tuningClass")
        return Convert(value, model.tuningClass);
    if (field == "collectionGems")
        return Convert(value, model.collectionGems);
    if (field == "ourCarId")
        return Convert(value, model.ourCarId);
    return false;
}

// Works member by member and doesn't roll back: good fields stay set even if others of the same
// model are refused. For {"aldren_regent": {"max": 0, "year": 1981}} the year changes and the
// result holds "aldren_regent.max". Rows are neither added nor removed, so pointers to models stay
// valid.
std::vector<std::string> CarCatalogV2::ApplyOverrides(std::vector<CarModelDefV2>& catalog,
                                                      std::string_view json)
{
    std::vector<std::string> refused;
    for (const JsonMember& member : ReadOverrides(json, refused)) {
        const auto model = std::ranges::find(catalog, member.key, &CarModelDefV2::id);
        const JsonObject* const fields = member.value.As<JsonObject>();
        // An unknown id, or a value that isn't an object, refuses the whole member under its bare
        // key. This must come before the loop, which dereferences both `model` and `fields`.
        if (model == catalog.end() || !fields) {
            refused.push_back(member.key);
            continue;
        }
        for (const JsonMember& field : *fields) {
            if (!Override(*model, field.key, field.value))
                refused.push_back(member.key + "." + field.key);
        }
    }
    return refused;
}

}
