/*
 * Sells two packs of vouchers a day, a small and a big one, from three themes that take turns. The
 * number of the day picks the theme, and Today finds its packs in the table. At the start of a
 * session an eligible player gets a popup with both, which Build assembles and the queue shows.
 * Grant pays out a purchase and marks today's pack as bought in the prefs; BoughtToday reads that
 * back for the popup, its buttons and the shop's page alike.
 */
#include "store/VoucherDealsV2.h"

#include "engine/core/Members.h"
#include "engine/prefs/Stored.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "meta/TutorialV2.h"
#include "packages/store/StoreService.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/VouchersV2.h"
#include "store/FreePassIcons.h"
#include "store/OfferTime.h"
#include "store/OfferUiV2.h"
#include "store/PurchasesV2.h"
#include "store/ShopV2.h"
#include "ui/Utils.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

KIND(VoucherDealsV2, OfferPopupV2) {}

using Hearthforge::AdvancedGameManager;

// After the term come repair, paint, wash, gems, pair and big. Each pair from 0 to 2 needs one
// small and one big pack, or Today finds none and the popup isn't built. Cards and their buttons
// keep references to these elements.
const std::vector<VoucherDealsV2::Pack> VoucherDealsV2::Packs{
    {PurchasesV2::PaintKitSmall, "FRESH COAT", "V2_PackFreshCoat", 0, 32, 6, 300, 0, false},
    {PurchasesV2::PaintKitLarge, "SHOWROOM SHINE", "V2_PackShowroomShine", 0, 110, 12, 1400, 0, true},
    {PurchasesV2::RepairKit, "QUICK FIX", "V2_PackQuickFix", 28, 0, 6, 400, 1, false},
    {PurchasesV2::RepairKitLarge, "FULL OVERHAUL", "V2_PackFullOverhaul", 130, 0, 28, 800, 1, true},
    {PurchasesV2::VoucherBoxSmall, "SERVICE KIT", "V2_PackServiceKit", 60, 50, 12, 0, 2, false},
    {PurchasesV2::VoucherBoxLarge, "MASTER SERVICE", "V2_PackMasterService", 160, 140, 25, 0, 2, true}};
Ref<VoucherDealsV2> VoucherDealsV2::instance;

// Indexed by a pack's pair: another theme needs an entry in both arrays and a higher Count in
// PairIndex.
static constexpr const char* PairTerms[] = {"V2_VdPaint", "V2_VdRepair", "V2_VdMixed"};
static constexpr const char* PairLines[] = {"Paint · today only", "Repairs · today only",
                                            "Full service · today only"};

static constexpr Stored<int32_t> StartDay{"v2_vdeal_start"}; // the first theme's
// The default is no day of a normal clock, so a new player counts as not having seen the offer.
static constexpr Stored<int32_t> SeenDay{"v2_vdeal_seen", -1};
static constexpr StoredText Bought{"v2_vdeal_bought"}; // "20000|1|0": the day, the small pack, the big one

// --- which ones --------------------------------------------------------------------------------------------

int32_t VoucherDealsV2::Interval()
{
    // The day changes at 12:00 of OfferTime's clock, not at midnight: 10 days and 11 hours still
    // give 9, an hour later it is 10.
    return int32_t((OfferTime::Now() - 12 * OfferTime::Hour) / OfferTime::Day);
}

// The first call in the second economy after the tutorial stores the starting day, so merely
// asking for today's packs can begin the rotation. Until then it is the paint theme, and nothing
// is stored.
int32_t VoucherDealsV2::PairIndex()
{
    if (!EconomyService::IsV2() || TutorialV2::Active())
        return 0;
    if (!StartDay.Exists()) {
        StartDay.Set(Interval());
        Prefs::Save();
    }
    constexpr int32_t Count = 3;
    // The second modulo keeps the index from 0 to 2 even if the clock was set back before the
    // start: with start 100, day 104 gives 1, and day 98 gives -2, then 1.
    return ((Interval() - StartDay.Get()) % Count + Count) % Count;
}

const VoucherDealsV2::Pack* VoucherDealsV2::Today(bool big)
{
    const int32_t pair = PairIndex();
    const auto found =
        std::ranges::find_if(Packs, [=](const Pack& pack) { return pack.pair == pair && pack.big == big; });
    return found == Packs.end() ? nullptr : &*found;
}

