// Short messages, prompts and notes, and what the screen itself does when something happens to the player.
#include "engine/core/Clock.h"
#include "engine/core/Handlers.h"
#include "engine/text/Texts.h"
#include "engine/ui/ElementClipPlayer.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/FirstUseHint.h"
#include "meta/HintOutline.h"
#include "meta/TutorialMarkV2.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "player/furniture/PhysicalEquipmentDetails.h"
#include "player/items/ItemScript.h"
#include "player/items/NoteScript.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "ui/Utils.h"
#include "ui/menus/TravelCard.h"
#include "ui/notifications/NotificationBand.h"
#include "world/CellStreamer.h"

#include <fmt/format.h>

#include <utility>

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
    FIELD(Text_InfoKey);
    FIELD(Text_RepairHint);
    FIELD(Text_GrabHint);
    FIELD(Image_Chore);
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
    OPERATION(ShowWarningPanel);
    OPERATION(Hide_Warning);
    OPERATION(ShowHint);
    OPERATION(Hide_Note);
    OPERATION(Hide_Blood_Effect);
}

namespace Hearthforge {

const Color GameCanvas::ItemHighlightColor{216 / 255.0f, 0, 92 / 255.0f, 1};

static constexpr float BlinkDarkUntil = 0.9f; // of the clip: from here on the eyes open
static constexpr float BlinkMaxHold = 15;
static constexpr float BlinkSettle = 0.35f; // for what has just come in to be drawn once

// --- the band at the top -----------------------------------------------------------------------------------

void GameCanvas::Show_Warning_Not(const std::string& textID, bool isPositive)
{
    ShowWarningPanel(textID, isPositive);
}

void GameCanvas::ShowWarningPanel(const std::string& text, bool isPositive)
{
    NotificationBand::Show(text, isPositive ? NotificationBand::Kind::Ok : NotificationBand::Kind::Error);
}

static void HideWarningPanel(GameCanvas& hud)
{
    if (!hud.Panel_WarningPanel)
        return;
    hud.Panel_WarningPanel->SetActive(false);
    if (Label* text = hud.Panel_WarningPanel->GetBelow<Label>(true))
        text->SetText("");
}

void GameCanvas::ShowNotification(const std::string& text)
{
    NotificationBand::SetStanding(text);
}

void GameCanvas::ShowNotificationMinimap(const std::string& text)
{
    NotificationBand::SetStanding(text);
}

void GameCanvas::HideNotificationMinimap()
{
    NotificationBand::ClearStanding();
}

void GameCanvas::HideNotification()
{
    NotificationBand::ClearStanding();
}

void GameCanvas::ShowStickyNotification(const std::string& text)
{
    NotificationBand::SetObjective(text);
}

void GameCanvas::HideStickyNotification()
{
    NotificationBand::ClearObjective();
}

// --- what the player aims at -------------------------------------------------------------------------------

void GameCanvas::Show_Warning(ItemScript& item, const std::string& message)
{
    std::string text = Texts::GetOrTerm(item.Name());
    if (const PhysicalEquipmentDetails* furniture = item.Get<PhysicalEquipmentDetails>())
        text += fmt::format(" | {}: {}", Texts::GetOrTerm("Health"), furniture->Health);
    if (!message.empty())
        text += "\n" + message;
    const bool isUsed = item.itemType != ItemType::Equipment; // furniture is only taken back or mended
    if (AdvancedGameManager::IsTouchPlay()) {
        const bool isBlocked = !isUsed || (interactBlockingPopup && interactBlockingPopup->IsActive());
        HudPart::Show(Button_Interact, !isBlocked);
        if (isBlocked && HeroPlayerScript::Instance)
            HeroPlayerScript::Instance->PointerUp();
    }
    WritePrompt(text, !AdvancedGameManager::IsTouchPlay() && isUsed);
    if (lastInteractedItem != &item) {
        SetItemHighlight(lastInteractedItem.Get(), false);
        SetItemHighlight(&item, true);
        lastInteractedItem = &item;
    }
}

static void ShowPlate(const Ref<Label>& text, bool isShown)
{
    if (text)
        text->Object().Parent()->SetActive(isShown);
}

void GameCanvas::WritePrompt(const std::string& text, bool hasKey)
{
    HudPart::Write(Text_Info, text);
    ShowPlate(Text_Info, !text.empty());
    if (hasKey)
        HudPart::Write(Text_InfoKey, Input::NameOf(AdvancedGameManager::Instance->InteractingKey));
    ShowPlate(Text_InfoKey, hasKey);
}

void GameCanvas::Show_WarningShort(const std::string& message)
{
    WritePrompt(message, false);
}

void GameCanvas::Hide_Warning()
{
    SetItemHighlight(lastInteractedItem.Get(), false);
    lastInteractedItem = {};
    WritePrompt("", false);
    HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (!AdvancedGameManager::IsTouchPlay() || (hero && hero->isHoldingBox))
        return;
    HudPart::Show(Button_Interact, false);
    if (hero)
        hero->PointerUp();
}

bool GameCanvas::Offers(const SceneObject& thing)
{
    return Instance && Instance->lastInteractedItem && &Instance->lastInteractedItem->Object() == &thing;
}

void GameCanvas::SetItemHighlight(ItemScript* item, bool highlighted)
{
    if (!item)
        return;
    if (FirstUseHint* hint = item->Get<FirstUseHint>())
        hint->SetAimed(highlighted);
    else if (TutorialMarkV2* mark = item->Get<TutorialMarkV2>())
        mark->SetAimed(highlighted);
    else
        HintOutline::ShowAim(item->Object(), highlighted);
}

static void ShowKeyHint(const Ref<Label>& hint, Key AdvancedGameManager::*key, const std::string& what,
                        const std::string& price = "")
{
    const AdvancedGameManager* game = AdvancedGameManager::Instance.Get();
    if (!hint || !game)
        return;
    const std::string text =
        AdvancedGameManager::IsTouchPlay()
            ? Texts::GetOrTerm(what)
            : fmt::format("{} {}", Input::NameOf(game->*key), Texts::GetOrTerm("TO " + what));
    hint->SetText(price.empty() ? text : text + " · " + price);
    ShowPlate(hint, true);
}

void GameCanvas::Show_GrabbingHint()
{
    ShowKeyHint(Text_GrabHint, &AdvancedGameManager::GrabbingKey, "GRAB");
    if (AdvancedGameManager::IsTouchPlay())
        HudPart::Show(GrabBtn, true);
}

void GameCanvas::Hide_GrabbingHint()
{
    HudPart::Show(GrabBtn, false);
    ShowPlate(Text_GrabHint, false);
}

void GameCanvas::Show_RepareHint()
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    const std::optional<int32_t> price = hero ? hero->RepairPrice() : std::nullopt;
    ShowKeyHint(Text_RepairHint, &AdvancedGameManager::RepairingKey, "REPAIR",
                price ? Texts::Fill(Texts::GetOrTerm("{0} coins"), Utils::FormatPrice(*price, false)) : "");
}

