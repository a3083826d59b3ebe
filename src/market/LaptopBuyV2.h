// The second economy's cars on the office laptop: a cheap one, a fair one and a dream for the player's money.
//
// Day, count of refreshes and money of the moment are all that the save keeps: the same ones always give the
// same list.
#pragma once

#include "economy/LaptopCarsV2.h"

#include <functional>
#include <optional>

class Button;
class SceneObject;

namespace LaptopBuyV2 {

bool Unlocked();
std::vector<Economy::LaptopCarV2> Cars(); // today's

bool Bought(int32_t i);
bool Discounted(int32_t i); // for an advert
int32_t PriceNow(const Economy::LaptopCarV2& car, int32_t i);
std::optional<int32_t> CheapestPrice(); // of what is left today
std::optional<int32_t> PriceOfWanted(); // by the special client; none: it isn't there

// `done` runs once an advert was watched and its list is still today's.
using Done = std::function<void()>;
void Refresh(const Done& done);
void WatchDiscount(int32_t i, const Done& done);
SceneObject* Buy(int32_t i); // none: he doesn't get it

// The rows and the refresh button of the laptop's page (LaptopBuyRowsV2.cpp). `refill` shows the list anew.
void Fill(SceneObject& content, const Done& refill, const Done& bought);
void WireRefresh(Button& refresh, const Done& refill);

}
