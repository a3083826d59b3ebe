// The game's panels by number; scenes, templates and catalogue store the numbers and the names.
//
// A new panel is a line here, with the next number, and its template in assets/panels.
#pragma once

#include "engine/core/ValueTypes.h"

#include <string>
#include <string_view>

// The list is expanded twice below, each time with another meaning of PANEL, so the numbers and
// the names can't drift apart. A name must be a valid identifier and is also the name of the
// template, unless PanelId.cpp lists another for it. As numbers and names are both stored,
// changing either on an existing line breaks what was saved with it. The numbers are written out,
// so 61, 72 and 73 can be absent without shifting the rest, and the next new one is 78. Every line
// but the last ends in a backslash, so a line added at the end needs one on the line before it.
#define PANELS                                                                                               \
    PANEL(None, 0)                                                                                           \
    PANEL(AuctionEnter, 1)                                                                                   \
    PANEL(AuctionPopup, 2)                                                                                   \
    PANEL(AuctionSkipBuyCar, 3)                                                                              \
    PANEL(AutoCarWashTeleport, 4)                                                                            \
    PANEL(BannerAdvertPopup, 5)                                                                              \
    PANEL(BuyRentJunkyardTowCar, 6)                                                                          \
    PANEL(CarSelectTuningType, 7)                                                                            \
    PANEL(CarTunningSelect, 8)                                                                               \
    PANEL(CarRefuelTeleport, 9)                                                                              \
    PANEL(CarRepairTeleport, 10)                                                                             \
    PANEL(ChooseName, 11)                                                                                    \
    PANEL(DailyRewardPopup, 12)                                                                              \
    PANEL(DragRacePopup, 13)                                                                                 \
    PANEL(DriftPopup, 14)                                                                                    \
    PANEL(ExoticPack, 15)                                                                                    \
    PANEL(FirstPack, 16)                                                                                     \
    PANEL(FmRadioUnlockPopup, 17)                                                                            \
    PANEL(IapPopup, 18)                                                                                      \
    PANEL(IapPurchasedPopup, 19)                                                                             \
    PANEL(IapWaiting, 20)                                                                                    \
    PANEL(Image_Blink, 21)                                                                                   \
    PANEL(InstantBuyerBtn, 22)                                                                               \
    PANEL(InstantCarWashAutomatic, 23)                                                                       \
    PANEL(InstantPaintParent, 24)                                                                            \
    PANEL(InstantRepairParent, 25)                                                                           \
    PANEL(InstantTuningParent, 26)                                                                           \
    PANEL(LaptopPopup, 27)                                                                                   \
    PANEL(MissionsTaskMenu, 28)                                                                              \
    PANEL(NotifsTop, 29)                                                                                     \
    PANEL(PanelPutOnSale, 30)                                                                                \
    PANEL(Panel_AuctionUnlocked, 31)                                                                         \
    PANEL(Panel_AutomaticWashingStation, 32)                                                                 \
    PANEL(Panel_BuyCarSpot, 33)                                                                              \
    PANEL(Panel_CarPurchased, 34)                                                                            \
    PANEL(Panel_CarPurchasedAuction, 35)                                                                     \
    PANEL(Panel_CarRepairUnlocked, 36)                                                                       \
    PANEL(Panel_CarSold, 37)                                                                                 \
    PANEL(Panel_CarTowPopup, 38)                                                                             \
    PANEL(Panel_CarTuningUnlocked, 39)                                                                       \
    PANEL(Panel_Chat, 40)                                                                                    \
    PANEL(Panel_ChatBuyer, 41)                                                                               \
    PANEL(Panel_ChooseCarOptions, 42)                                                                        \
    PANEL(Panel_Detailing, 43)                                                                               \
    PANEL(Panel_Details, 44)                                                                                 \
    PANEL(Panel_DragRaceUnlocked, 45)                                                                        \
    PANEL(Panel_DriftingUnlocked, 46)                                                                        \
    PANEL(Panel_GameUI, 47)                                                                                  \
    PANEL(Panel_GasStation, 48)                                                                              \
    PANEL(Panel_GetSpendGems, 49)                                                                            \
    PANEL(Panel_GetSpendGold, 50)                                                                            \
    PANEL(Panel_GetSpendXP, 51)                                                                              \
    PANEL(Panel_Hungry, 52)                                                                                  \
    PANEL(Panel_Inventory, 53)                                                                               \
    PANEL(Panel_JunkyardUnlocked, 54)                                                                        \
    PANEL(Panel_LevelUp, 55)                                                                                 \
    PANEL(Panel_MechanicSelection, 56)                                                                       \
    PANEL(Panel_Repair, 57)                                                                                  \
    PANEL(Panel_Sleeping, 58)                                                                                \
    PANEL(Panel_SuccessCarSpotParking, 59)                                                                   \
    PANEL(Panel_WashingStation, 60)                                                                          \
    PANEL(PauseBtn, 62)                                                                                      \
    PANEL(PausePopup, 63)                                                                                    \
    PANEL(ProPack, 64)                                                                                       \
    PANEL(ProgressPanel, 65)                                                                                 \
    PANEL(RewardedFinish, 66)                                                                                \
    PANEL(StarterPack, 67)                                                                                   \
    PANEL(TaskPanel, 68)                                                                                     \
    PANEL(TestSpeeedX, 69)                                                                                   \
    PANEL(TowingProgress, 70)                                                                                \
    PANEL(Tunning, 71)                                                                                       \
    PANEL(UnlockSpotsPopup, 74)                                                                              \
    PANEL(UpgradeMenu, 75)                                                                                   \
    PANEL(HomelessPopup, 76)                                                                                 \
    PANEL(Panel_BuildingUpgraded, 77)

