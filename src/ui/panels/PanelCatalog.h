// Which template stands for which panel, and how long an instance of it may live. The record lists only
// panels that need other settings than the usual ones.
#pragma once

#include "engine/content/Catalogue.h"
#include "ui/panels/PanelId.h"

#include <unordered_map>
#include <vector>

struct PanelCatalog {
    struct Entry {
        PanelId id = PanelId::None;
        ContentKey prefab;
        bool releaseOnClose = true; // a second after it was closed
        bool preload = false;       // as soon as there is a loader
    };

    std::vector<Entry> entries;
    void AddUnlisted(); // every other panel that has a template

    mutable std::unordered_map<PanelId, size_t> byId; // places in the list, made by Find

    const Entry* Find(PanelId id) const; // the last one of an id
    bool Contains(PanelId id) const { return Find(id) != nullptr; }
};