bool VoucherDealsV2::IsPack(std::string_view id)
{
    return std::ranges::count(Packs, id, &Pack::id) > 0;
}

bool VoucherDealsV2::BoughtToday(bool big)
{
    int32_t day = 0, isSmallBought = 0, isBigBought = 0;
    char rest = 0;
    // Exactly three values must be read: a shorter text gives fewer, and anything after the third
    // fills rest and gives four. Both count as nothing bought.
    const bool isRead =
        std::sscanf(Bought.Get().c_str(), "%d|%d|%d%c", &day, &isSmallBought, &isBigBought, &rest) == 3;
    // A text from another day counts as nothing bought, so no reset is needed at the change of
    // day.
    return isRead && day == Interval() && (big ? isBigBought : isSmallBought) == 1;
}

void VoucherDealsV2::MarkBought(bool big)
{
    // The other pack's mark is kept only if it is from today. Buying the big one turns "20000|1|0"
    // into "20000|1|1" on day 20000, but into "20001|0|1" a day later.
    Bought.Set(
        fmt::format("{}|{}|{}", Interval(), int(!big || BoughtToday(false)), int(big || BoughtToday(true))));
}

std::vector<VoucherDealsV2::Ticket> VoucherDealsV2::TicketsOf(const Pack& pack)
{
    std::vector<Ticket> tickets;
    if (const FreePassIcons* icons = FreePassIcons::Instance())
        tickets = {{icons->Badge(FreeKind::Repair), pack.repair},
                   {Sprites::Named("EconomyV2/freepass_paint"), pack.paint},
                   {icons->Badge(FreeKind::CarWash), pack.wash}};
    // Kinds that the pack lacks get no ticket: FRESH COAT has no repairs and shows two. Without
    // the icons the list is empty from the start.
    std::erase_if(tickets, [](const Ticket& ticket) { return ticket.count <= 0; });
    return tickets;
}

// --- offering them -----------------------------------------------------------------------------------------

bool VoucherDealsV2::Eligible()
{
    // One purchase today, even on the shop's page, is enough to keep the popup away.
    return EconomyService::IsV2() && !TutorialV2::Active() && SeenDay.Get() != Interval() &&
           !BoughtToday(false) && !BoughtToday(true);
}

void VoucherDealsV2::AtSessionStart()
{
    if (!Eligible() || !StoreService::IsConnected())
        return;
    if (instance)
        instance->Object().Destroy();
    instance = Create<VoucherDealsV2>("VoucherDealsV2");
    if (!instance)
        return;
    // Build may fail for lack of art or packs; the half-made object must not reach the queue then.
    if (instance->Build())
        PopupQueue::Show(&instance->Object());
    else
        instance->Object().Destroy();
}

void VoucherDealsV2::OnShown()
{
    // Marked here and not when queued, so an offer that never got its turn can still come later
    // that day.
    SeenDay.Set(Interval());
    Prefs::Save();
    PurchasesV2::Ensure();
}

void VoucherDealsV2::Refresh()
{
    // Also fills in the prices, which PackCard leaves as "...".
    for (const Shown& each : shown) {
        each.owned->SetActive(BoughtToday(each.pack->big));
        each.price->SetText(ShopV2::PriceOr(each.pack->id));
    }
}

bool VoucherDealsV2::IsOver(const std::string& /*granted*/) const
{
    // One purchase doesn't end the offer, as the other pack is still to be had. The answer comes
    // from the stored marks, so Grant has to run first.
    return BoughtToday(false) && BoughtToday(true);
}

void VoucherDealsV2::Grant(std::string_view id, const EconReason& reason)
{
    // Ids that aren't in the table are ignored, so nothing is given for them here.
    const auto pack = std::ranges::find(Packs, id, &Pack::id);
    if (pack == Packs.end())
        return;
    const auto add = [&](VouchersV2::Kind kind, int32_t count) {
        if (count > 0)
            VouchersV2::Add(kind, count, reason);
    };
    add(VouchersV2::Kind::Repair, pack->repair);
    add(VouchersV2::Kind::Paint, pack->paint);
    add(VouchersV2::Kind::Wash, pack->wash);
    if (pack->gems > 0)
        AdvancedGameManager::Get(CollactableType::Gems, pack->gems, reason);
    // A late QUICK FIX that arrives on a paint day still gives its vouchers and gems, but leaves
    // that day's small pack on sale.
    if (Today(pack->big) == &*pack) // an order may come after its day
        MarkBought(pack->big);
}

