// What everyone keeps in place of a panel: its name. The panel itself is loaded when it is needed and may
// vanish a second after it was closed.
#pragma once

#include "engine/core/SceneObject.h"
#include "ui/panels/PanelId.h"

struct PanelHandle {
    PanelId id = PanelId::None;

    PanelHandle() = default;
    PanelHandle(PanelId panel) : id(panel) {}

    PanelId Id() const { return id; }
    std::string name() const { return PanelIds::PrefabName(id); }
    std::string ToString() const { return "PanelHandle(" + PanelIds::MemberName(id) + ")"; }

    // These never load it.
    SceneObject* Instance() const;
    bool IsLoaded() const { return Instance() != nullptr; }
    bool activeSelf() const;
    bool activeInHierarchy() const;

    // These do, and give none when that fails.
    SceneObject* Load() const;
    template <class T>
    T* GetComponent() const
    {
        const SceneObject* panel = Load();
        return panel ? panel->Get<T>() : nullptr;
    }
    template <class T>
    T* GetComponentInChildren(bool includeInactive = false) const
    {
        const SceneObject* panel = Load();
        return panel ? panel->GetBelow<T>(includeInactive) : nullptr;
    }

    void SetActive(bool value) const; // loads only what is to be shown
    void PreloadAsync() const;
    void Release() const;
};

bool ValueFromText(PanelHandle& handle, std::string_view prefabName);