void GameCanvas::Hide_RepareHint()
{
    ShowPlate(Text_RepairHint, false);
}

void GameCanvas::ShowHint(const std::string& text)
{
    StartRoutine(Hint(text));
}

Routine GameCanvas::Hint(std::string text)
{
    co_await Wait::Seconds(0.25f);
    Show_WarningShort(text);
    co_await Wait::Seconds(3);
    Hide_Warning();
}

// --- notes -------------------------------------------------------------------------------------------------

void GameCanvas::Show_Note(const std::string& text)
{
    StartRoutine(Note(text));
}

Routine GameCanvas::Note(std::string text)
{
    co_await Wait::Seconds(0.25f);
    Click_ShowNote();
    HudPart::Write(Panel_Note_Text, text);
    if (AudioManager::Instance)
        AudioManager::Instance->Play_Note_Reading();
}

void GameCanvas::Click_ShowNote()
{
    HudPart::Show(Panel_Note, true);
    if (AdvancedGameManager::Instance)
        AdvancedGameManager::Instance->CurrentMode = AdvancedGameManager::Mode::ReadingNote;
}

void GameCanvas::Hide_Note()
{
    HudPart::Show(Panel_Note, false);
    if (const Ref<SceneObject> note = std::exchange(CurrentNote, {}))
        note->Get<NoteScript>()->Unread();
    ResetPlayerTouch();
}

