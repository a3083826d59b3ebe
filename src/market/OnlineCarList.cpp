#include "market/OnlineCarList.h"

#include "base/NumberText.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "hud/GameCanvas.h"
#include "market/OnlineCarListElement.h"
#include "startup/QorPlayerPref.h"
#include "state/GlobalFunctions.h"
#include "state/PlayerStats.h"
#include "state/Till.h"
#include "state/cars/CarsInfo.h"

#include <fmt/format.h>

#include <array>
#include <optional>
#include <sstream>
#include <vector>

using Hearthforge::CarsInfo;

KIND(OnlineCarList, Component)
{
    FIELD(OnlineListElement);
    FIELD(CarListContent);
    OPERATION(RefreshOnlineCarList);
}

static constexpr StoredText ListKey{"OnlineCarList"}; // "model,condition,rating,bought;..."
static constexpr Stored<int32_t> ListDayKey{"OnlineCarListDay", -1};

// --- the list in the save ----------------------------------------------------------------------------------

namespace {

struct Offer {
    int32_t carId = 0, condition = 0, rating = 0, isBought = 0;
};

std::optional<Offer> ReadOffer(const std::string& text)
{
    std::array<int32_t, 4> fields{};
    std::istringstream parts(text);
    std::string part;
    size_t count = 0;
    for (; std::getline(parts, part, ','); ++count) {
        const std::optional<int32_t> field = TextToInt32(part);
        if (count == fields.size() || !field)
            return {};
        fields[count] = *field;
    }
    if (count != fields.size() || !CarsInfo::Row(fields[0]))
        return {};
    return Offer{fields[0], fields[1], fields[2], fields[3]};
}

std::vector<Offer> ReadOffers() // none when one of them is damaged
{
    std::vector<Offer> offers;
    std::istringstream parts(ListKey.Get());
    for (std::string part; std::getline(parts, part, ';');) {
        const std::optional<Offer> offer = ReadOffer(part);
        if (!offer)
            return {};
        offers.push_back(*offer);
    }
    return offers.size() == OnlineCarList::ListSize ? offers : std::vector<Offer>();
}

void Write(const std::vector<Offer>& offers)
{
    std::string text;
    for (const Offer& offer : offers)
        text += fmt::format("{}{},{},{},{}", text.empty() ? "" : ";", offer.carId, offer.condition,
                            offer.rating, offer.isBought);
    ListKey.Set(text);
    Prefs::Save();
}

int32_t AffordableCarId()
{
    const int32_t money = QorPlayerPref::Money.Get();
    std::vector<int32_t> affordable;
    for (int32_t id = 0; id <= GlobalFunctions::TotalCars && CarsInfo::Row(id); ++id)
        if (OnlineCarListElement::OnlinePrice(id) <= money)
            affordable.push_back(id);
    if (affordable.empty() || affordable[0] == OnlineCarList::FirstListCarId)
        return OnlineCarList::FirstListCarId;
    return affordable[size_t(Random::Shared().Below(int32_t(affordable.size())))];
}

void DrawOffers()
{
    const bool isFirst = !ListKey.Exists();
    std::vector<Offer> offers(OnlineCarList::ListSize);
    for (Offer& offer : offers)
        offer = {OnlineCarListElement::RandomCarId(), Random::Shared().Below(2), Random::Shared().Below(4)};
    if (isFirst)
        offers[0].carId = AffordableCarId();
    ListDayKey.Set(PlayerStats::Day());
    Write(offers);
}

}

void OnlineCarList::MarkBought(int32_t slot)
{
    std::vector<Offer> offers = ReadOffers();
    if (slot < 0 || size_t(slot) >= offers.size())
        return;
    offers[size_t(slot)].isBought = 1;
    Write(offers);
}

// --- the list on the screen --------------------------------------------------------------------------------

void OnlineCarList::OnEnabled()
{
    if (ListDayKey.Get() != PlayerStats::Day() || !ShowSavedList())
        CreateList();
}

void OnlineCarList::ClearList()
{
    CarListContent->ForEachChild([](SceneObject& row) { row.Destroy(); });
}

void OnlineCarList::CreateList()
{
    DrawOffers();
    ShowSavedList();
}

bool OnlineCarList::ShowSavedList()
{
    ClearList();
    const std::vector<Offer> offers = ReadOffers();
    for (int32_t i = 0; const Offer& offer : offers) {
        const int32_t slot = i++;
        if (offer.isBought != 1)
            OnlineListElement->Instantiate(CarListContent.Get())
                ->Get<OnlineCarListElement>()
                ->Show(*this, slot, offer.carId, offer.condition, offer.rating);
    }
    return !offers.empty();
}

// The advert may end on another day, or after the laptop was closed.
void OnlineCarList::RefreshOnlineCarList()
{
    Hearthforge::Till::SellForAdvert("market_refresh", [list = Ref(this), day = PlayerStats::Day()] {
        if (PlayerStats::Day() != day)
            return;
        DrawOffers();
        if (list && list->IsActiveAndEnabled())
            list->ShowSavedList();
        Hearthforge::GameCanvas::Instance->Show_Warning_Not("Online Car List Refresh!", true);
    });
}
