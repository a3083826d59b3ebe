/*
 * Animates a popup from a single clock: each frame adds to the time, and every scale, height and
 * opacity is worked out anew from it. The first enabling records how the card and backdrop rest,
 * lists the parts with their start times and takes over the close button's listeners. Later
 * enablings only set the clock back. Closing runs a second, short clock, and the listeners taken
 * over are called when it ends.
 */
#include "ui/panels/OfferPopupIntro.h"

#include "engine/anim/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ElementClipPlayer.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Motion.h"
#include "engine/ui/PopIn.h"
#include "engine/ui/Rectangle.h"

#include <numbers>

KIND(OfferPopupIntro, Component)
{
    FIELD(backdrop);
    FIELD(card);
    FIELD(stagger);
    FIELD(cta);
    FIELD(closeButton);
    FIELD(closeDelay);
    OPERATION(Close);
}

namespace {

// A frame that took 0.3 seconds moves the animation on by 0.05 only, so a hitch while loading
// doesn't skip the entrance.
constexpr float LongestStep = 0.05f;
constexpr float CardRise = 45;
constexpr float PulsePeriod = 1.6f;

float Part(float value)
{
    return std::clamp(value, 0.0f, 1.0f);
}

Vec3 Flat(float scale)
{
    return {scale, scale, 1};
}

void SetHeight(Rectangle& area, float height)
{
    area.SetPosition({area.Position().x, height});
}

}

// Runs once, before anything is moved, because the opacity and height read here are what the
// animation returns to. A second run would add every part again and swap the listeners back.
void OfferPopupIntro::Prepare()
{
    prepared = true;
    if (backdrop)
        backdropAlpha = backdrop->GetColor().a;
    // Nothing else may move the card.
    if (const auto animator = card->Get<Animator>())
        animator->SetEnabled(false);
    if (const auto clips = card->Get<ElementClipPlayer>())
        clips->SetEnabled(false);
    if (const auto popIn = card->Get<PopIn>())
        popIn->SetEnabled(false);
    card->Object().SetLocalScale(Vec3(1));
    cardHeight = card->Position().y;
    cardGroup = card->Object().GetOrAdd<CanvasGroup>();

    if (closeButton) {
        closeGroup = closeButton->Object().Parent()->GetOrAdd<CanvasGroup>();
        // The button's own listeners move to closeActions, which was empty, and the button is left
        // with Close alone. Otherwise the popup would vanish before its exit could play.
        closeActions.Swap(closeButton->onClick);
        AuthoredListener& close = closeButton->onClick.authored.emplace_back();
        close.target = this;
        close.operation = "Close";
    }

    float start = ItemStart;
    for (const Ref<Rectangle>& part : stagger) {
        if (!part)
            continue;
        // A part with a layout group or several children is a row, and its active children each
        // get their own start. A single part followed by a row of three starts at 0.22, then 0.28,
        // 0.34 and 0.40, and the button to buy at 0.46 + 0.08 = 0.54.
        if (!part->Get<LayoutGroup>() && part->Object().ChildCount() <= 1) {
            AddItem(*part, start);
            start += ItemGap;
            continue;
        }
        part->Object().ForEachChild([&](SceneObject& child) {
            const auto rectangle = child.Get<Rectangle>();
            if (!child.IsActive() || !rectangle)
                return;
            AddItem(*rectangle, start);
            start += ItemGap;
        });
    }
    if (cta)
        AddItem(*cta, start + 0.08f);
}

void OfferPopupIntro::AddItem(Rectangle& part, float start)
{
    items.push_back({&part, part.Object().GetOrAdd<CanvasGroup>(), start});
}

void OfferPopupIntro::OnEnabled()
{
    if (!prepared)
        Prepare();
    time = 0;
    exiting = false;
    ctaLanded = -1;
    if (closeButton)
        closeButton->SetInteractable(false);
    // Puts everything in its starting pose at time 0, without waiting for the first frame.
    ApplyIntro();
}

