/*
 * Turns a popup that already exists into the second economy's store. On creation it copies the
 * popup's coin and gem cards for the new products, hides the old ones, and fills other pages with
 * cards of its own, in fonts and sprites read from the old cards. Building leaves lists of offers
 * with pointers to card, price label and veil; Refresh goes through them to write prices and mark
 * what is owned or doubled. A tap goes to PurchasesV2::Buy, and the Granted event brings the
 * result back as another Refresh. While the component is enabled, OnFrame keeps the clocks of the
 * bundles running.
 */
#include "store/ShopV2.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprites.h"
#include "packages/store/StoreButton.h"
#include "startup/Analytics/IapTelemetryRelay.h"
#include "store/IAPPriceLabel.h"
#include "store/OfferUiV2.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

KIND(ShopV2, Component)
{
    OPERATION(Refresh);
}

using OfferUiV2::Sprite;

// Product, card to copy, card to take the picture from, and bonus text. The names of cards are
// names of objects in the popup, not amounts: the amount shown comes from PurchasesV2::AmountOf.
// Coins2 copies the card "15000" but wears the picture of "50000".
const std::vector<ShopV2::Pack> ShopV2::CoinPacks{{PurchasesV2::Coins1, "10000", nullptr, nullptr},
                                                  {PurchasesV2::Coins2, "15000", "50000", "+23% BONUS"},
                                                  {PurchasesV2::Coins3, "500000", nullptr, "+47% BONUS"},
                                                  {PurchasesV2::Coins4, "1mil", nullptr, "+72% BONUS"}};
const std::vector<ShopV2::Pack> ShopV2::GemPacks{{PurchasesV2::Gems1, "250", nullptr, nullptr},
                                                 {PurchasesV2::Gems2, "500", nullptr, "+25% BONUS"},
                                                 {PurchasesV2::Gems3, "1500", nullptr, "+33% BONUS"},
                                                 {PurchasesV2::Gems4, "5000", nullptr, "+66% BONUS"},
                                                 {PurchasesV2::Gems5, "10000", nullptr, "+99% BONUS"}};

// The free tabs are hidden first, because BuildPerks shows one of them again under a new name.
// BuildTab hides the old coin cards but leaves them in place, where TakeStyle still finds them for
// the bundles and perks.
void ShopV2::OnCreated()
{
    HideFreeTabs();
    BuildTab("CoinsPopupNew", CoinPacks, "shop_coins");
    BuildTab("GemsPopupNew", GemPacks, "shop_gems");
    BuildBundles();
    BuildVouchers();
    BuildPerks();
}

void ShopV2::OnEnabled()
{
    // The listener is registered under this component, so OnDisabled can remove it. Grants that
    // come while the popup is closed aren't heard, and the Refresh below makes up for them.
    PurchasesV2::Granted().Add(this, [this](const std::string&) { Refresh(); });
    PurchasesV2::Ensure();
    Refresh();
}

void ShopV2::OnDisabled()
{
    PurchasesV2::Granted().RemoveAllOf(this);
}

// Ticks about once a second, and only while the premium clock or the brothers' card is really
// visible. Unscaled time keeps it going when the game's time is slowed or stopped.
void ShopV2::OnFrame()
{
    if (!premiumTimer || Clock::UnscaledTime() < nextTimerTick ||
        !(premiumTimer->Object().IsActive() || (brothersCard && brothersCard->IsActive())))
        return;
    // Counted from now and not from the last due time, so a long pause is followed by one tick,
    // not by a burst.
    nextTimerTick = Clock::UnscaledTime() + 1;
    TickTimer();
}

void ShopV2::Refresh()
{
    RefreshBundles();
    RefreshVouchers();
    RefreshOffers(perkCards, &HasPerk);
    RefreshPacks();
}

// --- the popup that it takes over --------------------------------------------------------------------------

Found<SceneObject> ShopV2::Page(std::string_view name) const
{
    // The name may be a longer path, such as "CoinsPopupNew/Content". Callers must expect to find
    // nothing.
    return Object().FindPath("SafeArea/Panel/ContentPanel/" + std::string(name));
}

Found<SceneObject> ShopV2::Tab(std::string_view name) const
{
    return Object().FindPath("SafeArea/Panel/Top Control/" + std::string(name));
}

void ShopV2::HideFreeTabs() const
{
    for (const char* tab : {"btnFreeItems", "btnFreeItemsGems", "btnFreeServices"})
        if (SceneObject* found = Tab(tab))
            found->SetActive(false);
    // Lines between the tabs depend on which tabs are shown, so they follow each change here and
    // in ShowTab.
    UpdateSeparators();
}

// A line stands between two tabs that are shown.
void ShopV2::UpdateSeparators() const
{
    const SceneObject* tabs = Object().FindPath("SafeArea/Panel/Top Control");
    if (!tabs)
        return;
    SceneObject* line = nullptr;
    bool isBeforeShown = false;
    tabs->ForEachChild([&](SceneObject& child) {
        if (child.Name() == "Line") {
            line = &child;
            // Each line is hidden first and waits for the next tab; one at the end, with no tab
            // after it, stays hidden.
            child.SetActive(false);
            return;
        }
        // The line shows if its direct neighbours on both sides are shown. Before the first tab
        // isBeforeShown is false, so a leading line stays hidden.
        if (line)
            line->SetActive(isBeforeShown && child.IsActiveItself());
        line = nullptr;
        isBeforeShown = child.IsActiveItself();
    });
}

