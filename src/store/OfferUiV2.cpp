/*
 * Supplies what the offers are built of. Take borrows nodes, labels and an icon from the store's
 * panel and the seller's chat, and the builders below make layers, ribbons, rows and buttons out
 * of them, mostly through ShopV2. The last part draws sprites by formula, each on its first
 * request, and keeps it in a static for later calls. The kit points into panels it doesn't own,
 * and any piece of it may be missing, so callers must check those they dereference.
 */
#include "store/OfferUiV2.h"

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DrawnSprite.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "store/ShopV2.h"
#include "trading/ChatControl.h"
#include "trading/MessageBubble.h"
#include "ui/KeyPress.h"
#include "ui/panels/PanelLoader.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using Hearthforge::GameCanvas;

namespace OfferUiV2 {

// --- what the store lends ----------------------------------------------------------------------------------

static const Label* LabelAt(const SceneObject* node, std::string_view path)
{
    const SceneObject* found = node ? node->FindPath(path) : nullptr;
    return found ? found->Get<Label>() : nullptr;
}

static void TakeChat(Kit& kit, const GameCanvas& hud)
{
    // The chat is optional: without it the kit merely lacks the money icon's name and the gothic
    // label.
    const ChatControl* chat =
        hud.Panel_CarSeller ? hud.Panel_CarSeller->GetBelow<ChatControl>(true) : nullptr;
    if (!chat)
        return;
    kit.moneyIcon = chat->moneyIconName;
    if (chat->sellerBubblePrefab)
        kit.gothic = chat->sellerBubblePrefab->Object().GetBelow<Label>(true);
}

Kit Take()
{
    Kit kit;
    const GameCanvas* hud = GameCanvas::Instance.Get();
    const SceneObject* store = hud ? hud->IapPopup.Load() : nullptr;
    // Without a HUD or a store the kit comes back empty, so that the caller can give up building.
    if (!store)
        return kit;
    kit.coins = store->FindPath("SafeArea/Panel/ContentPanel/CoinsPopupNew/Content");
    kit.gems = store->FindPath("SafeArea/Panel/ContentPanel/GemsPopupNew/Content");
    if (kit.coins) {
        kit.best = kit.coins->FindChild("1mil");
        kit.normal = kit.coins->FindChild("10000");
    }
    // LabelAt and Sprite accept a null node, so a missing best pack gives null here and no crash.
    kit.bebas = LabelAt(kit.best, "Text");
    kit.button = LabelAt(kit.best, "BuyBtnIap/Text");
    TakeChat(kit, *hud);
    return kit;
}

SpritePtr Kit::Coin() const
{
    return Sprites::Named("coin");
}

SpritePtr Kit::Gem() const
{
    return Sprites::Named("gem");
}

SpritePtr Sprite(const SceneObject* node, std::string_view path)
{
    // An empty path means the node itself.
    const SceneObject* found = node && !path.empty() ? node->FindPath(path) : node;
    const Picture* picture = found ? found->Get<Picture>() : nullptr;
    return picture ? picture->GetSprite() : nullptr;
}

// --- what offers are built of ------------------------------------------------------------------------------

Picture& Layer(SceneObject& root, int order)
{
    constexpr float Overhang = 50;
    // The sprites of an offer belong to the store's panel, so the panel is held on behalf of the
    // root that shows them.
    PanelLoader::Hold(PanelId::IapPopup, Ref<Referable>(&root));
    root.GetOrAdd<Rectangle>()->Stretch();
    auto* canvas = root.GetOrAdd<Canvas>();
    canvas->hasOwnOrder = true;
    canvas->order = order;
    Picture& backdrop = ShopV2::Img("Backdrop", root, nullptr, {0, 0, 0, 0.95f});
    // Catches touches beside the card, which would otherwise reach what lies under the popup.
    backdrop.takesTouches = true;
    // A negative margin: the backdrop reaches 50 past each edge, so a root 1000 wide gets one of
    // 1100.
    backdrop.Area().Stretch(-Overhang);
    return backdrop;
}

Label& Tmp(std::string_view name, SceneObject& parent, std::string_view text, float size, const Color& color,
           const Label& from)
{
    Label& label = *ShopV2::Rect(name, parent, {0, 0}, {1, 1}, {0, 0}, {0, 0}).Object().Add<Label>();
    // Only the font is taken from the other label; size, colour and alignment are set here.
    label.font = from.font;
    label.fontSize = size;
    label.alignment = Alignment::Center;
    label.wraps = false;
    // Lets a touch on the text through to the button under it.
    label.takesTouches = false;
    label.SetText(text);
    label.SetColor(color);
    return label;
}

Label& Left(Label& label, float x, float y, float width, float height)
{
    // With this pivot x is the left edge, measured from the parent's middle: x -200 and width 300
    // cover -200 to 100.
    label.Area().SetPivot({0, 0.5f});
    label.Area().Place(Vec2(0.5f), Vec2(0.5f), {x, y}, {width, height});
    label.alignment = Alignment::Left;
    return label;
}

Picture& Tag(SceneObject& parent, std::string_view text, const Color& fill, float size, const Label& font)
{
    Picture& tag = ShopV2::Img("Tag", parent, ShopV2::VeilSprite(), fill);
    auto* row = tag.Object().Add<HorizontalLayout>();
    row->padding = {14, 2, 14, 4};
    row->alignment = Alignment::Center;
    row->controlsWidth = row->controlsHeight = true;
    Label& label = Tmp("Text", tag.Object(), text, size, White, font);
    label.Object().Add<LayoutElement>()->preferredSize.y = size + 4;
    return tag;
}

Label& Ribbon(SceneObject& card, const Kit& kit, const Vec2& position, float width, std::string_view text)
{
    const SpritePtr sprite = Sprite(kit.best, "BuyBtnIap");
    // The tails are made before the ribbon, so it covers their inner ends. For a width of 600 they
    // are centred at 308 to either side and reach 353, which leaves 53 in view past the ribbon's
    // 300.
    for (const float side : {-1.0f, 1.0f}) {
        Picture& tail = ShopV2::Img("RibbonTail", card, sprite, RibbonDark);
        ShopV2::Center(tail.Area(), position + Vec2(side * (width / 2 + 8), -12), {90, 74});
    }
    Picture& ribbon = ShopV2::Img("Ribbon", card, sprite, RibbonRed);
    ShopV2::Center(ribbon.Area(), position, {width, 88});
    Label& title = Tmp("Title", ribbon.Object(), text, 64, White, *kit.bebas);
    ShopV2::Stretch(title.Area(), 20, 0, 20, 0);
    // A long title may shrink from 64 down to 36, as Tmp has turned wrapping off.
    title.smallestSize = 36;
    return title;
}

Button& CloseButton(SceneObject& card, const Vec2& position)
{
    const SpritePtr circle = Sprites::Named("Notifications/pill_circle");
    Picture& close = ShopV2::Img("Close", card, circle, White);
    close.takesTouches = true;
    ShopV2::Center(close.Area(), position, Vec2(80));
    Picture& disc = ShopV2::Img("Disc", close.Object(), circle, Pink);
    ShopV2::Center(disc.Area(), {0, 0}, Vec2(70));
    // Two bars, turned 45 degrees either way, make the cross.
    for (const float turn : {-45.0f, 45.0f}) {
        Picture& bar = ShopV2::Img("Bar", disc.Object(), ShopV2::VeilSprite(), White);
        bar.borderScale = 6;
        ShopV2::Center(bar.Area(), {0, 0}, {38, 8});
        bar.Object().SetLocalRotation(Space::FromEuler({0, 0, turn}));
    }
    close.Object().Add<KeyPress>()->key = Key::Escape;
    return *close.Object().GetOrAdd<Button>();
}

Picture& Row(SceneObject& card, const Kit& kit, const Vec2& leftMiddle, const Vec2& size,
             const RowContent& content, const RowStyle& style)
{
    // All measures follow from the height. At 100 the icon's middle is 72 from the left and the
    // texts begin at about 150; the title has a font of 54 in a strip 60 high, the line under it
    // 27 in a strip of 31.
    const float h = size.y;
    Picture& row = ShopV2::Img("Row", card, ShopV2::VeilSprite(), style.fill);
    row.Area().SetPivot({0, 0.5f});
    row.Area().Place(Vec2(0.5f), Vec2(0.5f), leftMiddle, size);
    row.outlineColor = style.edge;
    row.outlineWidth = 2;
    Picture& icon = ShopV2::Img("Icon", row.Object(), content.icon, White);
    icon.keepsAspect = true;
    icon.Area().Place({0, 0.5f}, {0, 0.5f}, {0.72f * h, 0}, Vec2(content.iconSize));
    Label& title = Tmp("Title", row.Object(), content.title, 0.54f * h, content.titleColor, *kit.bebas);
    ShopV2::Stretch(title.Area(), 1.5f * h, 0.4f * h, 12, 0);
    Label& sub = Tmp("Sub", row.Object(), content.sub, 0.27f * h, style.subColor, kit.Body());
    ShopV2::Stretch(sub.Area(), 1.5f * h + 2, 0.06f * h, 12, 0.63f * h);
    title.alignment = sub.alignment = Alignment::Left;
    return row;
}

// --- what is drawn -----------------------------------------------------------------------------------------

static float Held(float value)
{
    return std::clamp(value, 0.0f, 1.0f);
}

// Where the point lies within one of so many equal sectors, 0 to 1.
static float InSector(const Vec2& point, float sectors)
{
    // The angle runs from minus half a turn to half a turn, so the value can be negative; taking
    // off the floor turns -0.25 into 0.75 and leaves no seam.
    const float turns = std::atan2(point.y, point.x) / (2 * std::numbers::pi_v<float>)*sectors;
    return turns - std::floor(turns);
}

SpritePtr StarSprite()
{
    static const SpritePtr star = DrawnSprite::Make("OfferStar", 128, 128, [](const Vec2& point) {
        // notch is 0 at the edges of a sector and 1 in its middle, so the outline swings between a
        // radius of 63 and 51.66 and makes 16 points.
        const float part = InSector(point, 16), notch = Held(2 * std::min(part, 1 - part));
        // The added 0.5 centres the fade on the outline: alpha drops from 1 to 0 within one pixel,
        // which smooths the edge.
        return Color{1, 1, 1, Held(63 - 11.34f * notch - glm::length(point) + 0.5f)};
    });
    return star;
}

SpritePtr RaysSprite()
{
    static const SpritePtr rays = DrawnSprite::Make("OfferRays", 256, 256, [](const Vec2& point) {
        // Each of the 18 sectors holds one ray around 0.25. It is full up to about 0.08 to either
        // side, gone from about 0.21 on, and the rest of the sector is empty.
        const float ray = Held(1.6f * Held(1 - 4.8f * std::abs(InSector(point, 18) - 0.25f)));
        // The root keeps the rays bright for longer on their way out: at 96 of 128 they still have
        // half their strength.
        return Color{1, 1, 1, std::sqrt(Held(1 - glm::length(point) / 128)) * ray};
    });
    return rays;
}

SpritePtr GradientSprite()
{
    static const SpritePtr gradient = DrawnSprite::Make("OfferGradient", 4, 64, [](const Vec2& point) {
        // Runs from 0.48 in the row at -31.5 to 1 in the row at 31.5, the middles of the first and
        // last of the 64 rows.
        const float grey = 0.48f + 0.52f * Held((point.y + 31.5f) / 63);
        return Color{grey, grey, grey, 1};
    });
    return gradient;
}

SpritePtr PlusBadgeSprite()
{
    static const SpritePtr badge = DrawnSprite::Make("OfferPlus", 128, 128, [](const Vec2& point) {
        constexpr float Reach = 21.725f;
        constexpr Color Green{0.31f, 0.82f, 0.43f, 1}, Brass{1, 0.77f, 0.24f, 1};
        const auto toBar = [](float along, float across) {
            // The distance to a line from -Reach to Reach; past its ends it is measured to the
            // nearest end, which makes the bar's tips round.
            return std::hypot(std::max(std::abs(along) - Reach, 0.0f), across);
        };
        // The nearer of the two bars counts, with the axes swapped for the second. Each is half
        // covered at a distance of 9.075, so the arms end at about 30.8 from the middle.
        const float plus = Held(9.575f - std::min(toBar(point.x, point.y), toBar(point.y, point.x)));
        const float away = glm::length(point);
        // Within a radius of 55 lies the white disc with its navy plus; outside it a rim, brass on
        // the left half and green on the right.
        Color color = Mix(point.x < 0 ? Brass : Green, Mix(White, Navy, plus), Held(55.5f - away));
        // Set last, because the mixing above would otherwise decide the alpha; it ends the rim at
        // a radius of 63.
        color.a = Held(63.5f - away);
        return color;
    });
    return badge;
}

}
