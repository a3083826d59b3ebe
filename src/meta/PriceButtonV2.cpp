/*
 * Switches a button between its plain label and a title with a price. Show builds the price part
 * from a template the first time and later finds it by name; Hide only swaps which of the two is
 * visible, so the built part is kept for the next Show.
 */
#include "meta/PriceButtonV2.h"

#include "engine/content/Content.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "ui/Utils.h"

namespace {

constexpr const char* Plain = "txt";
constexpr const char* Built = "PriceForV2";

void ShowPart(const Button& button, const char* name, bool isShown)
{
    if (SceneObject* part = button.Object().FindBelow(name))
        part->SetActive(isShown);
}

// Where the plain label stands, and in its color.
void Build(const SceneObject& label)
{
    const SceneObject* form = Content::Template("parts/price_for");
    if (!form)
        return;
    SceneObject* price = form->Instantiate(label.Parent());
    // Show and Hide look for this name; without it, each Show would build another.
    price->SetName(Built);
    for (Label* text : price->GetAllBelow<Label>(true))
        text->SetColor(label.GetBelow<Label>(true)->GetColor());
}

}

void PriceButtonV2::Show(const Button& button, std::string_view title, int32_t amount)
{
    SceneObject* price = button.Object().FindBelow(Built);
    if (!price) {
        const SceneObject* label = button.Object().FindBelow(Plain);
        if (!label)
            return;
        Build(*label);
        // Searched again because Build returns nothing, and makes nothing if the template is
        // missing.
        price = button.Object().FindBelow(Built);
    }
    ShowPart(button, Plain, false);
    ShowPart(button, Built, true);
    if (!price)
        return;
    price->FindPath("Text")->Get<Label>()->SetText(title);
    price->FindPath("Amount/Text")->Get<Label>()->SetText(Utils::FormatPrice(amount, false));
}

void PriceButtonV2::Hide(const Button& button)
{
    ShowPart(button, Built, false);
    ShowPart(button, Plain, true);
}
