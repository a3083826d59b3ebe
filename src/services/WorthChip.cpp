#include "services/WorthChip.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "ui/Utils.h"

KIND(Hearthforge::WorthChip, Component)
{
    FIELD(plate);
    FIELD(text);
    FIELD(gain);
    FIELD(loss);
}

namespace Hearthforge {

static constexpr Color Green{0.651f, 0.941f, 0.722f, 1};

void WorthChip::Show(int32_t worth, int32_t price)
{
    const bool pays = worth > price;
    const char* term = pays ? "worth about +{0} for you" : "brings only about +{0}";
    text->SetText(Texts::Fill(Texts::GetOrTerm(term), Utils::FormatPrice(worth, false)));
    text->SetColor(pays ? Green : Color());
    plate->SetColor(pays ? gain : loss);
    Object().SetActive(worth > 0);
}

void WorthChip::Hide()
{
    Object().SetActive(false);
}

}
