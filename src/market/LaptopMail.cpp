// The laptop's e-mail: an uncle's letter in the first economy, a special client's request in the second.
#include "economy/EconomyProfileV2.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "market/LaptopBuyV2.h"
#include "market/LaptopManager.h"
#include "market/OrdersV2.h"
#include "state/EconomyService.h"
#include "state/Till.h"
#include "state/cars/CarsInfo.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <array>
#include <cmath>

using Hearthforge::GameCanvas;

static void Write(const SceneObject& page, std::string_view path, std::string_view text)
{
    page.FindPath(path)->Get<Label>()->SetText(text);
}

static std::string TimeLeftV2(double hours)
{
    const int32_t total = std::max(int32_t(std::ceil(hours)), 0), days = total / 24, rest = total % 24;
    const std::string daysText = fmt::format("{}{}", days, Texts::Get("V2_DaysShort", "d"));
    const std::string hoursText = fmt::format("{}{}", rest, Texts::Get("V2_HoursShort", "h"));
    return days == 0 ? hoursText : rest == 0 ? daysText : daysText + " " + hoursText;
}

// Each request ends with another one.
static std::string Postscript(int32_t number)
{
    static constexpr std::array Lines{
        "P.S. It's a surprise for my wife. She chose the colour.",
        "P.S. I had one at nineteen. I'd like to say sorry to it.",
        "P.S. Please don't call. The office thinks I cycle.",
        "P.S. The last dealer sent a photograph. This time the car, please.",
        "P.S. It has to fit between a boat and a freezer.",
        "P.S. I'm only strict about kilometres. Scratches have stories.",
        "P.S. My grandson calls it a classic. He's six.",
        "P.S. We're opening a museum. It has one room so far.",
        "P.S. If it smells of old books, all the better.",
        "P.S. It's for a film. It has more lines than I do.",
        "P.S. I've bought the gloves already.",
        "P.S. Yes, I know they don't make them any more. That's why.",
    };
    return Texts::GetOrTerm(Lines[size_t(number) % Lines.size()]);
}

// Both sides, or that nobody has written.
static void ShowSides(const SceneObject& page, bool hasMail)
{
    page.FindChild("LeftSide")->SetActive(hasMail);
    page.FindChild("RightSide")->SetActive(hasMail);
    page.FindChild("Nobody")->SetActive(!hasMail);
}

void LaptopManager::ShowEmail()
{
    ShowPage(*EmailParent);
    ShowSides(*EmailParent, true);
    if (EconomyService::IsV2())
        ShowSpecialOrderV2();
    else
        ShowLetter();
}

// Who it is from, what it is about, and what it says; without a car to deliver, that is all.
static void ShowMail(const SceneObject& page, const std::string& from, const std::string& about,
                     const std::string& text, bool isRequest)
{
    Write(page, "LeftSide/fromTxt", from);
    Write(page, "LeftSide/CarNameTxt", about.empty() ? "-" : about);
    Write(page, "RightSide/fromTxt", Texts::Fill(Texts::GetOrTerm("from: {0}"), from));
    Write(page, "RightSide/SubjectTxt",
          about.empty() ? "" : Texts::Fill(Texts::GetOrTerm("subject: {0}"), about));
    Write(page, isRequest ? "RightSide/Description" : "RightSide/Letter", text);
    page.FindPath("RightSide/Letter")->SetActive(!isRequest);
    for (const char* part : {"View", "Description", "Postscript", "OfferPrice", "BuyBtn", "BuyBtnExtra10"})
        page.FindPath("RightSide")->FindChild(part)->SetActive(isRequest);
}

void LaptopManager::ShowLetter()
{
    ShowMail(*EmailParent, Texts::GetOrTerm("Uncle Walt"), Texts::GetOrTerm("Is this thing on?"),
             Texts::GetOrTerm("So the laptop works. I never got this far with it.\n\nDon't wait for letters: "
                              "people here come by.\n\nAnd don't sell the mug."),
             false);
}

