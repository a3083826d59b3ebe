// Short messages, prompts and notes, and what the screen itself does when something happens to the player.
#include "engine/core/Members.h"
#include "engine/ui/ElementClipPlayer.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "player/ItemScript.h"
#include "ui/NotificationBand.h"
#include "ui/Utils.h"

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(Panel_WarningPanel);
    FIELD(NotificationTop);
    FIELD(StickyNotificationTop);
    FIELD(NotificationMinimap);
    FIELD(NotificationTopText);
    FIELD(StickyNotificationTopText);
    FIELD(NotificationMinimapText);
    FIELD(Text_Info);
    FIELD(Text_RepairHint);
    FIELD(Text_GrabHint);
    FIELD(Button_Interact);
    FIELD(GrabBtn);
    FIELD(interactBlockingPopup);
    FIELD(Panel_Note);
    FIELD(CurrentNote);
    FIELD(Panel_Note_Text);
    FIELD(Panel_SpendGetNotification);
    FIELD(Panel_SpendGetNotificationExp);
    FIELD(Panel_SpendGetNotificationGems);
    FIELD(Text_SpendGetNotification);
    FIELD(Text_SpendGetNotificationExperience);
    FIELD(Text_SpendGetNotificationGems);
    FIELD(color_positive);
    FIELD(color_negative);
    FIELD(Image_Sprite_Blood);
    FIELD(image_Blinking);
    FIELD(lastInteractedItem);
    OPERATION(Show_Warning_Not);
    OPERATION(Hide_Blood_Effect);
}

namespace Hearthforge {

void GameCanvas::Show_Warning_Not(const std::string& text, bool positive)
{
    NotificationBand::Show(text, positive ? NotificationBand::Kind::Ok : NotificationBand::Kind::Error);
}

Color GameCanvas::PositiveColor() const
{
    return color_positive.a > 0 ? color_positive : Color{0, 1, 0, 1};
}

Color GameCanvas::NegativeColor() const
{
    return color_negative.a > 0 ? color_negative : Color{1, 0, 0, 1};
}

static void ShowChange(SceneObject* panel, int32_t amount, const Color& color)
{
    if (!panel || amount == 0)
        return;
    if (Label* text = panel->GetBelow<Label>(true)) {
        text->SetColor(color);
        text->SetText((amount > 0 ? "+" : "") + Utils::FormatPrice(amount, false));
    }
    panel->SetActive(true);
}

void GameCanvas::Show_SpendGet(int32_t amount)
{
    ShowChange(Panel_SpendGetNotification.Get(), amount, amount > 0 ? PositiveColor() : NegativeColor());
}

void GameCanvas::Show_SpendGetGems(int32_t amount)
{
    ShowChange(Panel_SpendGetNotificationGems.Get(), amount, amount > 0 ? PositiveColor() : NegativeColor());
}

void GameCanvas::Show_Blood_Effect()
{
    if (!Image_Sprite_Blood)
        return;
    Image_Sprite_Blood->SetActive(true);
    if (ElementClipPlayer* clips = Image_Sprite_Blood->Get<ElementClipPlayer>())
        clips->Play("BloodEffect");
    CancelCalls("Hide_Blood_Effect");
    CallLater("Hide_Blood_Effect", 1);
}

void GameCanvas::Hide_Blood_Effect()
{
    Image_Sprite_Blood->SetActive(false);
}

void GameCanvas::Blink([[maybe_unused]] const std::string& destination)
{
    if (!image_Blinking)
        return;
    image_Blinking->SetActive(true);
    if (ElementClipPlayer* clips = image_Blinking->Get<ElementClipPlayer>())
        clips->Play();
}

}
