// What the store's cards and all offers are built with.
#include "engine/content/Content.h"
#include "engine/text/Texts.h"
#include "engine/ui/DrawnSprite.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "store/PurchasesV2.h"
#include "store/ShopV2.h"

#include <algorithm>

// Img, Tmp and the cards get their objects here. Anchors are fractions of the parent, and offsets
// are distances from them to the lower left and upper right corners; equal anchors with zero
// offsets give an empty rectangle that the caller has to place.
Rectangle& ShopV2::Rect(std::string_view name, SceneObject& parent, const Vec2& anchorMin,
                        const Vec2& anchorMax, const Vec2& offsetMin, const Vec2& offsetMax)
{
    SceneObject* element = SceneObject::Create(name, &parent);
    // The new object takes its parent's layer, so that it is treated like the popup around it.
    element->SetLayer(parent.Layer());
    Rectangle& rectangle = *element->Add<Rectangle>();
    rectangle.SetAnchors(anchorMin, anchorMax);
    rectangle.SetOffsets(offsetMin, offsetMax);
    return rectangle;
}

// The picture fills its parent until the caller moves it with Place, Stretch or Center.
Picture& ShopV2::Img(std::string_view name, SceneObject& parent, SpritePtr sprite, const Color& color,
                     PictureType type)
{
    Picture& picture = *Rect(name, parent, {0, 0}, {1, 1}, {0, 0}, {0, 0}).Object().Add<Picture>();
    // The wanted type needs a sprite with a border; without one, or without a sprite, it falls
    // back to Simple. This has to be read before the sprite is moved away below.
    picture.type = sprite && sprite->border != Vec4(0) ? type : PictureType::Simple;
    // Touches pass through to the card, which sells as a whole.
    picture.takesTouches = false;
    picture.SetSprite(std::move(sprite));
    picture.SetColor(color);
    return picture;
}

// The four distances count inwards from the parent's edges, hence the minus for right and top.
void ShopV2::Stretch(Rectangle& rectangle, float left, float bottom, float right, float top)
{
    rectangle.SetAnchors({0, 0}, {1, 1});
    rectangle.SetOffsets({left, bottom}, {-right, -top});
}

// The position is that of the left upper corner, or of the left lower one if the anchor is at the
// bottom. To centre something on an anchor of 0.5, x must be minus half the width, such as -190
// for 380.
void ShopV2::Place(Rectangle& rectangle, const Vec2& anchor, const Vec2& position, const Vec2& size)
{
    rectangle.SetPivot({0, anchor.y == 0 ? 0 : 1});
    rectangle.Place(anchor, anchor, position, size);
}

void ShopV2::Center(Rectangle& rectangle, const Vec2& position, const Vec2& size)
{
    rectangle.SetPivot(Vec2(0.5f));
    rectangle.Place(Vec2(0.5f), Vec2(0.5f), position, size);
}

SpritePtr ShopV2::Rounded(bool isOutline)
{
    constexpr int Size = 64;
    // The border is wider than the radius, so the round corners lie wholly within the part that
    // isn't stretched.
    constexpr float Radius = 14, Line = 4, Border = 16;
    return DrawnSprite::Make(
        isOutline ? "ShopStamp" : "ShopVeil", Size, Size,
        [isOutline](const Vec2& point) {
            // The distance counts from the centre of the corner's circle, 32 - 14 = 18 from the
            // middle on both axes; further in it is 0.
            const Vec2 corner = glm::max(glm::abs(point) - (Size / 2 - Radius), Vec2(0));
            const float away = glm::length(corner);
            // The edge fades over one pixel: 13.5 away is full, 14 is half and 14.5 is nothing.
            float cover = std::clamp(Radius - away + 0.5f, 0.0f, 1.0f);
            // This cuts out the inside, with half cover at 10, so a line of 4 remains.
            if (isOutline)
                cover *= std::clamp(away - (Radius - Line) + 0.5f, 0.0f, 1.0f);
            return Color{1, 1, 1, cover};
        },
        Border);
}

