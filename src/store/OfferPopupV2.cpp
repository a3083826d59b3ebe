/*
 * Builds an offer's card from parts borrowed from the store, then runs it while it is shown. A
 * derived class calls BuildCard first, since the other Add methods put their parts on the card it
 * makes. Enabling resets the clocks and the growth, listens for purchases and reports the showing;
 * OnFrame grows the card, fills in a late price and refreshes each second. Both a dismissal and a
 * purchase that ends the offer go through Close, which acts once per showing.
 */
#include "store/OfferPopupV2.h"

#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "startup/Analytics/Telemetry.h"
#include "store/OfferUiV2.h"
#include "store/PurchasesV2.h"
#include "store/ShopV2.h"
#include "ui/notifications/NotificationBand.h"

#include <algorithm>
#include <utility>

KIND(OfferPopupV2, Component) {}

// --- building ----------------------------------------------------------------------------------------------

SceneObject* OfferPopupV2::CreateHidden(std::string_view name)
{
    const auto hud = Hearthforge::GameCanvas::Instance;
    if (!hud)
        return nullptr;
    SceneObject* object = SceneObject::Create(name, &hud->Object());
    // Create adds the component after this, so that the popup can be built before anyone sees it.
    object->SetActive(false);
    object->SetLayer(hud->Object().Layer());
    return object;
}

SceneObject& OfferPopupV2::BuildCard(const OfferUiV2::Kit& kit, const Form& form)
{
    // Gives the root its Canvas, whose order OnEnabled reads.
    OfferUiV2::Layer(Object(), form.order);
    Object().SetLocalScale(Vec3(form.scale));
    Rectangle& rectangle = ShopV2::Rect("Card", Object(), {0, 0}, {1, 1}, {0, 0}, {0, 0});
    ShopV2::Center(rectangle, {0, form.y}, form.size);
    card = &rectangle.Object();
    ShopV2::Img("Frame", *card, OfferUiV2::Sprite(kit.best), form.frame);
    Picture& inner =
        ShopV2::Img("Inner", *card, OfferUiV2::Sprite(kit.best, "Inner"), form.inside, PictureType::Simple);
    ShopV2::Stretch(inner.Area(), 8, 15, 8, 8); // the frame has a lip
    return *card;
}

void OfferPopupV2::AddRays(const Color& color, const Vec2& center)
{
    Rectangle& clip = ShopV2::Rect("Clip", *card, {0, 0}, {1, 1}, {8, 8}, {-8, -8});
    // Cuts the rays off at the inside of the card: they are 1000 wide and would stick out of a
    // smaller one.
    clip.Object().Add<Mask>();
    ShopV2::Center(ShopV2::Img("Rays", clip.Object(), OfferUiV2::RaysSprite(), color).Area(), center,
                   Vec2(1000));
}

Picture& OfferPopupV2::AddBuyButton(const OfferUiV2::Kit& kit, const BuyForm& form)
{
    Picture& button = ShopV2::Img("BuyBtn", *card, OfferUiV2::Sprite(kit.best, "BuyBtnIap"), form.fill);
    button.takesTouches = true;
    ShopV2::Center(button.Area(), form.position, form.size);
    button.Object().Add<Button>()->onClick.Add(this, [this] { Buy(); });
    return button;
}

void OfferPopupV2::AddPrice(const OfferUiV2::Kit& kit, const BuyForm& form)
{
    SceneObject& button = AddBuyButton(kit, form).Object();
    // The dots mark a price that isn't known yet; OnFrame looks for exactly this text.
    price = &OfferUiV2::Tmp("Text", button, "...", form.fontSize, form.text, *kit.button);
    AddTestStrip();
}

void OfferPopupV2::AddTestStrip()
{
    const Rectangle& above = *card->Get<Rectangle>();
    SceneObject* strip = Content::Template("store/test_strip")->Instantiate(&Object());
    // A child of the popup and not of the card, so it keeps its size while the card grows. For a
    // card 800 high at y 0 its centre is at 0 - 400 - 40 = -440, which leaves a gap of 18 above
    // its 44.
    ShopV2::Center(*strip->Get<Rectangle>(), {0, above.Position().y - above.Size().y / 2 - 40}, {460, 44});
}

void OfferPopupV2::AddClose(const Vec2& position)
{
    OfferUiV2::CloseButton(*card, position).onClick.Add(this, [this] { Close(true); });
}

void OfferPopupV2::AddCar(const OfferUiV2::Kit& kit, const Vec2& center, const SpritePtr& picture,
                          const Vec2& size)
{
    ShopV2::Center(ShopV2::Img("Glow", *card, OfferUiV2::Sprite(kit.best, "Glow"), OfferUiV2::White).Area(),
                   center, Vec2(480));
    Picture& car = ShopV2::Img("Car", *card, picture, OfferUiV2::White);
    car.keepsAspect = true;
    ShopV2::Center(car.Area(), center, size);
}