void ShopV2::ShowTab(std::string_view name, std::string_view text, const char* icon) const
{
    SceneObject* tab = Tab(name);
    if (!tab)
        return;
    tab->SetActive(true);
    if (Label* label = tab->GetBelow<Label>(true))
        label->SetText(text);
    if (SceneObject* picture = tab->FindBelow("Icon")) {
        picture->SetActive(true); // with fewer tabs there is room
        picture->Get<Picture>()->SetSprite(Sprites::Named(icon));
    }
    UpdateSeparators();
}

// The old contents are hidden, not destroyed. The new object is made after that loop, or it would
// be hidden too.
SceneObject& ShopV2::TakeOver(SceneObject& page, std::string_view name) const
{
    page.ForEachChild([](SceneObject& child) { child.SetActive(false); });
    if (ScrollView* scroll = page.Get<ScrollView>())
        scroll->SetEnabled(false);
    return Rect(name, page, {0, 0}, {1, 1}, {0, 0}, {0, 0}).Object();
}

// Reads the look from the coin cards "1mil" and "10000". If either of them or the title's label is
// missing, it answers false and leaves the fields as they were; bundles and perks then aren't
// built.
bool ShopV2::TakeStyle()
{
    const SceneObject* coins = Page("CoinsPopupNew/Content");
    const SceneObject* best = coins ? coins->FindChild("1mil") : nullptr;
    const SceneObject* normal = coins ? coins->FindChild("10000") : nullptr;
    const SceneObject* title = best && normal ? best->FindChild("Text") : nullptr;
    if (!title || !title->Get<Label>())
        return false;
    tmpFont = title->Get<Label>()->font;
    if (const SceneObject* text = best->FindPath("BuyBtnIap/Text"))
        buttonFont = text->Get<Label>()->font;
    outerSprite = Sprite(best);
    innerSprite = Sprite(best, "Inner");
    cardSprite = Sprite(normal);
    buttonSprite = Sprite(best, "BuyBtnIap");
    glowSprite = Sprite(best, "Glow");
    coinSprite = Sprites::Named("coin");
    gemSprite = Sprites::Named("gem");
    return true;
}

// --- what its cards have in common -------------------------------------------------------------------------

Label& ShopV2::Tmp(std::string_view name, SceneObject& parent, std::string_view text, float size,
                   const Color& color, Alignment alignment) const
{
    Label& label = *Rect(name, parent, {0, 0}, {1, 1}, {0, 0}, {0, 0}).Object().Add<Label>();
    label.font = tmpFont;
    label.fontSize = size;
    label.alignment = alignment;
    label.wraps = false;
    // Texts stay on one line and end in an ellipsis if too long; callers that prefer smaller
    // letters set smallestSize.
    label.overflow = TextOverflow::Ellipsis;
    label.takesTouches = false;
    label.SetText(text);
    label.SetColor(color);
    return label;
}

// Only looks like a button: Img and Tmp let touches through, and the card around it reacts. The
// returned label is where the price is written later.
Label& ShopV2::PriceButton(SceneObject& parent, bool isGold, const Vec2& anchor, const Vec2& position,
                           const Vec2& size) const
{
    Picture& button = Img("BuyBtn", parent, buttonSprite, isGold ? Gold : White);
    Place(button.Area(), anchor, position, size);
    Label& price = Tmp("Text", button.Object(), "...", isGold ? 46 : 36, Navy);
    price.font = buttonFont;
    return price;
}

// The whole card sells.
void ShopV2::FinishCard(SceneObject& card, std::string_view id, const char* source, Label& price, bool isBig,
                        std::vector<Offer>& offers) const
{
    // The pictures on the card take no touches, so the card gets one of its own to be hit,
    // invisible because its alpha is 0.
    if (!card.Get<Picture>())
        card.Add<Picture>()->SetColor({0, 0, 0, 0});
    auto* button = card.GetOrAdd<Button>();
    button->transition = Transition::None;
    button->onClick.Clear();
    SceneObject& owned = OwnedVeil(card, isBig, tmpFont);
    // id is kept as a view, so it must point to text that outlives the card, as the constants in
    // PurchasesV2 do. The veil is checked at the moment of the tap, so a perk or bundle that is
    // owned by then isn't bought again.
    button->onClick.Add([id, source, &owned] {
        if (!owned.IsActiveItself())
            PurchasesV2::Buy(id, source);
    });
    offers.push_back({id, &card, &price, &owned});
}

// Each offer must have a veil and a price label; the packs have no veil and go through
// RefreshPacks.
void ShopV2::RefreshOffers(const std::vector<Offer>& offers, bool (*isOwned)(std::string_view id))
{
    for (const Offer& offer : offers) {
        offer.owned->SetActive(isOwned(offer.id));
        offer.price->SetText(PriceOr(offer.id));
    }
}

