// The store's page of vouchers: today's two packs of the workshops.
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Rectangle.h"
#include "store/FreePassIcons.h"
#include "store/ShopV2.h"
#include "store/VoucherDealsV2.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <cmath>

// Makes a card for each pack in the table, not just today's two. RefreshVouchers picks the ones to
// show, so a new day needs no rebuilding.
void ShopV2::BuildVouchers()
{
    SceneObject* page = Page("FreeCoinsItemsPopup");
    const SceneObject* gems = Page("GemsPopupNew/Content");
    const FreePassIcons* icons = FreePassIcons::Instance();
    // Checked before TakeOver, so that the old page keeps its content when something needed is
    // missing.
    if (!page || !Tab("btnFreeItems") || !gems || !icons)
        return;
    ShowTab("btnFreeItems", Texts::Get("V2_ShopVouchers", "Vouchers"), "ticket");
    SceneObject& vouchers = TakeOver(*page, "VouchersV2");

    auto* row = vouchers.Add<HorizontalLayout>();
    row->spacing = 20;
    row->alignment = Alignment::Center;
    for (const VoucherPack& pack : VoucherDealsV2::Packs)
        if (SceneObject* card = gems->FindChild(pack.big ? "10000" : "500"))
            AddVoucherCard(Clone(*card, vouchers, pack.id), pack);
}

static std::string Contents(const VoucherPack& pack)
{
    // A pack with gems advertises those, one without them the sum of its vouchers: SERVICE KIT has
    // 60 + 50 + 12, so 122.
    if (pack.gems > 0)
        return fmt::format("+{} {}", Utils::FormatPrice(pack.gems, false), Texts::Get("V2_PackGems", "GEMS"));
    return fmt::format("{} {}", pack.repair + pack.paint + pack.wash,
                       Texts::Get("V2_PackVouchers", "VOUCHERS"));
}

void ShopV2::AddVoucherCard(SceneObject& card, const VoucherPack& pack)
{
    const SceneObject* amount = card.FindPath("AmountBg/Text");
    if (!amount)
        amount = card.FindChild("Text");
    if (Label* title = amount ? amount->Get<Label>() : nullptr) {
        title->SetText(Texts::Get(pack.term, pack.title));
        title->smallestSize = 22;
    }
    if (SceneObject* badge = card.FindChild("x2Bonus"))
        badge->SetActive(false);
    const SceneObject* picture = card.FindPath("GemsBg/Image_Gem");
    // Only the picture is switched off, not its object: its rectangle still tells Tickets where
    // the fan goes.
    if (picture)
        picture->Get<Picture>()->SetEnabled(false);
    Tickets(picture ? *picture->Parent() : card, *(picture ? picture : &card)->Get<Rectangle>(), pack);
    if (SceneObject* line = card.FindChild("Text (1)")) {
        line->SetActive(true);
        line->Get<Label>()->SetText(Contents(pack));
    }
    if (Button* button = card.GetBelow<Button>(true)) {
        // Whatever the cloned button did before must not run beside the purchase.
        button->onClick.Clear();
        // The pack belongs to the static table, so the reference outlives the card. BoughtToday is
        // asked again at the tap, as the veil shows only the state of the last refresh.
        button->onClick.Add([&pack] {
            if (!VoucherDealsV2::BoughtToday(pack.big))
                PurchasesV2::Buy(pack.id, "shop_vouchers");
        });
    }
    const SceneObject* price = card.FindPath("BuyBtnIap/Text");
    card.Get<Rectangle>()->SetSize({268, 558});
    voucherCards.push_back(
        {pack.id, &card, price ? price->Get<Label>() : nullptr, &OwnedVeil(card, false, tmpFont)});
}

// A fan, with how many there are of each below.
void ShopV2::Tickets(SceneObject& holder, const Rectangle& slot, const VoucherPack& pack) const
{
    const std::vector<VoucherDealsV2::Ticket> tickets = VoucherDealsV2::TicketsOf(pack);
    const bool isAlone = tickets.size() == 1;
    const float width = isAlone ? 190 : 112;
    Rectangle& fan = Rect("Tickets", holder, {0, 0}, {0, 0}, {0, 0}, {0, 0});
    // Pivot, anchors and position come from the slot, so the fan sits where the picture was.
    fan.SetPivot(slot.Pivot());
    fan.Place(slot.AnchorMin(), slot.AnchorMax(), slot.Position(), {250, 200});
    // Steps from the middle: three tickets get -1, 0 and 1, two get -0.5 and 0.5, one gets 0.
    // Shift, drop and tilt follow from it, so the left one of two is at (-34, 5), turned by 6
    // degrees.
    float aside = (1 - float(tickets.size())) / 2;
    for (const VoucherDealsV2::Ticket& ticket : tickets) {
        Picture& picture = Img("Ticket", fan.Object(), ticket.picture, White, PictureType::Simple);
        picture.keepsAspect = true;
        Center(picture.Area(), {68 * aside, 10 - 10 * std::abs(aside)}, {width, width * 440 / 480});
        picture.Object().SetLocalRotation(Space::FromEuler({0, 0, -12 * aside}));
        if (isAlone)
            CountTag(picture.Object(), {0.5f, 0}, {0, 6}, {120, 50}, 42, ticket.count);
        ++aside;
    }
    // These tags hang on the fan and not on the tilted tickets, so they stay upright. They are 76
    // apart, where the tickets' 68 would make tags 70 wide overlap.
    aside = (1 - float(tickets.size())) / 2;
    for (const VoucherDealsV2::Ticket& ticket : tickets)
        if (!isAlone)
            CountTag(fan.Object(), Vec2(0.5f), {76 * aside++, -66}, {70, 32}, 26, ticket.count);
}

void ShopV2::CountTag(SceneObject& parent, const Vec2& anchor, const Vec2& position, const Vec2& size,
                      float fontSize, int32_t count) const
{
    Picture& back = Img("CountBg", parent, buttonSprite, {0.04f, 0.16f, 0.08f, 0.92f});
    back.Area().Place(anchor, anchor, position, size);
    Tmp("Count", back.Object(), fmt::format("x{}", count), fontSize, White);
}

void ShopV2::RefreshVouchers() const
{
    const VoucherPack *small = VoucherDealsV2::Today(false), *big = VoucherDealsV2::Today(true);
    for (const Offer& offer : voucherCards) {
        const bool isBig = big && offer.id == big->id;
        // On a card that isn't today's isBig is false, so it gets the small pack's veil, which
        // doesn't show as the card is hidden.
        offer.card->SetActive(isBig || (small && offer.id == small->id));
        offer.owned->SetActive(VoucherDealsV2::BoughtToday(isBig));
        if (offer.price)
            offer.price->SetText(PriceOr(offer.id));
    }
}
