/*
 * Translates between ids and names by searching the list made from PANELS, with a small table for
 * the templates whose names have blanks.
 */
#include "ui/panels/PanelId.h"

#include <array>

namespace {

constexpr std::array<std::pair<PanelId, std::string_view>, 2> spacedNames{
    {{PanelId::CarSelectTuningType, "Car SelectTuningType"},
     {PanelId::CarTunningSelect, "Car Tunning Select"}}};

}

std::string PanelIds::MemberName(PanelId id)
{
    for (const auto& [name, member] : EnumNames<PanelId>::list)
        if (member == id)
            return std::string(name);
    return std::to_string(int32_t(id));
}

// The table goes first, because the member list would always answer with the name without blanks.
std::string PanelIds::PrefabName(PanelId id)
{
    for (const auto& [member, name] : spacedNames)
        if (member == id)
            return std::string(name);
    return MemberName(id);
}

// Both spellings are accepted: "Car Tunning Select" and "CarTunningSelect" give the same id. On
// failure the id is set to None, whatever it held before.
bool PanelIds::TryFromPrefabName(std::string_view name, PanelId& id)
{
    id = PanelId::None;
    for (const auto& [member, spaced] : spacedNames)
        if (spaced == name)
            id = member;
    for (const auto& [memberName, member] : EnumNames<PanelId>::list)
        if (memberName == name)
            id = member;
    return id != PanelId::None;
}