// --- coins and gems ----------------------------------------------------------------------------------------

SceneObject& ShopV2::Clone(SceneObject& card, SceneObject& parent, std::string_view id)
{
    const bool isShown = card.IsActiveItself();
    card.SetActive(false); // or the copy's store button would offer itself to the store
    SceneObject& copy = *card.Instantiate(&parent);
    card.SetActive(isShown);
    copy.SetName(id.substr(id.find("v2_")));
    const auto remove = [](auto parts) {
        for (Component* part : parts)
            part->Destroy();
    };
    // The old price label, telemetry and store button belong to the old product. They are removed
    // before the copy becomes active.
    remove(copy.GetAllBelow<IAPPriceLabel>(true));
    remove(copy.GetAllBelow<IapTelemetryRelay>(true));
    remove(copy.GetAllBelow<StoreButton>(true));
    copy.SetActive(true);
    return copy;
}

static Picture* PackPicture(const SceneObject& card)
{
    // The old cards are built in different ways; the first path that exists decides.
    for (const char* path : {"CoinsBg/Image_Coin", "Image_Coin", "GemsBg/Image_Gem", "Image_Gem"})
        if (const SceneObject* found = card.FindPath(path))
            return found->Get<Picture>();
    return nullptr;
}

static void Write(const SceneObject& card, std::string_view path, std::string_view text)
{
    if (const SceneObject* found = card.FindPath(path))
        found->Get<Label>()->SetText(text);
}

static void ShowAmount(const SceneObject& card, int32_t amount, const char* bonus)
{
    const std::string text = Utils::FormatPrice(amount, false);
    Write(card, card.FindPath("AmountBg/Text") ? "AmountBg/Text" : "Text", text);
    if (SceneObject* label = card.FindChild("Text (1)")) {
        // Without a bonus the label is hidden, so the one copied from the old card doesn't show.
        label->SetActive(bonus != nullptr);
        label->Get<Label>()->SetText(bonus ? Texts::GetOrTerm(bonus) : "");
    }
    if (const SceneObject* badge = card.FindChild("x2Bonus")) {
        badge->ForEachChild([](SceneObject& child) { child.SetActive(true); });
        // The badge is filled for every card that has one; ShowDoubled decides later whether it is
        // seen. Doubling fits int32_t for amounts up to 1,073,741,823.
        Write(*badge, "Text", Utils::FormatPrice(2 * amount, false));
        Write(*badge, "OldAmount", text);
    }
}

// Copies one card for each pack, in the order of the list. A pack whose card isn't in the popup is
// left out.
void ShopV2::BuildTab(std::string_view tab, const std::vector<Pack>& packs, const char* source)
{
    SceneObject* content = Page(std::string(tab) + "/Content");
    if (!content)
        return;
    std::map<std::string, SceneObject*> originals;
    // Collected before the first copy is made, so the loop at the end hides the old cards and not
    // the new ones.
    content->ForEachChild([&](SceneObject& child) { originals[child.Name()] = &child; });
    if (GridLayout* grid = content->Get<GridLayout>())
        grid->alignment = Alignment::Upper;
    for (const Pack& pack : packs) {
        const auto original = originals.find(pack.card);
        if (original == originals.end())
            continue;
        SceneObject& card = Clone(*original->second, *content, pack.id);
        const auto other = pack.picture ? originals.find(pack.picture) : originals.end();
        if (other != originals.end()) {
            Picture *picture = PackPicture(card), *wanted = PackPicture(*other->second);
            if (picture && wanted) {
                picture->SetSprite(wanted->GetSprite());
                // The size goes along with the sprite, or the picture would be squeezed into the
                // other one's shape.
                picture->Area().SetSize(wanted->Area().Size());
            }
        }
        ShowAmount(card, PurchasesV2::AmountOf(pack.id), pack.bonus);
        if (Button* button = card.GetBelow<Button>(true)) {
            button->onClick.Clear();
            button->onClick.Add([id = pack.id, source] { PurchasesV2::Buy(id, source); });
        }
        const SceneObject* price = card.FindPath("BuyBtnIap/Text");
        // There is no veil, since packs can be bought again and again. The price label may be
        // missing too, which RefreshPacks checks.
        cards.push_back({pack.id, &card, price ? price->Get<Label>() : nullptr, {}});
    }
    for (const auto& [name, original] : originals)
        original->SetActive(false);
}

void ShopV2::ShowDoubled(SceneObject* badge, bool isDoubled)
{
    if (!badge)
        return;
    badge->SetActive(isDoubled);
    // The badge has its own amounts, old and doubled, so the plain amount beside it gives way.
    if (SceneObject* amount = badge->Parent()->FindChild("Text"))
        amount->SetActive(!isDoubled);
}

// Asks about the first purchase anew at each refresh, so the badge can go once the pack has been
// granted.
void ShopV2::RefreshPacks() const
{
    for (const Offer& offer : cards) {
        ShowDoubled(offer.card->FindChild("x2Bonus"), PurchasesV2::IsFirstPurchase(offer.id));
        if (offer.price)
            offer.price->SetText(PriceOr(offer.id));
    }
}
