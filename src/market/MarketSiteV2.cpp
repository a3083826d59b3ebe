#include "market/MarketSiteV2.h"

#include "engine/content/Content.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "market/DockyardMarketV2.h"
#include "market/MarketServiceV2.h"
#include "market/SellerStand.h"
#include "market/TownMarketV2.h"
#include "state/NamesV2.h"
#include "town/BusStop.h"
#include "town/MinimapIcons.h"
#include "town/TriggerCarSpawn.h"
#include "town/WorldMapIcon.h"
#include "trading/SellerCarSpawn.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <limits>

static constexpr size_t SellerTemplates = 5;

std::span<MarketSiteV2* const> MarketSiteV2::All()
{
    static const std::array sites{&TownMarketV2::Site(), &DockyardMarketV2::Site()};
    return sites;
}

void MarketSiteV2::BuildAll()
{
    for (MarketSiteV2* site : All())
        site->Build();
}

MarketSiteV2* MarketSiteV2::Of(const SceneObject& object)
{
    for (const SceneObject* at = &object; at; at = at->Parent())
        for (MarketSiteV2* site : All())
            if (at->Name() == site->RootName)
                return site;
    return nullptr;
}

MarketSiteV2* MarketSiteV2::ByCardOption(Destination::Id option)
{
    const auto sites = All();
    const auto found = std::ranges::find(sites, option, &MarketSiteV2::CardOption);
    return found != sites.end() ? *found : nullptr;
}

// --- building ----------------------------------------------------------------------------------------------

static SceneObject& Place(const std::string& name, SceneObject& parent, const Vec3& position, float yaw = 0)
{
    SceneObject* object = SceneObject::Create(name, &parent);
    object->SetPositionAndRotation(position, Space::Yaw(yaw));
    return *object;
}

SceneObject* MarketSiteV2::Build()
{
    if (SceneObject* built = Find::Object(RootName, true))
        return built;
    SceneObject* root = SceneObject::Create(RootName);
    BuildExitPath(*root);
    BuildStop(*root);
    BuildIcon(*root);
    BuildSellers(*root);
    return root;
}

void MarketSiteV2::BuildSellers(SceneObject& root) const
{
    SceneObject* sellers = SceneObject::Create("Sellers", &root);
    SceneObject& group = Place(Prefix + "Group", root, GroupAt);
    group.SetActive(false);
    auto* trigger = group.Add<TriggerCarSpawn>();
    for (size_t i = 0; i < Slots.size(); ++i) {
        const SceneObject* made = Content::Template(fmt::format("CarSeller{}", i % SellerTemplates));
        if (!made)
            continue;
        SceneObject* person = made->Instantiate(sellers);
        person->SetName("Seller_" + SlotNames[i]);
        if (SellerCarSpawn* seller = person->GetBelow<SellerCarSpawn>(true)) {
            seller->Object().SetActive(false);
            trigger->characters.emplace_back(seller);
        } else
            person->Destroy();
    }
    if (const SceneObject* sounds = Content::Template("market/sounds"))
        sounds->Instantiate(&group);
    group.SetActive(true);
}

void MarketSiteV2::BuildExitPath(SceneObject& root) const
{
    if (ExitPath.size() < 2)
        return;
    SceneObject* paths = SceneObject::Create("TowExitPaths", &root);
    SceneObject* path = SceneObject::Create(ExitPathName.empty() ? "Exit" : ExitPathName, paths);
    for (size_t i = 0; i < ExitPath.size(); ++i)
        Place(fmt::format("P{}", i), *path, ExitPath[i]);
}

static const BusStop* StopToCopy()
{
    const std::vector<BusStop*> stops = Find::All<BusStop>(true);
    const auto market = std::ranges::find_if(stops, [](const BusStop* stop) {
        const SceneObject* parent = stop->Object().Parent();
        return parent && parent->Name().find("CarMarket") != std::string::npos;
    });
    return market != stops.end() ? *market : stops.empty() ? nullptr : stops.front();
}

static void HideExits(const SceneObject& parent)
{
    parent.ForEachChild([](SceneObject& child) {
        if (child.Name().ends_with("Exit"))
            child.SetActive(false);
        HideExits(child);
    });
}

void MarketSiteV2::BuildStop(SceneObject& root)
{
    SceneObject& stop = Place(Prefix + "BusStop", root, StopTrigger, StopYaw);
    const SceneObject* shelter = ShelterModel.empty() ? nullptr : Content::Template(ShelterModel);
    if (shelter)
        shelter->Instantiate(&stop)->SetLocalPose({});
    if (const BusStop* other = StopToCopy()) {
        SceneObject* copy = other->Object().Instantiate(&stop);
        copy->SetLocalRotation(Space::Yaw(0));
        copy->Get<BusStop>()->LookAtTarget = {};
        HideExits(*copy);
    }
    exitPoint = &Place(Prefix + "BusStopExit", stop, StopExit, ExitYaw);
}

void MarketSiteV2::BuildIcon(SceneObject& root) const
{
    SceneObject& holder = Place(IconName(), root, IconAt);
    holder.SetActive(false);
    auto* icon = holder.Add<WorldMapIcon>();
    const SceneObject* market = Find::Object("CarMarketMinimap", true);
    if (const auto* other = market ? market->Get<WorldMapIcon>().Get() : nullptr) {
        icon->icon = other->icon;
        icon->iconColor = other->iconColor;
        icon->viewPrefab = other->viewPrefab;
        icon->pinAngle = other->pinAngle;
        icon->pinLength = other->pinLength;
    }
    const auto name = [icon, this] { icon->SetLabel(NamesV2::Market(int32_t(Location))); };
    name();
    Texts::LanguageChanged().Add(Ref<Referable>(icon), name);
    icon->onClick.Add([this] { OpenCard(); });
    holder.SetActive(true);
}

void MarketSiteV2::OpenCard() const
{
    if (const MinimapIcons* icons = Find::First<MinimapIcons>(true))
        icons->Open(CardOption, exitPoint);
}

// --- the sellers' places -----------------------------------------------------------------------------------

SellerStand MarketSiteV2::Pose(const SellerCarSpawn& seller, int32_t slot) const
{
    const Vec3& at = Slots[size_t(slot)];
    SellerStand stand = SellerStand::Beside(seller, at);
    if (slot == TentSlot()) {
        const Vec3 aside = Space::Yaw(at.y) * TentSellerOffset;
        stand.position = {at.x + aside.x, 0, at.z + aside.z};
    }
    stand.PutOn(SellerGround(stand.position, seller.Object().Position().y));
    return stand;
}

void MarketSiteV2::Apply(const std::vector<Ref<SellerCarSpawn>>& sellers) const
{
    std::vector<double> distances(sellers.size(), std::numeric_limits<double>::max());
    for (size_t i = 0; i < sellers.size(); ++i) {
        const bool isLast = i + 1 == sellers.size();
        if (!sellers[i] || (!isLast && int32_t(i) >= TentSlot()))
            continue;
        const int32_t slot = isLast ? TentSlot() : int32_t(i);
        Pose(*sellers[i], slot).Take(*sellers[i]);
        const Vec3& at = Slots[size_t(slot)];
        distances[i] = glm::distance(Vec2(at.x, at.z), Entrance);
    }
    MarketServiceV2::SetSpotDistances(Location, std::move(distances));
}
