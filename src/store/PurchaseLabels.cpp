// What the first economy's pages say of amounts, told in the second one's.
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "packages/store/StoreButton.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "store/PurchaseIaps.h"
#include "store/ShopV2.h"
#include "ui/Utils.h"

#include <fmt/format.h>

#include <algorithm>
#include <regex>

using Scale = int32_t (*)(int32_t v1Amount);

static void Rewrite(Label& label, Scale scale)
{
    static const std::regex Amount(R"(\d{1,3}(?:[.,]\d{3})+|\d+)");
    std::string text = label.Text(), written;
    if (text.find_first_of("%$:") != std::string::npos || text.find("€") != std::string::npos)
        return;
    std::smatch found;
    while (std::regex_search(text, found, Amount)) {
        std::string digits = found.str();
        const bool isGrouped = std::erase_if(digits, [](char c) { return c == ',' || c == '.'; }) > 0;
        const int32_t value = std::atoi(digits.c_str()), scaled = scale(value);
        written += found.prefix().str() +
                   (isGrouped || value < 1000 ? Utils::FormatPrice(scaled, false) : fmt::to_string(scaled));
        text = found.suffix();
    }
    label.SetText(written + text);
}

static bool IsBareNumber(const std::string& text)
{
    static const std::regex Bare(R"(\s*[\d.,]+\s*)");
    return std::regex_match(text, Bare);
}

// Cards are known by what their order calls; other texts by the words in them.
void PurchaseIaps::ScaleV2Labels()
{
    if (v2LabelsScaled || !EconomyService::IsV2() || Get<ShopV2>())
        return;
    v2LabelsScaled = true;
    std::vector<Label*> done;
    for (const StoreButton* card : Object().GetAllBelow<StoreButton>(true)) {
        const auto call =
            std::ranges::find_if(card->onOrderConfirmed.authored, [](const AuthoredListener& each) {
                return each.operation.starts_with("BuyGem") || each.operation.starts_with("BuyIap");
            });
        if (call == card->onOrderConfirmed.authored.end())
            continue;
        for (Label* label : card->Object().GetAllBelow<Label>(true))
            if (IsBareNumber(label->Text())) {
                Rewrite(*label, call->operation.starts_with("BuyGem") ? GlobalFunctions::OurGems
                                                                      : GlobalFunctions::OurCoins);
                done.push_back(label);
            }
    }
    for (Label* label : Object().GetAllBelow<Label>(true)) {
        std::string upper = label->Text();
        std::ranges::transform(upper, upper.begin(), [](unsigned char c) { return char(std::toupper(c)); });
        const auto has = [&](const char* word) { return upper.find(word) != std::string::npos; };
        if (std::ranges::count(done, label) > 0)
            continue;
        if (has("GEM") || has("DIAMOND"))
            Rewrite(*label, GlobalFunctions::OurGems);
        else if (has("GOLD") || has("COIN"))
            Rewrite(*label, GlobalFunctions::OurCoins);
    }
}
