/*
 * Settles which economy is played and keeps the answer in `launch`, which Variant, Resolve and
 * StartAnew share. Until Resolve has run, Variant answers from the stored key. Resolve weighs that
 * key against the build and the remote settings, replaces the cached answer and, for V2, migrates
 * the save.
 */
#include "state/EconomyService.h"

#include "economy/CarCatalogV2.h"
#include "economy/EconomyProfileV2.h"
#include "economy/SaveMigrationV2.h"
#include "engine/core/Log.h"
#include "engine/prefs/AllOrNothing.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/AppVersion.h"
#include "startup/FirebaseDispatch.h"

#include <fmt/format.h>

#include <optional>
#include <random>

using Economy::CarModelDefV2;
using Economy::EconomyProfileV2;
using Economy::EconomyVariant;
namespace EconomyVariants = Economy::EconomyVariants;
namespace SaveMigrationV2 = Economy::SaveMigrationV2;

static constexpr std::string_view VariantKey = "EconomyVariant";
static constexpr std::string_view SaveIdKey = "EconomySaveId";

namespace {

struct Launch {
    std::optional<EconomyVariant> variant; // none until somebody asks
    bool isResolved = false;
};
Launch launch;

// Passes each call on to Prefs, so the migration only has to know the IPrefs interface.
class StoredPrefs final : public SaveMigrationV2::IPrefs {
public:
    bool Has(std::string_view key) const override { return Prefs::Has(key); }
    int32_t GetInt(std::string_view key, int32_t fallback) const override
    {
        return Prefs::GetInt(key, fallback);
    }
    std::string GetString(std::string_view key, std::string_view fallback) const override
    {
        return Prefs::GetText(key, fallback);
    }
    void SetInt(std::string_view key, int32_t value) override { Prefs::SetInt(key, value); }
    void SetString(std::string_view key, std::string_view value) override { Prefs::SetText(key, value); }
    void Delete(std::string_view key) override { Prefs::Delete(key); }
};

}

static void Migrate()
{
    AllOrNothing migration;
    StoredPrefs prefs;
    const int32_t found = SaveMigrationV2::Run(prefs, EconomyService::Profile());
    // Comes after Run, so an exception thrown there skips it.
    migration.Keep();
    if (found < SaveMigrationV2::Current)
        Log::Info("[Economy] v2 save migrated from version {}", found);
    Prefs::Save();
}

EconomyVariant EconomyService::Variant()
{
    if (!launch.variant)
        launch.variant = EconomyVariants::Parse(Prefs::GetText(VariantKey));
    return *launch.variant;
}

bool EconomyService::Resolved()
{
    return launch.isResolved;
}

// Only the first call in a launch does anything, so the economy can't change in the middle of
// play.
void EconomyService::Resolve(bool isFirstStart)
{
    if (launch.isResolved)
        return;
    launch.isResolved = true;

    const FirebaseDispatch& remote = FirebaseDispatch::Instance();
    bool fromConsole = false;
    const std::string remoteVariant = remote.GetEconVariant(fromConsole);
    const EconomyVariants::Decision decision = EconomyVariants::Decide(
        Prefs::GetText(VariantKey), isFirstStart, AppVersion::Code, remote.GetEconV2MinBuild(), remoteVariant,
        fromConsole, remote.GetEconKillSwitch());
    const std::string_view decided = EconomyVariants::ToKey(decision.variant);

    // A player who is assigned and killed in the same launch sends two events: "v2" with its
    // source, then "v1" with "kill_switch".
    if (!decision.assignedSource.empty())
        Telemetry::EconVariantAssigned(decision.killed ? "v2" : decided, decision.assignedSource);
    if (decision.killed)
        Telemetry::EconVariantAssigned("v1", "kill_switch");

    // Replaces what an earlier Variant call may have cached; IsV2 below would otherwise still see
    // the old answer.
    launch.variant = decision.variant;
    // A decision that neither assigns nor kills leaves the stored key alone.
    if (!decision.assignedSource.empty() || decision.killed) {
        Prefs::SetText(VariantKey, decided);
        Prefs::Save();
    }
    Telemetry::RefreshUserProperties();
    Log::Info("[Economy] variant {}", decided);
    if (IsV2())
        Migrate();
}

const EconomyProfileV2& EconomyService::Profile()
{
    static const EconomyProfileV2 profile;
    return profile;
}

const std::vector<CarModelDefV2>& EconomyService::Catalog()
{
    // Built at the first call and kept until the program ends, so callers may hold the reference.
    static const std::vector<CarModelDefV2> catalog = Economy::CarCatalogV2::CreateDefault();
    return catalog;
}

std::string EconomyService::SaveId()
{
    std::string id = Prefs::GetText(SaveIdKey);
    if (id.empty()) {
        std::random_device chance;
        // Four random numbers of eight hex digits each make 32 characters. They are saved at once,
        // so later calls return the same id.
        id = fmt::format("{:08x}{:08x}{:08x}{:08x}", chance(), chance(), chance(), chance());
        Prefs::SetText(SaveIdKey, id);
        Prefs::Save();
    }
    return id;
}

void EconomyService::StartAnew()
{
    // Forgets the cached variant and the resolved flag but no prefs, so the stored key counts
    // again.
    launch = {};
}
