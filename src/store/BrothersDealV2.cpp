#include "store/BrothersDealV2.h"

#include "economy/CarCatalogV2.h"
#include "engine/core/Members.h"
#include "engine/prefs/Stored.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "meta/TutorialV2.h"
#include "packages/store/StoreService.h"
#include "state/AdvancedGameManager.h"
#include "state/EconomyService.h"
#include "state/NamesV2.h"
#include "state/Progress.h"
#include "state/VouchersV2.h"
#include "state/cars/CarsInfo.h"
#include "store/FreePassIcons.h"
#include "store/OfferTime.h"
#include "store/OfferUiV2.h"
#include "store/PurchasesV2.h"
#include "store/ShopV2.h"
#include "ui/Utils.h"
#include "ui/panels/PopupQueue.h"

#include <fmt/format.h>

#include <algorithm>

KIND(BrothersDealV2, OfferPopupV2) {}

using Hearthforge::AdvancedGameManager;
using Hearthforge::GameCanvas;

const std::vector<BrothersDealV2::Pack> BrothersDealV2::Packs{
    {.id = PurchasesV2::Brothers1,
     .minLevel = 13,
     .coins = 8000,
     .gems = 600,
     .repair = 18,
     .paint = 18,
     .wash = 32,
     .pairs = {{{"groovy_wanderer", "aldren_celestine"},
                {"stellmark_regalia", "kestra_hikari"},
                {"kestra_kaze_gt", "rhenmark_gx6"}}}},
    {.id = PurchasesV2::Brothers2,
     .minLevel = 25,
     .coins = 16000,
     .gems = 1000,
     .repair = 35,
     .paint = 35,
     .wash = 55,
     .pairs = {{{"trailhound_ridgeback", "bolton_mamba"},
                {"kessler_714", "harlow_stallion"},
                {"trailhound_lakeland", "brennwald_hummel"}}}},
    {.id = PurchasesV2::Brothers3,
     .minLevel = 35,
     .coins = 24000,
     .gems = 2000,
     .repair = 60,
     .paint = 60,
     .wash = 110,
     .pairs = {{{"rossano_furia", "bastion_m1"},
                {"calder_ember_69", "saint_varenne"},
                {"toroveda_tempesta", "pemberton_talonwing"}}}}};
Ref<BrothersDealV2> BrothersDealV2::instance;

static constexpr std::string_view StartKey = "v2_brothers_start"; // there while one runs
static constexpr std::string_view NextKey = "v2_brothers_next";   // none begins before
static constexpr Stored<int32_t> PackKey{"v2_brothers_pack"}, PairKey{"v2_brothers_pair"};
static constexpr int64_t Length = BrothersDealV2::ActiveHours * OfferTime::Hour;

// How many of a pack have ever begun.
static std::string CountKey(int32_t pack)
{
    return "v2_brothers_count_" + fmt::to_string(pack);
}

static const BrothersDealV2::Pair& PairOf(int32_t pack, int32_t pair)
{
    const auto& pairs = BrothersDealV2::Packs[size_t(pack)].pairs;
    return pairs[size_t(std::clamp(pair, 0, int32_t(pairs.size()) - 1))];
}

static int32_t CurrentIndex()
{
    return std::clamp(PackKey.Get(), 0, int32_t(BrothersDealV2::Packs.size()) - 1);
}

// --- when one runs -----------------------------------------------------------------------------------------

void BrothersDealV2::End()
{
    const int64_t start = OfferTime::Began(StartKey);
    if (start < 0 || OfferTime::Left(start, Length) > 0)
        return;
    OfferTime::Set(NextKey, start + Length + CooldownEndedDays * OfferTime::Day);
    Prefs::Delete(StartKey);
    Prefs::Save();
}

int64_t BrothersDealV2::Started()
{
    End();
    return OfferTime::Get(StartKey);
}

bool BrothersDealV2::Active()
{
    return EconomyService::IsV2() && Started() >= 0;
}

int64_t BrothersDealV2::SecondsLeft()
{
    const int64_t start = Started();
    return start < 0 ? 0 : OfferTime::Left(start, Length);
}

const BrothersDealV2::Pack& BrothersDealV2::CurrentPack()
{
    return Packs[size_t(CurrentIndex())];
}

const BrothersDealV2::Pair& BrothersDealV2::CurrentPair()
{
    return PairOf(CurrentIndex(), PairKey.Get());
}

int32_t BrothersDealV2::PackFor(int32_t level)
{
    return int32_t(
               std::ranges::count_if(Packs, [level](const Pack& pack) { return pack.minLevel <= level; })) -
           1;
}

bool BrothersDealV2::IsPack(std::string_view id)
{
    return std::ranges::count(Packs, id, &Pack::id) > 0;
}

// --- how it begins and ends --------------------------------------------------------------------------------