// --- their popup -------------------------------------------------------------------------------------------

static void AddTickets(SceneObject& card, const OfferUiV2::Kit& kit, const VoucherDealsV2::Pack& pack,
                       const Vec2& center)
{
    const std::vector<VoucherDealsV2::Ticket> tickets = VoucherDealsV2::TicketsOf(pack);
    const float width = tickets.size() == 1 ? 150 : pack.big ? 128 : 112;
    float aside = (1 - float(tickets.size())) / 2;
    for (const VoucherDealsV2::Ticket& ticket : tickets) {
        Picture& picture = ShopV2::Img("Ticket", card, ticket.picture, OfferUiV2::White);
        picture.keepsAspect = true;
        // The step is 0.62 of the width, so neighbours overlap: tickets 128 wide are about 79
        // apart.
        ShopV2::Center(picture.Area(), center + Vec2(width * aside * 0.62f, -8 * std::abs(aside)),
                       {width, width * 440 / 480});
        // The increment belongs in this last use, as the position above needs the same value.
        picture.Object().SetLocalRotation(Space::FromEuler({0, 0, -10 * aside++}));
    }
    aside = (1 - float(tickets.size())) / 2;
    for (const VoucherDealsV2::Ticket& ticket : tickets) {
        Picture& pill = ShopV2::Img("Count", card, ShopV2::VeilSprite(), {0.04f, 0.16f, 0.08f, 0.95f});
        pill.outlineColor = {0.59f, 0.94f, 0.63f, 0.9f};
        pill.outlineWidth = 2;
        // Counts spread wider than their tickets: at a width of 112 they are about 81 apart, while
        // 0.62 would give 69 and make pills 74 wide overlap.
        ShopV2::Center(pill.Area(), center + Vec2(width * aside++ * 0.72f, -0.42f * width - 26), {74, 36});
        OfferUiV2::Tmp("Text", pill.Object(), fmt::format("x{}", ticket.count), 28, OfferUiV2::White,
                       *kit.bebas);
    }
}

static void AddGems(SceneObject& card, const OfferUiV2::Kit& kit, int32_t gems)
{
    Rectangle& row = ShopV2::Rect("Gems", card, {0, 0}, {1, 1}, {0, 0}, {0, 0});
    ShopV2::Center(row, {0, -110}, {390, 44});
    auto* layout = row.Object().Add<HorizontalLayout>();
    layout->spacing = 10;
    layout->alignment = Alignment::Center;
    // The layout sets the sizes of its children, so icon and text state theirs through a
    // LayoutElement.
    layout->controlsWidth = layout->controlsHeight = true;
    Picture& icon = ShopV2::Img("Icon", row.Object(), kit.Gem(), OfferUiV2::White);
    icon.keepsAspect = true;
    icon.Object().Add<LayoutElement>()->preferredSize = Vec2(36);
    const std::string text =
        fmt::format("+{} {}", Utils::FormatPrice(gems, false), Texts::Get("V2_PackGems", "GEMS"));
    OfferUiV2::Tmp("Text", row.Object(), text, 40, {0.51f, 0.84f, 1, 1}, *kit.bebas)
        .Object()
        .Add<LayoutElement>()
        ->preferredSize.y = 44;
}

