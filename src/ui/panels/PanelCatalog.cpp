/*
 * Reads the record of panels, fills it up with default entries for those that have a template but
 * no line, and finds entries by id through an index made on demand.
 */
#include "ui/panels/PanelCatalog.h"

#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

RECORD(PanelCatalog::Entry)
{
    FIELD(id);
    FIELD(prefab);
    FIELD(releaseOnClose);
    FIELD(preload);
}
RECORD(PanelCatalog)
{
    FIELD(entries);
}

static const RecordAsset<PanelCatalog> asset("PanelCatalog");

void PanelCatalog::AddUnlisted()
{
    for (const auto& [name, id] : EnumNames<PanelId>::list) {
        const std::string key = "panel " + PanelIds::PrefabName(id);
        if (id != PanelId::None && !Contains(id) && !Catalogue::PathOf(key).empty())
            entries.push_back({id, {key}});
    }
}

// The index is made anew when its size differs from the list's, and a later entry with the same id
// replaces the earlier one. The result points into the list, so it holds only until the list
// grows.
const PanelCatalog::Entry* PanelCatalog::Find(PanelId id) const
{
    if (byId.size() != entries.size()) {
        byId.clear();
        for (size_t i = 0; i < entries.size(); ++i)
            if (entries[i].id != PanelId::None)
                byId[entries[i].id] = i;
    }
    const auto found = byId.find(id);
    return found != byId.end() ? &entries[found->second] : nullptr;
}
