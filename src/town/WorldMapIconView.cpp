/*
 * Places, sizes and colours one pin of the map. SetUp ties it to its icon and map; before that the
 * handlers do nothing. ShowSize lays it out for the large or small map and ShowFocus colours it by
 * whether the player is being sent there. Both run on their events and when the pin is enabled,
 * while OnLateFrame moves it along with the map.
 */
#include "town/WorldMapIconView.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "hud/HudPart.h"
#include "packages/map/TownMap.h"
#include "town/MapFocus.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"

KIND(WorldMapIconView, Component)
{
    ORDER(4); // the map has moved by then
    FIELD(head);
    FIELD(image);
    FIELD(plate);
    FIELD(tail);
    FIELD(dot);
    FIELD(label);
    FIELD(labelRoot);
    FIELD(ring);
    FIELD(tag);
    FIELD(tailColor);
    FIELD(labelGap);
    FIELD(pinExtraLength);
    FIELD(focusColor);
    FIELD(focusLabelColor);
    FIELD(fadedTint);
    FIELD(pulseSeconds);
    OPERATION(Tap);
}

static constexpr double IgnoresTaps = 0.5; // seconds: the tap that opened the map isn't for it
static constexpr float TagMargin = 18;

void WorldMapIconView::OnCreated()
{
    WorldMap::OnSizeChanged.Add(this, [this](bool) { ShowSize(); });
    MapFocus::Changed.Add(this, [this] { ShowFocus(); });
}

void WorldMapIconView::SetUp(WorldMapIcon& icon, const TownMap& townMap)
{
    owner = &icon;
    map = &townMap;
    spawnTime = Clock::GameTime();
    image->SetSprite(icon.icon);
    label->SetTerm(icon.Name());
    // The original colours and outline are kept before ShowFocus changes them. Fading starts from
    // these each time, so it doesn't add up.
    labelColor = label->GetColor();
    labelOutline = label->outlineWidth;
    inkColor = image->GetColor();
    ShowSize();
    ShowFocus();
    // The icon's OnEnabled and OnDisabled can't reach a pin that isn't made yet, so its present
    // state is taken over here.
    Object().SetActive(icon.IsActiveAndEnabled());
}

void WorldMapIconView::OnEnabled()
{
    if (!owner)
        return;
    ShowSize();
    ShowFocus();
}

void WorldMapIconView::OnLateFrame()
{
    if (!owner || !map)
        return;
    Get<Rectangle>()->SetPosition(map->PositionOf(owner->Object().Position()));
    if (focus == Focus::On)
        Pulse();
}

void WorldMapIconView::Tap()
{
    if (!owner || !map->IsFull() || Clock::GameTime() - spawnTime < IgnoresTaps)
        return;
    // Set before the click is raised, so its handlers can already ask which icon was tapped.
    if (WorldMap::instance)
        WorldMap::instance->LastTappedIcon = owner;
    owner->onClick.Raise();
}

static Color Faded(const Color& color, const Color& tint)
{
    return {color.r * tint.r, color.g * tint.g, color.b * tint.b, color.a * tint.a};
}

static Color WithAlpha(Color color, float alpha)
{
    color.a = alpha;
    return color;
}

// --- its look ----------------------------------------------------------------------------------------------

void WorldMapIconView::ShowSize()
{
    if (!owner)
        return;
    const bool isFull = map->IsFull();
    const float angle = glm::radians(owner->pinAngle);
    const float length = isFull ? owner->pinLength + pinExtraLength : 0;
    // The angle runs clockwise from up, hence sine for x and cosine for y: 90 degrees with a
    // length of 46 + 10 puts the head at (56, 0). On the small map the length is 0 and the head
    // lies on the place.
    const Vec2 offset = Vec2(std::sin(angle), std::cos(angle)) * length;
    head->SetPosition(offset);
    head->Object().SetLocalScale(Vec3(isFull ? 1.0f : 0.55f));
    plate->takesTouches = isFull;
    tail->Object().SetActive(isFull);
    tail->Area().SetSizeDelta({tail->Area().SizeDelta().x, length});
    // Negative because a positive turn around z goes counterclockwise.
    tail->Object().SetLocalRotation(glm::angleAxis(-angle, Vec3(0, 0, 1)));
    dot->Object().SetActive(isFull);

    Rectangle& name = *labelRoot->Get<Rectangle>();
    // The name goes on the side away from the place. The small tolerance is for level pins: at 90
    // degrees the cosine may come out just below zero, which would drop the name under the head.
    const bool isAbove = offset.y >= -0.01f;
    name.SetPivot({0.5f, isAbove ? 0.0f : 1.0f});
    // A gap of 2 and a head 40 high put the name 22 from the head's centre.
    const float away = labelGap + head->Size().y * 0.5f;
    name.SetPosition(offset + Vec2(0, isAbove ? away : -away));
    // The same rule as in ShowFocus, so it doesn't matter which of the two ran last.
    labelRoot->SetActive(isFull && focus != Focus::Off);
    ShowTag();
}

void WorldMapIconView::ShowFocus()
{
    if (!owner)
        return;
    const std::vector<std::string_view>* names = MapFocus::Current();
    // Goes by the object's name, not the label. No list means no pin is special; with a list, the
    // pins on it are On and the others Off.
    focus = !names                                               ? Focus::None
            : std::ranges::count(*names, owner->Object().Name()) ? Focus::On
                                                                 : Focus::Off;
    const bool isFaded = focus == Focus::Off;
    image->SetColor(isFaded ? Faded(inkColor, fadedTint) : inkColor);
    plate->SetColor(isFaded ? Faded(owner->iconColor, fadedTint) : owner->iconColor);
    // For a faded pin 0.9 becomes 0.36, and the dot shares it.
    const float alpha = tailColor.a * (isFaded ? 0.4f : 1);
    tail->SetColor(WithAlpha(tailColor, alpha));
    dot->SetColor({1, 1, 1, alpha});
    ring->Object().SetActive(focus == Focus::On);
    label->outlineWidth = focus == Focus::On ? 0 : labelOutline;
    label->SetColor(focus == Focus::On ? focusLabelColor : labelColor);
    label->Mark();
    labelRoot->SetActive(map->IsFull() && !isFaded);
    ShowTag();
}

// A plate behind the name, as wide as that.
void WorldMapIconView::ShowTag() const
{
    // Reads whether the name is shown, so both callers set labelRoot first.
    const bool isShown = focus == Focus::On && labelRoot->IsActiveItself();
    tag->Object().SetActive(isShown);
    if (!isShown)
        return;
    const Rectangle& name = *labelRoot->Get<Rectangle>();
    tag->SetColor(focusColor);
    tag->Area().SetPivot(name.Pivot());
    tag->Area().SetPosition(name.Position());
    tag->Area().SetSizeDelta({label->PreferredSize().x + TagMargin, name.Size().y});
}

// A ring that widens and fades.
void WorldMapIconView::Pulse() const
{
    // Unscaled time keeps the ring moving even when game time stands still. At 4 s with rounds of
    // 1.6 s, 2.5 rounds have passed and left is 0.5: the scale is about 1.41 and the alpha 0.475.
    // The square makes the ring widen quickly at first and then slow down.
    const double rounds = Clock::UnscaledTime() / pulseSeconds;
    const float left = 1 - float(rounds - std::floor(rounds));
    ring->Object().SetLocalScale(Vec3(0.85f + 0.75f * (1 - left * left)));
    ring->SetColor(WithAlpha(focusColor, 0.95f * left));
}