static Routine OpenLater(std::string why, std::function<bool()> ready, float delay)
{
    constexpr float Pause = 0.3f;
    co_await Wait::RealSeconds{delay};
    while (ready && !ready())
        co_await Wait::Frame();
    co_await Wait::RealSeconds{Pause};
    BrothersDealV2::Open(why);
}

void BrothersDealV2::Trigger(std::string_view why, std::function<bool()> ready, float delay)
{
    const int32_t pack = PackFor(Progress::Level());
    // Nobody waits longer than the longest rest, wherever his clock has been.
    const int64_t wait = OfferTime::Get(NextKey) - OfferTime::Now();
    const bool rests = wait > 0 && wait <= CooldownBoughtDays * OfferTime::Day;
    if (!EconomyService::IsV2() || TutorialV2::Active() || pack < 0 || Started() >= 0 || rests)
        return;
    const int32_t count = Prefs::GetInt(CountKey(pack));
    Prefs::SetInt(CountKey(pack), count + 1);
    PackKey.Set(pack);
    PairKey.Set(count % int32_t(Packs[size_t(pack)].pairs.size()));
    OfferTime::Set(StartKey, OfferTime::Now());
    Prefs::Save();
    if (GameCanvas::Instance && GameCanvas::Instance->Object().IsActive())
        GameCanvas::Instance->StartRoutine(OpenLater(std::string(why), std::move(ready), delay));
}

void BrothersDealV2::Open(std::string_view why)
{
    const bool isAskedFor = why == "menu";
    if (!Active() || !GameCanvas::Instance || (!isAskedFor && !StoreService::IsConnected()))
        return;
    const int64_t start = Started();
    if (instance && instance->builtFor != start) {
        if (instance->Object().IsActiveItself())
            return; // it closes by itself
        instance->Object().Destroy();
    }
    if (!instance) {
        instance = Create<BrothersDealV2>("BrothersDealV2");
        if (!instance->Build(start)) {
            instance->Object().Destroy();
            return;
        }
    }
    const auto tell = [why = std::string(why)] {
        if (instance)
            instance->trigger = why;
    };
    if (isAskedFor) {
        tell();
        PopupQueue::ShowNow(&instance->Object());
    } else
        PopupQueue::Show(&instance->Object(), tell);
}

void BrothersDealV2::Refresh()
{
    if (Started() != builtFor)
        return Close(false);
    timerText->SetText(OfferTime::Text(SecondsLeft()));
}

void BrothersDealV2::Buy()
{
    if (Active())
        PurchasesV2::Buy(product, "brothers_deal");
}

void BrothersDealV2::Grant(std::string_view id, const EconReason& reason)
{
    const auto pack = std::ranges::find(Packs, id, &Pack::id);
    if (pack == Packs.end())
        return;
    // An order may come when another deal runs already.
    const auto index = int32_t(pack - Packs.begin());
    const int32_t last = std::max(Prefs::GetInt(CountKey(index)) - 1, 0) % int32_t(pack->pairs.size());
    for (const std::string_view car : PairOf(index, index == PackKey.Get() ? PairKey.Get() : last))
        PurchasesV2::Car(car);
    AdvancedGameManager::Get(CollactableType::Money, pack->coins, reason);
    AdvancedGameManager::Get(CollactableType::Gems, pack->gems, reason);
    VouchersV2::Add(VouchersV2::Kind::Repair, pack->repair, reason);
    VouchersV2::Add(VouchersV2::Kind::Paint, pack->paint, reason);
    VouchersV2::Add(VouchersV2::Kind::Wash, pack->wash, reason);
    Prefs::Delete(StartKey);
    OfferTime::Set(NextKey, OfferTime::Now() + CooldownBoughtDays * OfferTime::Day);
}

// --- its popup ---------------------------------------------------------------------------------------------

namespace {

struct Side {
    const char *term, *english;
    Color color, glow;
    float x;
};
constexpr Side Sides[]{{"V2_BrYours", "YOURS", {1, 0.8f, 0.27f, 1}, {1, 1, 1, 1}, -330},
                       {"V2_BrBrothers", "BROTHER'S", {0.59f, 0.96f, 0.63f, 1}, {0.55f, 1, 0.6f, 1}, 330}};

void AddExtras(SceneObject& card, const OfferUiV2::Kit& kit, float x,
               const std::vector<BrothersDealV2::Extra>& extras)
{
    Rectangle& row = ShopV2::Rect("Extras", card, {0, 0}, {1, 1}, {0, 0}, {0, 0});
    ShopV2::Center(row, {x, -165}, {600, 56});
    const auto arrange = [](SceneObject& object, float spacing) {
        auto* layout = object.Add<HorizontalLayout>();
        layout->spacing = spacing;
        layout->alignment = Alignment::Center;
        layout->controlsWidth = layout->controlsHeight = true;
    };
    arrange(row.Object(), 26);
    for (const BrothersDealV2::Extra& extra : extras) {
        SceneObject& chip = ShopV2::Rect("Chip", row.Object(), {0, 0}, {1, 1}, {0, 0}, {0, 0}).Object();
        arrange(chip, 8);
        Picture& icon = ShopV2::Img("Icon", chip, extra.icon, OfferUiV2::White);
        icon.keepsAspect = true;
        icon.Object().Add<LayoutElement>()->preferredSize = Vec2(extra.iconSize);
        OfferUiV2::Tmp("Text", chip, extra.text, 42, extra.color, *kit.bebas)
            .Object()
            .Add<LayoutElement>()
            ->preferredSize.y = 48;
    }
}

}