Label& OfferPopupV2::AddTimer(const OfferUiV2::Kit& kit, const Vec2& leftMiddle)
{
    constexpr float Height = 48;
    Picture& pill = ShopV2::Img("Timer", *card, ShopV2::VeilSprite(), {0.08f, 0.04f, 0.12f, 0.97f});
    // The pivot is on the left edge, so the pill widens to the right as its text gets longer. Its
    // width of 0 is a start that the SizeFitter replaces.
    pill.Area().SetPivot({0, 0.5f});
    pill.Area().Place(Vec2(0.5f), Vec2(0.5f), leftMiddle, {0, Height});
    pill.outlineColor = {1, 0.43f, 0.47f, 0.9f};
    pill.outlineWidth = 2;
    auto* row = pill.Object().Add<HorizontalLayout>();
    row->padding = {16, 4, 20, 4};
    row->spacing = 10;
    row->alignment = Alignment::Left;
    row->controlsWidth = row->controlsHeight = true;
    pill.Object().Add<SizeFitter>()->width = Fit::Preferred;
    Picture& clock =
        ShopV2::Img("Clock", pill.Object(), Sprites::Named("Notifications/icon_clock"), OfferUiV2::White);
    clock.keepsAspect = true;
    clock.Object().Add<LayoutElement>()->preferredSize = Vec2(30);
    Label& text = OfferUiV2::Tmp("Text", pill.Object(), "", 36, OfferUiV2::White, *kit.bebas);
    text.Object().Add<LayoutElement>()->preferredSize.y = 40;
    return text;
}

void OfferPopupV2::StrikeThrough(Label& label)
{
    Picture& line = ShopV2::Img("Line", label.Object(), nullptr, {0.92f, 0.25f, 0.33f, 1});
    // The anchors reach 5% past both ends, so a label 200 wide gets a line of 220.
    line.Area().Place({-0.05f, 0.5f}, {1.05f, 0.5f}, {0, 0}, {0, 4});
    line.Object().SetLocalRotation(Space::FromEuler({0, 0, 8}));
}

// --- living ------------------------------------------------------------------------------------------------

void OfferPopupV2::OnEnabled()
{
    // A popup without a card can't be shown: it opens nothing, listens to nothing and reports
    // nothing.
    if (!card)
        return;
    NotificationBand::StandAbove(Get<Canvas>()->order); // or the store's answers would go unseen
    OnShown();
    isOpen = true;
    shownAt = Clock::UnscaledTime();
    nextSecond = shownAt + 1;
    grown = 0;
    card->SetLocalScale(Vec3(growsFrom));
    if (!product.empty())
        PurchasesV2::Ensure();
    // Refreshes on every purchase, but closes only on one that IsOver accepts, by default the
    // offer's own product. It closes with false, so a sale isn't reported as a dismissal.
    PurchasesV2::Granted().Add(this, [this](const std::string& id) {
        Refresh();
        if (IsOver(id))
            Close(false);
    });
    if (price)
        price->SetText(ShopV2::PriceOr(product));
    Refresh();
    // Comes after OnShown, so a trigger that is set there gets into the report.
    Telemetry::OfferShown(offerId, trigger);
}

void OfferPopupV2::OnDisabled()
{
    // OnEnabled adds the handler at each showing, so it is taken off at each hiding.
    PurchasesV2::Granted().RemoveAllOf(this);
    NotificationBand::StandAbove(0);
}

void OfferPopupV2::OnFrame()
{
    constexpr float Seconds = 0.22f;
    if (grown < 1) {
        grown = std::min(grown + Clock::UnscaledFrame() / Seconds, 1.0f);
        // Grows fast at first and then settles: with growsFrom at 0.88, halfway through the time
        // the scale is 0.88 + 0.12 * 0.75 = 0.97. It uses unscaled time, so a paused game doesn't
        // hold it up.
        card->SetLocalScale(Vec3(growsFrom + (1 - growsFrom) * (1 - (1 - grown) * (1 - grown))));
    }
    // Asks again each frame until the store has a price to show.
    if (price && price->Text() == "...")
        price->SetText(ShopV2::PriceOr(product));
    if (Clock::UnscaledTime() >= nextSecond) {
        // Adding 1, and not starting from the present time, keeps the beat steady. After a frame
        // of three seconds the missed refreshes follow one per frame.
        nextSecond += 1;
        Refresh();
    }
}

void OfferPopupV2::Close(bool isDismissed)
{
    // A tap on the close button and a purchase may both arrive; the second finds isOpen false and
    // neither reports nor hides.
    if (!std::exchange(isOpen, false))
        return;
    if (isDismissed)
        Telemetry::OfferClosed(offerId, float(Clock::UnscaledTime() - shownAt));
    Hide();
}