// The first meaning makes an enumerator of each line: PANEL(AuctionEnter, 1) becomes "AuctionEnter
// = 1,". It may be defined after the list, because the lines inside PANELS are expanded only where
// PANELS is used. The comma after the last enumerator is allowed.
#define PANEL(name, number) name = number,
// The fixed underlying type lets a PanelId hold any 32-bit number, also one without a line above,
// such as 61 from older data. Code that takes an id must therefore cope with unknown ones. The
// compiler accepts two members with the same number, so a number used twice would go unnoticed
// here, and MemberName would give the first name for both. None is 0, which is also what a PanelId
// initialised with empty braces holds.
enum class PanelId : int32_t { PANELS };
#undef PANEL

// The second meaning pairs the name as text with the enumerator: PANEL(Panel_Chat, 40) becomes
// {"Panel_Chat", PanelId::Panel_Chat}. The number isn't needed, since the enumerator carries it.
// The name comes first, and the loops over the list unpack it in that order. PANEL has to be
// undefined in between, as a macro can't be given a different body while the old one stands.
#define PANEL(name, number) {#name, PanelId::name},
// Fills EnumNames<PanelId>::list, which the functions below search and from which
// PanelCatalog::AddUnlisted learns what panels there are. None is in it like any other member, so
// a loop that wants real panels has to leave it out itself.
ENUM_NAMES(PanelId, PANELS);
#undef PANEL

namespace PanelIds {

// For messages and as the fallback of PrefabName. PanelId::Panel_Chat gives "Panel_Chat", and
// PanelId(61) gives "61". Such digits can't be turned back into an id by TryFromPrefabName, which
// knows names only.
std::string MemberName(PanelId id);                         // digits where there is no such member
// The catalogue key of a template is "panel " followed by this name, and PanelLoader gives the
// same name to the instance. CarTunningSelect gives "Car Tunning Select", while a member without
// an entry in the table gives its own name. A template renamed without the table or the list
// following is no longer found by AddUnlisted.
std::string PrefabName(PanelId id);                         // of its template: two have blanks in it
// The whole name has to match, with its case and blanks. The id is written in any case and is None
// after a failure, so a caller who wants to keep an old value passes a variable of his own, as
// ValueFromText does.
bool TryFromPrefabName(std::string_view name, PanelId& id); // false for "None" too

}