// --- money and experience that come and go -----------------------------------------------------------------

Color GameCanvas::PositiveColor() const
{
    return color_positive.a > 0 ? color_positive : Color{0, 1, 0, 1};
}

Color GameCanvas::NegativeColor() const
{
    return color_negative.a > 0 ? color_negative : Color{1, 0, 0, 1};
}

void GameCanvas::ShowChange(SceneObject* panel, const Ref<Label>& text, int32_t amount,
                            const std::string& shown, const char* lossClip)
{
    if (!panel)
        return;
    if (amount != 0) {
        if (text) {
            text->SetColor(amount > 0 ? PositiveColor() : NegativeColor());
            text->SetText((amount > 0 ? "+" : "-") + shown);
        }
        panel->SetActive(true);
    }
    if (ElementClipPlayer* clips = panel->Get<ElementClipPlayer>()) {
        if (amount < 0 && clips->Has(lossClip))
            clips->Play(lossClip);
        else
            clips->Play();
    }
}

static std::string Magnitude(int32_t amount)
{
    return Utils::FormatPrice(std::abs(int64_t(amount)), false);
}

void GameCanvas::Show_SpendGet(int32_t amount)
{
    ShowChange(Panel_SpendGetNotification.Get(), Text_SpendGetNotification, amount, Magnitude(amount),
               "CoinSpendAnim");
}

void GameCanvas::Show_SpendGetGems(int32_t amount)
{
    ShowChange(Panel_SpendGetNotificationGems.Get(), Text_SpendGetNotificationGems, amount, Magnitude(amount),
               "GemsSpendAnim");
}

void GameCanvas::Show_SpendGetExperience(int32_t amount)
{
    ShowChange(Panel_SpendGetNotificationExp.Get(), Text_SpendGetNotificationExperience, amount,
               fmt::to_string(std::abs(int64_t(amount))), "");
}

// --- what the screen itself does ---------------------------------------------------------------------------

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
    HudPart::Show(Image_Sprite_Blood, false);
}

void GameCanvas::Blink(const std::string& destination)
{
    if (!image_Blinking)
        return;
    image_Blinking->SetActive(true);
    ElementClipPlayer* clips = image_Blinking->Get<ElementClipPlayer>();
    if (!clips)
        return;
    clips->SetSpeed(1);
    clips->Play();
    blinkHold.Stop();
    blinkHold = StartRoutine(HoldBlinkWhileStreaming(Ref<ElementClipPlayer>(clips), destination));
}

static bool IsTownComing()
{
    return Dunmarrow::Streaming::CellStreamer::Active &&
           Dunmarrow::Streaming::CellStreamer::Active->IsTeleporting();
}

// After a leap through the town the eyes stay closed until the town is there.
Routine GameCanvas::HoldBlinkWhileStreaming(Ref<ElementClipPlayer> clips, std::string destination)
{
    const Ref<TravelCard> card = image_Blinking->GetBelow<TravelCard>(true).Get();
    if (card)
        card->Hide();
    co_await Wait::Frame();
    co_await Wait::Frame();
    if (!IsTownComing() || !clips)
        co_return;

    if (card)
        card->Begin(destination);
    clips->SetTime(std::max(clips->Time(), BlinkDarkUntil));
    clips->SetSpeed(0);
    const double latest = Clock::UnscaledTime() + BlinkMaxHold;
    while (IsTownComing() && Clock::UnscaledTime() < latest)
        co_await Wait::Frame();
    if (card)
        card->Finish();
    const double settled = Clock::UnscaledTime() + BlinkSettle;
    while (Clock::UnscaledTime() < settled)
        co_await Wait::Frame();
    if (clips)
        clips->SetSpeed(1);
}

}

using namespace Hearthforge;

// The buttons.
MEMBERS(Hearthforge::GameCanvas)
{
    HANDLER(Hide_Warning_Not, HideWarningPanel(self));
}
