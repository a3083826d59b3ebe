#include "ui/notifications/NotificationBand.h"

#include "base/Unicode.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Font.h"
#include "engine/ui/Label.h"
#include "engine/ui/LookPad.h"
#include "engine/ui/Motion.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Rectangle.h"
#include "hud/GameCanvas.h"
#include "meta/GuideArrowV2.h"
#include "packages/vehicle/CarController.h"
#include "ui/loading/DPLoadScreen.h"
#include "ui/notifications/NotificationPill.h"
#include "ui/panels/PopupQueue.h"
#include "ui/sound/GameAudio.h"
#include "ui/sound/GameSound.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

using Hearthforge::GameCanvas;

KIND(NotificationBand, Component) {}

namespace {

constexpr int SortingOrder = 10;
constexpr float EnterSeconds = 0.42f;
constexpr float LeaveSeconds = 0.26f;
constexpr float DropDistance = 110;
constexpr float Overshoot = 1.2f;
constexpr float HurrySeconds = 1.1f; // while others wait
constexpr float ReadsASecond = 12;   // letters
constexpr float FillSeconds = 0.5f;
constexpr float PulseSeconds = 0.6f;
constexpr float BumpSeconds = 0.32f;

constexpr std::array<float, 6> ShakeKeys{0, -9, 8, -6, 4, 0};
constexpr float ShakeSeconds = 0.42f;

// From 0 up to 1 and back.
float Swing(float part)
{
    return part >= 0 && part < 1 ? std::sin(std::numbers::pi_v<float> * part) : 0;
}

float Shake(float time)
{
    if (time <= 0 || time >= ShakeSeconds)
        return 0;
    const float place = time / ShakeSeconds * float(ShakeKeys.size() - 1);
    const auto i = size_t(place);
    return glm::mix(ShakeKeys[i], ShakeKeys[i + 1], place - float(i));
}

}

void NotificationBand::Show(std::string_view text, Kind kind)
{
    if (instance && !text.empty())
        instance->Enqueue(std::make_shared<Item>(Item::Make(text, kind)));
}

void NotificationBand::ShowAfterPopups(std::string_view text, Kind kind)
{
    if (!instance || text.empty())
        return;
    Item item = Item::Make(text, kind);
    item.waitsForPopups = true;
    instance->afterPopups.push_back(std::make_shared<Item>(std::move(item)));
}

void NotificationBand::SetStanding(std::string_view text)
{
    if (!instance || text.empty())
        return;
    Item item = Item::Make(text, Kind::Hint);
    if (instance->standing && instance->standing->key == item.key)
        return;
    item.standing = true;
    instance->standing = std::make_shared<Item>(std::move(item));
}

void NotificationBand::ClearStanding()
{
    if (instance)
        instance->standing = nullptr;
}

void NotificationBand::SetObjective(std::string_view text, std::string_view icon)
{
    if (!instance || text.empty())
        return;
    Item item = Item::Make(text, Kind::Hint);
    item.standing = true;
    if (!icon.empty())
        item.icon = icon;
    if (instance->objective && instance->objective->key == item.key)
        instance->UpdateObjective(item);
    else
        instance->objective = std::make_shared<Item>(std::move(item));
}

void NotificationBand::UpdateObjective(const Item& item)
{
    if (objective->chip == item.chip)
        return;
    const float fill = BarFill();
    const bool hasGrown = item.progress > objective->progress;
    objective->chip = item.chip;
    objective->progress = item.progress;
    if (current != objective)
        return;
    bumpTime = 0;
    if (hasGrown) {
        fillFrom = fill;
        fillTime = pulseTime = 0;
    }
    Refresh();
}

void NotificationBand::NudgeObjective()
{
    if (instance && instance->objective && instance->current == instance->objective &&
        instance->phase == Phase::Shown)
        instance->pulseTime = instance->bumpTime = 0;
}

void NotificationBand::ClearObjective()
{
    if (instance)
        instance->objective = nullptr;
}

void NotificationBand::StandAbove(int order)
{
    if (instance)
        instance->Get<Canvas>()->order = std::max(SortingOrder, order + 1);
}