void OfferPopupIntro::OnFrame()
{
    const float step = std::min(Clock::UnscaledFrame(), LongestStep);
    time += step;
    if (!exiting) {
        ApplyIntro();
        return;
    }
    exitTime += step;
    ApplyExit();
    if (exitTime < ExitTime)
        return;
    // Cleared before the listeners run. If they leave the popup open, the next frame shows it in
    // full again, as the main clock ran on during the exit.
    exiting = false;
    closeActions.Raise();
}

void OfferPopupIntro::ApplyIntro()
{
    if (backdrop && backdropAlpha >= 0)
        backdrop->SetAlpha(Motion::EaseOut(4 * time) * backdropAlpha);

    // The card starts at 0.04 seconds and rests at 0.46, having come up 45 units.
    const float risen = Part((time - 0.04f) / CardTime);
    card->Object().SetLocalScale(Flat(0.92f + 0.08f * Motion::BackOut(risen, 1.4f)));
    SetHeight(*card, cardHeight - CardRise * (1 - Motion::EaseOut(risen)));
    cardGroup->SetAlpha(Motion::EaseOut(1.8f * risen));

    for (const Item& item : items)
        if (item.rt)
            ShowItem(item);

    if (!closeGroup)
        return;
    // With the delay at 1.1 the button takes a quarter of a second to appear and can be pressed
    // from 1.35 on.
    const float open = Part(4 * (time - closeDelay));
    closeGroup->SetAlpha(Motion::EaseOut(open));
    closeGroup->Object().SetLocalScale(Flat(0.5f + 0.5f * Motion::BackOut(open, 2)));
    closeButton->SetInteractable(open >= 1);
}

void OfferPopupIntro::ShowItem(const Item& item)
{
    const float part = Part((time - item.start) / ItemTime);
    float scale = 0.6f + 0.4f * Motion::BackOut(part, 2.2f);
    item.group->SetAlpha(Motion::EaseOut(2 * part));
    if (part >= 1 && item.rt == cta) {
        if (ctaLanded < 0)
            ctaLanded = time;
        const float since = time - ctaLanded;
        // The pulse starts from scale 1 when the button has landed, and its swing grows over 0.4
        // seconds, so there is no jump. At 0.4 seconds, a quarter of the period, the scale is
        // 1.035.
        scale =
            1 + Part(since / 0.4f) * 0.035f * std::sin(2 * std::numbers::pi_v<float> * since / PulsePeriod);
    }
    item.rt->Object().SetLocalScale(Flat(scale));
}

void OfferPopupIntro::Close()
{
    if (exiting)
        return;
    exiting = true;
    exitTime = 0;
    closeButton->SetInteractable(false);
}

void OfferPopupIntro::ApplyExit()
{
    const float part = Part(exitTime / ExitTime);
    // Squared, so the exit starts slowly: halfway through, gone is 0.25, the card's scale 0.985
    // and its opacity 0.75.
    const float gone = part * part;
    card->Object().SetLocalScale(Flat(1 - 0.06f * gone));
    cardGroup->SetAlpha(1 - gone);
    if (closeGroup)
        closeGroup->SetAlpha(1 - gone);
    if (backdrop && backdropAlpha >= 0)
        backdrop->SetAlpha((1 - gone) * backdropAlpha);
}

// Puts back the card and the backdrop as they were found, even when the popup is switched off in
// mid-animation. The parts need nothing here, since the next enabling poses them anew.
void OfferPopupIntro::OnDisabled()
{
    if (!prepared)
        return;
    if (backdrop && backdropAlpha >= 0)
        backdrop->SetAlpha(backdropAlpha);
    if (!card)
        return;
    card->Object().SetLocalScale(Vec3(1));
    SetHeight(*card, cardHeight);
    cardGroup->SetAlpha(1);
}