// The pack must be an element of Packs: the button and the list for Refresh keep its address
// beyond this call.
void VoucherDealsV2::PackCard(SceneObject& parent, const OfferUiV2::Kit& kit, const Pack& pack, float x)
{
    using namespace OfferUiV2;
    constexpr Color Cyan{0.35f, 0.78f, 1, 1}, Green{0.33f, 0.76f, 0.4f, 1};
    Rectangle& rectangle = ShopV2::Rect(pack.big ? "Big" : "Small", parent, {0, 0}, {1, 1}, {0, 0}, {0, 0});
    ShopV2::Center(rectangle, {x, -50}, {425, 520});
    SceneObject& card = rectangle.Object();
    ShopV2::Img("Frame", card, OfferUiV2::Sprite(kit.best), pack.big ? Gold : Cyan);
    // Inset by 6, so that the frame behind it shows as a border.
    ShopV2::Img("Inner", card, OfferUiV2::Sprite(kit.best, "Inner"),
                pack.big ? Color{0.36f, 0.22f, 0.68f, 1} : Color{0.05f, 0.11f, 0.3f, 1}, PictureType::Simple)
        .Area()
        .Stretch(6);
    if (pack.big) {
        Picture& best = ShopV2::Img("Best", card, ShopV2::VeilSprite(), Gold);
        // The card is 520 high, so its top edge is at 260 and the tag sits across it.
        ShopV2::Center(best.Area(), {0, 262}, {220, 44});
        Tmp("Text", best.Object(), Texts::Get("V2_VdBest", "BEST VALUE"), 34, Navy, *kit.bebas);
    }
    Label& title =
        Tmp("Title", card, Texts::Get(pack.term, pack.title), 50, pack.big ? Gold : White, *kit.bebas);
    title.smallestSize = 30;
    ShopV2::Center(title.Area(), {0, 215}, {390, 56});
    const SpritePtr glow =
        pack.big ? OfferUiV2::Sprite(kit.best, "Glow") : OfferUiV2::Sprite(kit.gems, "250/GemsBg/Glow");
    ShopV2::Center(ShopV2::Img("Glow", card, glow, White).Area(), {0, 80}, Vec2(300));
    AddTickets(card, kit, pack, {0, 80});
    const std::string total =
        fmt::format("{} {}", pack.repair + pack.paint + pack.wash, Texts::Get("V2_PackVouchers", "VOUCHERS"));
    ShopV2::Center(Tmp("Total", card, total, 38, {0.59f, 0.94f, 0.63f, 1}, *kit.bebas).Area(), {0, -62},
                   {390, 44});
    if (pack.gems > 0)
        AddGems(card, kit, pack.gems);

    Picture& buy = ShopV2::Img("BuyBtn", card, OfferUiV2::Sprite(kit.best, "BuyBtnIap"), Green);
    // Img makes pictures that let touches through, so without this the button wouldn't get any.
    buy.takesTouches = true;
    ShopV2::Center(buy.Area(), {0, -200}, {345, 68});
    buy.Object().Add<Button>()->onClick.Add(this, [&pack] {
        // Asked at the tap, since the pack may have been bought after the last Refresh.
        if (!BoughtToday(pack.big))
            PurchasesV2::Buy(pack.id, "workshop_deals");
    });
    Label& price = Tmp("Text", buy.Object(), "...", 44, White, *kit.button);
    shown.push_back({&pack, &price, &ShopV2::OwnedVeil(card, pack.big, kit.bebas->font)});
}

bool VoucherDealsV2::Build()
{
    using namespace OfferUiV2;
    const Kit kit = Take();
    const Pack *small = Today(false), *large = Today(true);
    // All of this is checked before anything is built. The icons count too, as TicketsOf has no
    // tickets without them.
    if (!kit.Ok() || !small || !large || !FreePassIcons::Instance())
        return false;
    SceneObject& card = BuildCard(
        kit,
        {.size = {980, 680}, .y = -20, .frame = {0.35f, 0.78f, 1, 1}, .inside = {0.07f, 0.13f, 0.33f, 1}});
    // Both packs are of the same pair, so either one gives the index of the line.
    const auto pair = size_t(small->pair);
    ShopV2::Center(Tmp("Pair", card, Texts::Get(PairTerms[pair], PairLines[pair]), 28,
                       {0.75f, 0.79f, 0.9f, 1}, kit.Body())
                       .Area(),
                   {0, 270}, {700, 40});
    // At 232 to either side, cards 425 wide leave a gap of 39 and end about 45 before the edge of
    // the 980 wide panel.
    PackCard(card, kit, *small, -232);
    PackCard(card, kit, *large, 232);
    Ribbon(card, kit, {0, 342}, 600, Texts::Get("V2_VdTitle", "WORKSHOP DEALS"));
    AddClose({482, 332});
    AddTestStrip();
    return true;
}