void BrothersDealV2::AddHalves(SceneObject& card, const Vec4& insets)
{
    SceneObject& inner =
        ShopV2::Rect("Inner", card, {0, 0}, {1, 1}, {insets.x, insets.y}, {-insets.z, -insets.w}).Object();
    const auto half = [&](const char* name, const Color& color, float from) {
        Picture& picture = ShopV2::Img(name, inner, OfferUiV2::GradientSprite(), color);
        picture.Area().SetAnchors({from, 0}, {from + 0.5f, 1});
        picture.Area().SetOffsets({0, 0}, {0, 0});
    };
    half("Left", {0.47f, 0.31f, 0.08f, 1}, 0);
    half("Right", {0.08f, 0.43f, 0.24f, 1}, 0.5f);
    Picture& line = ShopV2::Img("Line", inner, nullptr, OfferUiV2::White);
    line.Area().SetAnchors({0.5f, 0}, {0.5f, 1});
    line.Area().SetOffsets({-2, 0}, {2, 0});
}

std::vector<BrothersDealV2::Extra> BrothersDealV2::ExtrasOf(const Pack& pack, bool isBrother,
                                                            const SpritePtr& coin, const SpritePtr& gem)
{
    constexpr Color Cyan{0.51f, 0.84f, 1, 1};
    if (!isBrother)
        return {{coin, 44, "+" + Utils::FormatPrice(pack.coins, false), OfferUiV2::Gold},
                {gem, 44, "+" + Utils::FormatPrice(pack.gems, false), Cyan}};
    const FreePassIcons* icons = FreePassIcons::Instance();
    if (!icons)
        return {};
    return {
        {icons->Badge(FreeKind::Repair), 50, fmt::format("x{}", pack.repair), OfferUiV2::White},
        {Sprites::Named("EconomyV2/freepass_paint"), 50, fmt::format("x{}", pack.paint), OfferUiV2::White},
        {icons->Badge(FreeKind::CarWash), 50, fmt::format("x{}", pack.wash), OfferUiV2::White}};
}

bool BrothersDealV2::Build(int64_t start)
{
    using namespace OfferUiV2;
    const Kit kit = Take();
    if (!kit.Ok() || !FreePassIcons::Instance())
        return false;
    const Pack& pack = CurrentPack();
    product = pack.id;
    builtFor = start;

    SceneObject& card =
        BuildCard(kit, {.size = {1320, 650}, .y = -20, .frame = White, .inside = {0, 0, 0, 0}});
    AddHalves(card, {8, 15, 8, 8});
    for (size_t i = 0; i < std::size(Sides); ++i) {
        const Side& side = Sides[i];
        const Economy::CarModelDefV2* model =
            Economy::CarCatalogV2::FindById(EconomyService::Catalog(), CurrentPair()[i]);
        const SpritePtr picture = model ? Hearthforge::CarsInfo::PictureOf(model->ourCarId) : nullptr;
        if (!picture)
            return false;
        ShopV2::Center(
            Tmp("Tag", card, Texts::Get(side.term, side.english), 70, side.color, *kit.bebas).Area(),
            {side.x, 222}, {600, 80});
        Picture& glow = ShopV2::Img("Glow", card, OfferUiV2::Sprite(kit.best, "Glow"), side.glow);
        ShopV2::Center(glow.Area(), {side.x, 28}, Vec2(360));
        Picture& car = ShopV2::Img("Car", card, picture, White);
        car.keepsAspect = true;
        ShopV2::Center(car.Area(), {side.x, 28}, {460, 250});
        Label& name = Tmp("CarName", card, NamesV2::Car(model->ourCarId), 46, White, *kit.bebas);
        name.smallestSize = 30;
        ShopV2::Center(name.Area(), {side.x, -106}, {600, 54});
        AddExtras(card, kit, side.x, ExtrasOf(pack, i == 1, kit.Coin(), kit.Gem()));
    }
    ShopV2::Center(ShopV2::Img("Plus", card, PlusBadgeSprite(), White).Area(), {0, 28}, Vec2(124));
    AddPrice(kit, {.fill = {0.33f, 0.76f, 0.4f, 1},
                   .text = White,
                   .position = {0, -252},
                   .size = {560, 76},
                   .fontSize = 48});
    timerText = &AddTimer(kit, {300, -252});
    Ribbon(card, kit, {0, 336}, 560, Texts::Get("V2_BrTitle", "BROTHERS' DEAL"));
    AddClose({652, 317});
    return true;
}