void NotificationBand::Create(GameCanvas& canvas)
{
    if (instance)
        return;
    for (const Ref<SceneObject>& older : {canvas.Panel_WarningPanel, canvas.NotificationTop,
                                          canvas.StickyNotificationTop, canvas.NotificationMinimap})
        if (older)
            older->SetActive(false);

    const auto area = [&canvas](const char* path) {
        const SceneObject* object = canvas.Object().FindPath(path);
        return object ? object->Get<Rectangle>() : nullptr;
    };
    std::string font = "OpenSans-Bold";
    if (Font::Named(font)->Name() != font && canvas.DealershipTxt)
        font = canvas.DealershipTxt->font;
    Rectangle* left = area("SafeArea/Panel_Details/AreaDealershipClosed");
    Rectangle* right = area("SafeArea/Panel_Details/RightArea/Area_Gems");
    if (left && right && left->WorldCorners()[0].x > right->WorldCorners()[0].x)
        std::swap(left, right);
    Create(canvas.Object(), left, right, font);
}

NotificationBand* NotificationBand::Create(SceneObject& parent, Rectangle* left, Rectangle* right,
                                           std::string_view font)
{
    SceneObject* object = SceneObject::Create("NotificationBand", &parent);
    object->Add<Rectangle>()->Stretch();
    auto* canvas = object->Add<Canvas>();
    canvas->hasOwnOrder = true;
    canvas->order = SortingOrder;
    auto* band = object->Add<NotificationBand>();
    band->pill = object->Add<NotificationPill>();
    band->pill->left = left;
    band->pill->right = right;
    band->pill->Build(font);
    instance = band;
    return band;
}

void NotificationBand::OnCreated()
{
    refused = Content::Load<GameSound>("sounds/refused");
    Texts::LanguageChanged().Add(Ref<Referable>(this), [this] { Translate(); });
}

void NotificationBand::Refresh()
{
    pill->Refresh(*current, queue.size());
}

// What stays would stay in the old language.
void NotificationBand::Translate()
{
    for (const ItemPtr& item : {standing, objective, current})
        if (item)
            item->Translate();
    if (current)
        Refresh();
}

void NotificationBand::Enqueue(ItemPtr item)
{
    if (current && !current->standing && phase != Phase::Leaving && current->key == item->key) {
        ++current->count;
        remaining = current->seconds;
        bumpTime = 0;
        age = EnterSeconds; // its kind's effect plays again
        Refresh();
        return;
    }
    if (std::ranges::any_of(queue, [&](const ItemPtr& each) { return each->key == item->key; }))
        return;
    queue.push_back(std::move(item));
    if (current)
        Refresh();
}

// By a panel, that is, whether or not it stops the player. The pad by which a finger looks round lies there
// all the time.
static bool IsMiddleCovered()
{
    const SceneObject* top = Pointers::TopAt(Canvas::ScreenSize() / 2.0f);
    return top && !top->Get<LookPad>();
}

// What stays until it is done. It would only be in the way of a panel or of a ride through the town, but
// whoever drives needs it.
NotificationBand::ItemPtr NotificationBand::Staying() const
{
    const bool isPanelOpen =
        GameCanvas::Instance && GameCanvas::Instance->isPaused && !CarController::ActivePlayerCar;
    if (isPanelOpen || PopupQueue::AnyOpen() || IsMiddleCovered() || GuideArrowV2::Blinking())
        return nullptr;
    return standing ? standing : objective;
}

NotificationBand::ItemPtr NotificationBand::TakeNext()
{
    if (queue.empty())
        return Staying();
    ItemPtr next = std::move(queue.front());
    queue.pop_front();
    return next;
}

void NotificationBand::Begin(ItemPtr item)
{
    current = std::move(item);
    age = 0;
    remaining = current->seconds;
    readAt = float(ToUtf16(current->title).size()) / ReadsASecond;
    bumpTime = 1;
    fillTime = FillSeconds;
    pulseTime = PulseSeconds;
    Enter(Phase::Entering);
    pill->body->Object().SetActive(true);
    Refresh();
    if (current->kind == Kind::Error)
        GameAudio::Play(refused);
}

void NotificationBand::Enter(Phase next)
{
    phase = next;
    phaseTime = 0;
}

bool NotificationBand::IsOver(float frame)
{
    if (current->standing)
        return !queue.empty() || current != Staying();
    if (current->waitsForPopups && !PopupQueue::IsIdle()) { // one has come meanwhile
        afterPopups.push_back(current);
        return true;
    }
    if (!queue.empty())
        remaining = std::min(remaining, HurrySeconds);
    remaining -= frame;
    return remaining <= 0 && age >= readAt;
}

