#include "ui/panels/PanelSlot.h"

#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "ui/panels/PanelLoader.h"

#include <unordered_map>

KIND(PanelSlot, Component)
{
    FIELD(id);
    OPERATION(Show);
    OPERATION(Hide);
    OPERATION(SetActive);
    OPERATION(Call);
}

static std::unordered_map<PanelId, Ref<PanelSlot>> registry;

void PanelSlot::OnCreated()
{
    registry[id] = this;
}

void PanelSlot::OnDestroyed()
{
    const auto known = registry.find(id);
    if (known != registry.end() && known->second == this)
        registry.erase(known);
}

PanelSlot* PanelSlot::Find(PanelId id)
{
    if (PanelSlot* known = registry[id].Get())
        return known;
    for (PanelSlot* slot : ::Find::All<PanelSlot>(true)) // those on hidden objects were never created
        registry[slot->id] = slot;
    return registry[id].Get();
}

void PanelSlot::Show()
{
    SetActive(true);
}

void PanelSlot::Hide()
{
    SetActive(false);
}

void PanelSlot::SetActive(bool value)
{
    PanelLoader::SetActive(id, value);
}

void PanelSlot::Call(const std::string& typeDotMethod)
{
    const size_t dot = typeDotMethod.rfind('.');
    if (dot == std::string::npos || dot == 0) {
        Log::Error("PanelSlot.Call expects \"Type.Method\", got {}", typeDotMethod);
        return;
    }
    const SceneObject* panel = PanelLoader::Load(id);
    if (!panel)
        return;
    const std::string_view type = std::string_view(typeDotMethod).substr(0, dot);
    const std::string_view method = std::string_view(typeDotMethod).substr(dot + 1);
    for (Component* component : panel->AllComponents())
        if (component->GetKind().ShortName() == type) {
            const Operation* operation = component->GetKind().FindOperation(method, {});
            if (!operation)
                break;
            operation->Call(*component, {});
            return;
        }
    Log::Error("PanelSlot.Call: {} not found on {}", typeDotMethod, panel->Name());
}
