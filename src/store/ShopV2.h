// The second economy's store: it takes the place of the first one's pages in the same popup, whose cards lend
// it their look. Its cards, and the popups of all offers, are built with the same few operations.
#pragma once

#include "engine/core/Component.h"
#include "engine/ui/Alignment.h"
#include "engine/ui/Picture.h"
#include "store/PurchasesV2.h"

#include <string>
#include <string_view>
#include <vector>

class Label;
class Rectangle;
struct VoucherPack;

class ShopV2 final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr Color Gold{1, 0.8f, 0.27f, 1};
    static constexpr Color Cyan{0.35f, 0.82f, 1, 1};
    static constexpr Color Green{0.33f, 0.8f, 0.45f, 1};
    static constexpr Color Muted{0.62f, 0.7f, 0.84f, 1};
    static constexpr Color Navy{0.05f, 0.09f, 0.2f, 1};
    static constexpr Color Red{0.9f, 0.24f, 0.35f, 1};
    static constexpr Color White{1, 1, 1, 1};

    // --- what cards and offers are built with; y goes up ---

    static Rectangle& Rect(std::string_view name, SceneObject& parent, const Vec2& anchorMin,
                           const Vec2& anchorMax, const Vec2& offsetMin, const Vec2& offsetMax);
    // Fills the parent and lets touches through.
    static Picture& Img(std::string_view name, SceneObject& parent, SpritePtr sprite, const Color& color,
                        PictureType type = PictureType::Sliced);
    static void Stretch(Rectangle& rectangle, float left, float bottom, float right, float top);
    // From a corner of the parent to the same one of the rectangle, or to its upper left one.
    static void Place(Rectangle& rectangle, const Vec2& anchor, const Vec2& position, const Vec2& size);
    static void Center(Rectangle& rectangle, const Vec2& position, const Vec2& size);

    static SpritePtr Rounded(bool isOutline);
    static SpritePtr VeilSprite();  // a square with round corners
    static SpritePtr StampSprite(); // its edge

    // "Owned" over a card, which takes its touches; hidden until it is so.
    static SceneObject& OwnedVeil(SceneObject& card, bool isBig, std::string_view font);

    static bool IsShop(const SceneObject& popup);

    static void ShowDoubled(SceneObject* badge, bool isDoubled); // of a pack, in place of its amount
    static std::string PriceOr(std::string_view product);        // "..." while the store doesn't know it

    void Refresh(); // all that may have been bought meanwhile

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    // A card that stands for one of the first economy's, which it copies.
    struct Pack {
        std::string_view id;
        const char* card;
        const char* picture; // of another card; may be none
        const char* bonus;   // may be none
    };
    struct Perk {
        std::string_view id;
        const char *title, *titleTerm, *line, *lineTerm, *icon;
    };
    // A card that sells something: what it shows of the price, and the veil that says he has it.
    struct Offer {
        std::string_view id;
        Ref<SceneObject> card;
        Ref<Label> price;
        Ref<SceneObject> owned; // none on packs, which one can always buy
    };

    static const std::vector<Pack> CoinPacks, GemPacks;
    static const std::vector<Perk> Perks;

    // --- the panel ---

    Found<SceneObject> Page(std::string_view name) const;
    Found<SceneObject> Tab(std::string_view name) const;
    bool TakeStyle();
    void HideFreeTabs() const;
    void UpdateSeparators() const;
    void ShowTab(std::string_view name, std::string_view text, const char* icon) const;
    SceneObject& TakeOver(SceneObject& page, std::string_view name) const; // the first economy's things go
    static SceneObject& Clone(SceneObject& card, SceneObject& parent, std::string_view id);

    Label& Tmp(std::string_view name, SceneObject& parent, std::string_view text, float size,
               const Color& color, Alignment alignment = Alignment::Center) const;
    Label& PriceButton(SceneObject& parent, bool isGold, const Vec2& anchor, const Vec2& position,
                       const Vec2& size) const;
    void FinishCard(SceneObject& card, std::string_view id, const char* source, Label& price, bool isBig,
                    std::vector<Offer>& offers) const;
    static void RefreshOffers(const std::vector<Offer>& offers, bool (*isOwned)(std::string_view id));

    // --- coins and gems ---

    void BuildTab(std::string_view tab, const std::vector<Pack>& packs, const char* source);
    void RefreshPacks() const;

    // --- bundles ---

    void BuildBundles();
    void RefreshBundles();
    void RefreshBrothers();
    void TickTimer();
    void BuildHero(SceneObject& hero, const PurchasesV2::Bundle& bundle);
    void BuildGridCard(SceneObject& card, const PurchasesV2::Bundle& bundle);
    void BuildBrothers(int64_t started);
    Label& AddTimer(SceneObject& card) const;
    static void CarPicture(SceneObject& parent, std::string_view modelId, const Vec2& anchor,
                           const Vec2& position, const Vec2& size);
    static std::string CarLine(std::string_view modelId); // "Harlow Rally X · C"
    static int32_t CarId(std::string_view modelId);
    void Chips(SceneObject& parent, const PurchasesV2::Bundle& bundle, const Vec2& position, float size,
               bool isColumn) const;
    void Extra(SceneObject& row, const SpritePtr& icon, std::string_view text, const Color& color,
               float iconSize, float textSize) const;

    // --- vouchers ---

    void BuildVouchers();
    void RefreshVouchers() const;
    void AddVoucherCard(SceneObject& card, const VoucherPack& pack);
    void Tickets(SceneObject& holder, const Rectangle& slot, const VoucherPack& pack) const;
    void CountTag(SceneObject& parent, const Vec2& anchor, const Vec2& position, const Vec2& size,
                  float fontSize, int32_t count) const;

    // --- perks ---

    void BuildPerks();
    static bool HasPerk(std::string_view id);
    void BuildPerkHero(SceneObject& hero, const Perk& perk);
    void BuildPerkCard(SceneObject& card, const Perk& perk);
    void Forever(SceneObject& parent, const Vec2& anchor, const Vec2& position, float size,
                 bool isCentered) const;

    // The look of the first economy's cards.
    std::string tmpFont = "OpenSans-CondBold", buttonFont = tmpFont;
    SpritePtr outerSprite, innerSprite, cardSprite, buttonSprite, glowSprite, gemSprite, coinSprite;

    std::vector<Offer> cards, bundleCards, voucherCards, perkCards;
    Ref<Label> premiumTimer, brothersTimer, brothersPrice;
    Ref<SceneObject> premiumCard, brothersCard;
    int64_t brothersBuiltFor = -1;
    double nextTimerTick = 0;
};
