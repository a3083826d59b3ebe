/*
 * Makes panels from their templates when they are first needed, puts them in their place in the
 * scene and lets them go some time after they were closed. An id goes from preloading, which
 * OnFrame advances, to loaded, either way through LoadNow, which waits for whatever isn't
 * finished. The static functions are the way in, and they create the one loader only when
 * something has to be loaded or held. Everything else asks the maps and gives none without a
 * loader.
 */
#include "ui/panels/PanelLoader.h"

#include "engine/content/Scenes.h"
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/Startup.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Taps.h"
#include "ui/panels/PanelSlot.h"

#include <algorithm>
#include <utility>

KIND(PanelLoader, Component) {}

static const StartupHook hook(StartupMoment::AfterFirstScene, 0, &PanelLoader::HookSceneLoads);

Event<PanelId, Ref<SceneObject>> PanelLoader::Instantiated;
Ref<PanelLoader> PanelLoader::instance;
std::shared_ptr<PanelCatalog> PanelLoader::catalog;

PanelLoader& PanelLoader::Instance()
{
    // Creating the component sets the instance, in OnCreated.
    if (!instance)
        SceneObject::Create("PanelLoader")->Add<PanelLoader>();
    return *instance;
}

const PanelCatalog* PanelLoader::Catalog()
{
    // As long as the record can't be loaded, each call tries again. The unlisted panels are added
    // once, right after loading.
    if (!catalog) {
        catalog = Content::Load<PanelCatalog>("PanelCatalog");
        if (catalog)
            catalog->AddUnlisted();
    }
    return catalog.get();
}

void PanelLoader::OnCreated()
{
    instance = this;
    SceneObject* hidden = SceneObject::Create("Holder (inactive)", &Object());
    // Instances are made below this inactive object, so a preloaded panel isn't active in the
    // scene before it is placed.
    hidden->SetActive(false);
    holder = hidden;
    if (Catalog())
        for (const PanelCatalog::Entry& entry : catalog->entries)
            if (entry.preload)
                StartPreload(entry);
}

void PanelLoader::HookSceneLoads()
{
    Scenes::Loaded().Add([](Ref<Scene>) { StartScenePreloads(); });
    // The first scene is already there when the hook runs, so it is handled here and later ones by
    // the event.
    StartScenePreloads();
}

void PanelLoader::StartScenePreloads()
{
    // Creating the loader is enough, as OnCreated starts the preloads. A scene without any slot
    // for panels gets no loader from here.
    if (Catalog() && std::ranges::any_of(catalog->entries, &PanelCatalog::Entry::preload) &&
        Find::First<PanelSlot>(true))
        Instance();
}

SceneObject* PanelLoader::GetInstance(PanelId id)
{
    if (!instance)
        return nullptr;
    const auto known = instance->loaded.find(id);
    return known != instance->loaded.end() ? known->second.go.Get() : nullptr;
}

SceneObject* PanelLoader::Load(PanelId id)
{
    return Instance().LoadNow(id);
}

void PanelLoader::SetActive(PanelId id, bool value)
{
    // Closing only looks the panel up. Loading one just to hide it would be wasted.
    if (SceneObject* panel = value ? Load(id) : GetInstance(id))
        panel->SetActive(value);
}

void PanelLoader::PreloadAsync(PanelId id)
{
    // IsManaged has loaded the catalogue and found the entry, so neither can be missing in the
    // next line.
    if (IsManaged(id))
        Instance().StartPreload(*catalog->Find(id));
}

bool PanelLoader::IsLoading(PanelId id)
{
    if (!instance)
        return false;
    const auto known = instance->preloading.find(id);
    return known != instance->preloading.end() && known->second.IsValid() && !known->second.IsDone();
}

bool PanelLoader::IsManaged(PanelId id)
{
    return Catalog() && catalog->Contains(id);
}

// Keeps a panel loaded while the owner exists. There is no call to end it: Held drops owners that
// are gone. The same owner counts once.
void PanelLoader::Hold(PanelId id, Ref<Referable> owner)
{
    if (!owner || !IsManaged(id))
        return;
    std::vector<Ref<Referable>>& owners = Instance().holders[id];
    if (std::ranges::find(owners, owner) == owners.end())
        owners.push_back(owner);
}

void PanelLoader::Release(PanelId id)
{
    if (instance)
        instance->ReleaseNow(id);
}

