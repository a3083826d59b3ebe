#include "ui/panels/PanelSlots.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "ui/panels/PanelLoader.h"
#include "ui/panels/PanelSlot.h"

KIND(PanelSlots, Component) {}

void PanelSlots::OnCreated()
{
    for (const auto& [name, id] : EnumNames<PanelId>::list) {
        if (!PanelLoader::IsManaged(id) || PanelSlot::Find(id))
            continue;
        SceneObject* object = SceneObject::Create("Slot " + std::string(name), &Object());
        object->SetActive(false); // a slot makes itself known by its number when it is created
        object->Add<PanelSlot>()->id = id;
        object->SetActive(true);
    }
}