static void Deliver(LaptopManager& laptop, const OrdersV2::Match& shown)
{
    if (const std::optional<int32_t> paid = OrdersV2::Deliver(shown))
        GameCanvas::Instance->Show_Warning_Not(
            Texts::Get("V2_OrdersDelivered", "Special request delivered!") + " +" +
                Utils::FormatPrice(*paid, false),
            true);
    laptop.ShowEmail();
}

// The advert counts for the request that was shown.
static void Extend(LaptopManager& laptop)
{
    Hearthforge::Till::SellForAdvert("request_extend", [laptop = Ref(&laptop), number = OrdersV2::Number()] {
        if (OrdersV2::Number() != number)
            return;
        OrdersV2::Extend();
        if (laptop && laptop->EmailParent->IsActive())
            laptop->ShowEmail();
    });
}

static std::string WhereToFindOne()
{
    if (const std::optional<int32_t> price = LaptopBuyV2::PriceOfWanted())
        return Texts::Fill(Texts::GetOrTerm("for one in good condition; today on the laptop for {0}"),
                           Utils::FormatPrice(*price, false));
    return Texts::GetOrTerm("for one in good condition");
}

static bool BeginsWithVowel(std::string_view name)
{
    return !name.empty() && std::string_view("AEIO").find(name.front()) != std::string_view::npos;
}

void LaptopManager::ShowSpecialOrderV2()
{
    const SceneObject& page = *EmailParent;
    const std::string client = Texts::Get("V2_OrdersClient", "Special client");
    const auto order = OrdersV2::Current();
    if (!order)
        return ShowSides(page, false);

    const std::string name = OrdersV2::CarName(*order);
    std::string text =
        Texts::Get("V2_OrdersBody", "I'm looking for a {0} with at most {1} km. Deliver it within "
                                    "{2} and I'll pay well above what a normal client offers.");
    if (const size_t article = text.find(" a {0}"); article != text.npos && BeginsWithVowel(name))
        text.insert(article + 2, "n");
    text = Texts::Fill(text, name, 0);
    text = Texts::Fill(text, Utils::FormatPrice(order->maxKm, false), 1);
    ShowMail(page, client, name, Texts::Fill(text, TimeLeftV2(OrdersV2::HoursLeft(*order)), 2), true);
    Write(page, "RightSide/Postscript", Postscript(OrdersV2::Number()));
    if (const Economy::CarModelDefV2* model = OrdersV2::Model(*order))
        page.FindPath("RightSide/View/Car")
            ->Get<Picture>()
            ->SetSprite(Hearthforge::CarsInfo::PictureOf(model->ourCarId));

    const OrdersV2::Match match = OrdersV2::BestMatch(*order);
    Write(page, "RightSide/OfferPrice/priceOffer",
          Utils::FormatPrice(match.car ? match.payout : OrdersV2::UsualPayout(*order), false));
    Write(page, "RightSide/OfferPrice/Text", Texts::GetOrTerm(match.car ? "You get" : "You get about"));
    Write(page, "RightSide/OfferPrice/Hint", match.car ? name : WhereToFindOne());
    Button& deliver = *page.FindPath("RightSide/BuyBtn")->Get<Button>();
    deliver.SetInteractable(match.car);
    deliver.Object().GetBelow<Label>(true)->SetText(match.car
                                                        ? Texts::Get("V2_OrdersDeliver", "DELIVER")
                                                        : Texts::Get("V2_OrdersNoCar", "NO MATCHING CAR"));
    deliver.onClick.Clear();
    deliver.onClick.Add(this, [this, match] { Deliver(*this, match); });
    Button& extend = *page.FindPath("RightSide/BuyBtnExtra10")->Get<Button>();
    extend.Object().GetBelow<Label>(true)->SetText(
        Texts::Fill(Texts::Get("V2_OrdersExtend", "+{0} HOURS"),
                    fmt::to_string(EconomyService::Profile().orders.requests.extendHours)));
    extend.onClick.Clear();
    extend.onClick.Add(this, [this] { Extend(*this); });
}