SceneObject* PanelLoader::LoadNow(PanelId id)
{
    const auto known = loaded.find(id);
    if (known != loaded.end() && known->second.go) {
        // The panel was asked for again, so its time until release starts over.
        known->second.closedSince = -1;
        return known->second.go.Get();
    }
    const PanelCatalog::Entry* entry = Catalog() ? catalog->Find(id) : nullptr;
    if (!entry) {
        Log::Error("PanelLoader: {} is not in the PanelCatalog.", PanelIds::MemberName(id));
        return nullptr;
    }
    // Does nothing if a preload is under way, so in both cases there is an entry to take out. Out
    // of the map, OnFrame no longer advances it, and Wait blocks until it is done.
    StartPreload(*entry);
    Instantiation instantiation = preloading.extract(id).mapped();
    instantiation.Wait();
    SceneObject* panel = instantiation.Result();
    if (!panel) {
        Log::Error("PanelLoader: failed to load {}: {}", PanelIds::MemberName(id), instantiation.Failure());
        return nullptr;
    }
    Place(*panel, id);
    // Replaces an entry whose object has vanished. The event comes last, so listeners meet a panel
    // that is placed, inactive and can be found by its id.
    loaded.insert_or_assign(id, Loaded{panel, std::move(instantiation), entry->releaseOnClose});
    Instantiated.Raise(id, panel);
    return panel;
}

void PanelLoader::StartPreload(const PanelCatalog::Entry& entry)
{
    if (!GetInstance(entry.id) && !preloading.contains(entry.id))
        preloading.emplace(entry.id, Instantiation(entry.prefab.text, holder.Get()));
}

void PanelLoader::Place(SceneObject& panel, PanelId id)
{
    panel.SetName(PanelIds::PrefabName(id));
    // Must come before the change of parent: the inactive holder kept the panel hidden until now,
    // and an active parent would show it at once.
    panel.SetActive(false);
    if (const PanelSlot* slot = PanelSlot::Find(id)) {
        panel.SetParent(slot->Object().Parent(), KeepPose::Local);
        // Right after its slot, so that it has the slot's place among its siblings.
        panel.SetSiblingIndex(slot->Object().SiblingIndex() + 1);
        return;
    }
    const Canvas* canvas = Find::First<Canvas>();
    Log::Warning("PanelLoader: no PanelSlot for {}, parenting to {}", PanelIds::MemberName(id),
                 canvas ? canvas->Object().Name() : "scene root");
    panel.SetParent(canvas ? &canvas->Object() : nullptr, KeepPose::Local);
}

bool PanelLoader::Held(PanelId id)
{
    const auto known = holders.find(id);
    if (known == holders.end())
        return false;
    std::erase_if(known->second, [](const Ref<Referable>& owner) { return !owner; });
    if (!known->second.empty())
        return true;
    holders.erase(known);
    return false;
}

// A panel is released when it has been closed for longer than ReleaseDelay without an owner
// holding it. The first frame that finds it closed notes the time, and opening or holding it
// clears that again. One that was loaded but never shown counts as closed. Only the panel's own
// state matters, so one below a hidden parent still counts as open.
void PanelLoader::OnFrame()
{
    for (auto& [id, instantiation] : preloading)
        instantiation.Advance();

    const double now = Clock::UnscaledTime();
    std::vector<PanelId> finished; // letting one go may load another
    for (auto& [id, panel] : loaded) {
        const bool isOpen = panel.go && panel.go->IsActiveItself();
        // True only in the one frame in which an open panel is found closed or gone.
        if (std::exchange(panel.wasOpen, isOpen) && !isOpen)
            Taps::OnLookedAway();
        if (!panel.go)
            finished.push_back(id);
        else if (!panel.releaseOnClose)
            continue;
        else if (isOpen || Held(id))
            panel.closedSince = -1;
        else if (panel.closedSince < 0)
            panel.closedSince = now;
        else if (now - panel.closedSince > ReleaseDelay)
            finished.push_back(id);
    }
    for (const PanelId id : finished)
        ReleaseNow(id);
}

// Each entry leaves its map before it is released, so whatever the release sets off no longer
// finds it there.
void PanelLoader::ReleaseNow(PanelId id)
{
    if (auto pending = preloading.extract(id))
        pending.mapped().Release();
    if (auto panel = loaded.extract(id))
        panel.mapped().instantiation.Release();
}

void PanelLoader::OnDestroyed()
{
    // Starts from the beginning each time, because a release may change the maps and would make an
    // iterator invalid.
    while (!loaded.empty())
        ReleaseNow(loaded.begin()->first);
    while (!preloading.empty())
        ReleaseNow(preloading.begin()->first);
}