void NotificationBand::OnFrame()
{
    if (DPLoadScreen::IsBeforeScene())
        return;
    if (!afterPopups.empty() && PopupQueue::IsIdle())
        for (ItemPtr& item : std::exchange(afterPopups, {}))
            Enqueue(std::move(item));
    const float frame = Clock::UnscaledFrame();
    for (float* time : {&phaseTime, &age, &bumpTime, &fillTime, &pulseTime})
        *time += frame;

    switch (phase) {
    case Phase::Hidden:
        if (ItemPtr next = TakeNext())
            Begin(std::move(next));
        break;
    case Phase::Entering:
        if (phaseTime >= EnterSeconds)
            Enter(Phase::Shown);
        break;
    case Phase::Shown:
        if (IsOver(frame))
            Enter(Phase::Leaving);
        break;
    case Phase::Leaving:
        if (phaseTime >= LeaveSeconds) {
            current = nullptr;
            Enter(Phase::Hidden);
            pill->body->Object().SetActive(false);
        }
        break;
    }
    if (!current)
        return;
    Animate();
    pill->Place();
}

void NotificationBand::Animate()
{
    float offset = 0, opacity = 1;
    if (phase == Phase::Entering) {
        const float part = std::min(phaseTime / EnterSeconds, 1.0f);
        offset = (1 - Motion::BackOut(part, Overshoot)) * DropDistance;
        opacity = std::min(part / 0.4f, 1.0f);
    } else if (phase == Phase::Leaving) {
        const float part = std::min(phaseTime / LeaveSeconds, 1.0f);
        offset = part * part * DropDistance;
        opacity = 1 - part;
    }

    const float time = age - EnterSeconds;
    const Color kindColor = StyleOf(current->kind).color;
    Color color = kindColor;
    float shake = 0, scale = 1;
    if (current->kind == Kind::Error) {
        shake = current->standing ? 0 : Shake(time);
        const float glow = time >= 0 ? std::max(1 - time / 0.6f, 0.0f) : 0;
        pill->shadow->SetColor({color.r, color.g, color.b, 0.45f + 0.35f * glow});
    } else if (!current->standing) {
        if (current->kind == Kind::Ok)
            scale += 0.22f * Swing(time / 0.35f);
        else if (current->kind == Kind::Hint && time >= 0 && time < 1)
            scale += 0.16f * Swing(2 * time - std::floor(2 * time)); // two beats
        else if (current->kind == Kind::Night)
            color =
                Mix(color, {}, (std::sin(age * 2 * std::numbers::pi_v<float> / 1.6f) * 0.5f + 0.5f) * 0.25f);
    }

    const float pulse = Swing(pulseTime / PulseSeconds);
    const Color good = StyleOf(Kind::Ok).color;
    color = Mix(color, good, pulse);
    if (pulse > 0)
        scale = std::max(scale, 1 + 0.3f * pulse);

    pill->circle->SetColor(color);
    pill->circle->Object().SetLocalScale(Vec3(scale));
    pill->body->SetPosition({shake, offset});
    pill->body->Object().SetLocalScale(Vec3(1 + 0.06f * pulse));
    pill->group->SetAlpha(opacity);
    AnimateBar(Mix(kindColor, good, pulse), pulse);
    AnimateBadges();
}

float NotificationBand::BarFill() const
{
    if (!current || current->progress < 0)
        return 0;
    return glm::mix(fillFrom, current->progress, Motion::EaseOut(fillTime / FillSeconds));
}

void NotificationBand::AnimateBar(const Color& color, float pulse)
{
    pill->bar->SetColor(color);
    pill->ThickenBar(pulse);
    if (current->progress >= 0)
        pill->bar->SetFillAmount(BarFill());
    else if (!current->standing)
        pill->bar->SetFillAmount(remaining / current->seconds);
}

void NotificationBand::AnimateBadges()
{
    const float part = bumpTime / BumpSeconds;
    const float scale =
        part >= 1 ? 1 : 0.5f + 0.5f * std::clamp(Motion::BackOut(part, Overshoot), 0.0f, 1.0f);
    pill->count.rect->Object().SetLocalScale(Vec3(scale));
    pill->chip.rect->Object().SetLocalScale(Vec3(current->progress >= 0 ? scale : 1));
}
