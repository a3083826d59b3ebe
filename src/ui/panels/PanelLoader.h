// Owns the panels of the current scene: makes them when they are needed, puts each where its slot stands, and
// lets it go a second after it was closed, unless somebody holds it. It goes with its scene.
#pragma once

#include "engine/content/Instantiation.h"
#include "engine/core/Component.h"
#include "engine/core/Event.h"
#include "ui/panels/PanelCatalog.h"

#include <map>
#include <memory>

class PanelLoader final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr float ReleaseDelay = 1;

    static PanelLoader& Instance(); // made when first asked for
    static const PanelCatalog* Catalog();

    static SceneObject* GetInstance(PanelId id); // never loads
    static SceneObject* Load(PanelId id);        // blocks; none when it fails
    static void SetActive(PanelId id, bool value);
    static void PreloadAsync(PanelId id);
    static bool IsLoading(PanelId id);
    static bool IsManaged(PanelId id);
    static void Hold(PanelId id, Ref<Referable> owner); // for as long as the owner exists
    static void Release(PanelId id);

    static void HookSceneLoads();
    static void StartScenePreloads();

    static Event<PanelId, Ref<SceneObject>> Instantiated; // placed, but never active yet

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    struct Loaded {
        Ref<SceneObject> go;
        Instantiation instantiation;
        bool releaseOnClose;
        double closedSince = -1; // open, held or just loaded
        bool wasOpen = false;
    };

    SceneObject* LoadNow(PanelId id);
    void StartPreload(const PanelCatalog::Entry& entry);
    void Place(SceneObject& panel, PanelId id);
    bool Held(PanelId id);
    void ReleaseNow(PanelId id);

    static Ref<PanelLoader> instance;
    static std::shared_ptr<PanelCatalog> catalog;

    std::map<PanelId, Loaded> loaded;
    std::map<PanelId, Instantiation> preloading;
    std::map<PanelId, std::vector<Ref<Referable>>> holders;
    Ref<SceneObject> holder; // hidden, so nothing in a panel runs before it is shown
};
