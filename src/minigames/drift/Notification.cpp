#include "minigames/drift/Notification.h"

#include "engine/core/Members.h"
#include "engine/ui/ElementClipPlayer.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

KIND(Notification, Component)
{
    FIELD(messageText);
    FIELD(amountText);
    FIELD(icon);
    FIELD(visibleDuration);
    FIELD(animator);
}

void Notification::OnCreated()
{
    if (messageText)
        defaultTextColor = messageText->GetColor();
    if (amountText)
        defaultAmountColor = amountText->GetColor();
}

void Notification::Show(const NotificationProperties& properties)
{
    Object().SetActive(true);
    const bool joinsAmount = !amountText && !properties.amount.empty();
    if (messageText) {
        messageText->SetText(joinsAmount ? properties.message + " " + properties.amount : properties.message);
        messageText->SetColor(properties.messageColor.value_or(defaultTextColor));
    }
    if (amountText) {
        amountText->Object().SetActive(!properties.amount.empty());
        amountText->SetText(properties.amount);
        amountText->SetColor(properties.amountColor.value_or(defaultAmountColor));
    }
    if (icon)
        icon->Object().SetActive(properties.goldSprite);
    StopAllRoutines();
    StartRoutine(Showing(properties.duration > 0 ? properties.duration : visibleDuration));
}

Routine Notification::Showing(float duration)
{
    constexpr float Change = 0.3f; // seconds
    if (animator)
        animator->Play("Enter");
    co_await Wait::Seconds(Change + duration);
    if (animator)
        animator->Play("Exit");
    co_await Wait::Seconds(Change);
    Clear();
}

void Notification::Clear()
{
    StopAllRoutines();
    Object().SetActive(false);
}
