#include "minigames/drift/NotificationDisplay.h"

#include "base/Unicode.h"
#include "engine/core/Members.h"
#include "minigames/drift/Notification.h"

KIND(NotificationDisplay, Component)
{
    FIELD(slotTemplate);
    FIELD(parent);
    FIELD(max);
}

void NotificationDisplay::OnStarted()
{
    for (int32_t i = 0; i < max && slotTemplate && parent; ++i) {
        SceneObject* slot = slotTemplate->Instantiate(parent.Get());
        slot->SetActive(false);
        instances.emplace_back(slot->Get<Notification>());
    }
}

void NotificationDisplay::Show(const NotificationProperties& properties)
{
    if (Trim(properties.message).empty())
        return;
    if (properties.prioritize && instances.size() == 1) {
        queue.clear();
        instances.front()->Clear();
    }
    queue.push_back(properties);
}

void NotificationDisplay::OnLateFrame()
{
    for (const Ref<Notification>& slot : instances)
        if (!queue.empty() && !slot->Object().IsActive()) {
            const NotificationProperties next = std::move(queue.front());
            queue.pop_front();
            return slot->Show(next);
        }
}