SpritePtr ShopV2::VeilSprite()
{
    // Drawn at the first call and then shared by the cards.
    static const SpritePtr sprite = Rounded(false);
    return sprite;
}

SpritePtr ShopV2::StampSprite()
{
    static const SpritePtr sprite = Rounded(true);
    return sprite;
}

SceneObject& ShopV2::OwnedVeil(SceneObject& card, bool isBig, std::string_view font)
{
    const float textSize = isBig ? 64 : 46, gap = isBig ? 16 : 12, disc = isBig ? 64 : 44;
    const float stampHeight = textSize + 22, ringSize = 2 * disc + 10;
    // Centres ring, gap and stamp as one group; 1.15 gives the tilted stamp more room. For a big
    // card that is (98.9 + 16 + 138) / 2 - 69 = 57.45.
    const float ringY = (1.15f * stampHeight + gap + ringSize) / 2 - (disc + 5);
    constexpr Color StampGreen{0.4f, 0.93f, 0.52f, 0.96f};

    Picture& veil = Img("Owned", card, VeilSprite(), {0.016f, 0.03f, 0.08f, 0.96f});
    // Unlike the other pictures here, the veil takes touches itself.
    veil.takesTouches = true;
    Stretch(veil.Area(), 3, 3, 3, 3);
    const SpritePtr circle = Sprites::Named("Notifications/pill_circle");
    Picture& ring = Img("Ring", veil.Object(), circle, {0.67f, 1, 0.75f, 1});
    Center(ring.Area(), {0, ringY}, Vec2(ringSize));
    Picture& middle = Img("Disc", ring.Object(), circle, {0.24f, 0.75f, 0.35f, 1});
    Center(middle.Area(), {0, 0}, Vec2(2 * disc));
    Picture& check = Img("Check", middle.Object(), Sprites::Named("Notifications/icon_check"), White);
    check.keepsAspect = true;
    Center(check.Area(), {0, -2}, Vec2(1.25f * disc));

    Picture& stamp = Img("Stamp", veil.Object(), StampSprite(), StampGreen);
    stamp.borderScale = 0.55f;
    // The width of 0 is a start: the SizeFitter below sets it from the text and the padding.
    Center(stamp.Area(), {0, ringY - disc - 5 - gap - stampHeight / 2}, {0, stampHeight});
    stamp.Object().SetLocalRotation(Space::FromEuler({0, 0, 10}));
    auto* row = stamp.Object().Add<HorizontalLayout>();
    row->padding = {24, 0, 24, 4};
    row->alignment = Alignment::Center;
    row->controlsWidth = row->controlsHeight = true;
    stamp.Object().Add<SizeFitter>()->width = Fit::Preferred;
    Label& text = *Rect("Text", stamp.Object(), {0, 0}, {1, 1}, {0, 0}, {0, 0}).Object().Add<Label>();
    text.font = font;
    text.fontSize = textSize;
    text.alignment = Alignment::Center;
    text.wraps = false;
    text.SetText(Texts::Get("V2_BundleOwned", "OWNED"));
    text.SetColor(StampGreen);
    text.takesTouches = false;
    text.Object().Add<LayoutElement>()->preferredSize.y = textSize;
    // Hidden until RefreshOffers finds the product owned.
    veil.Object().SetActive(false);
    return veil.Object();
}

// Knows the store's popup by the path of its coin cards, which BuildTab and TakeStyle rely on too.
bool ShopV2::IsShop(const SceneObject& popup)
{
    return popup.FindPath("SafeArea/Panel/ContentPanel/CoinsPopupNew/Content") != nullptr;
}

std::string ShopV2::PriceOr(std::string_view product)
{
    const std::string price = PurchasesV2::Price(product);
    // An empty price means that the product isn't available yet; the dots are what PriceButton
    // starts with.
    return price.empty() ? "..." : price;
}
