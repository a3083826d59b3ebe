#include "minigames/speed/TopSpeedXMenu.h"

#include "engine/core/Handlers.h"
#include "engine/ui/Label.h"
#include "hud/HudPart.h"
#include "minigames/speed/MyCarPrefab.h"
#include "minigames/speed/TopSpeeds.h"
#include "state/GlobalFunctions.h"
#include "ui/Utils.h"

#include <fmt/format.h>

KIND(TopSpeedXMenu, CarChoice)
{
    FIELD(TopSpeedCarPrefab);
    FIELD(NoResultPrefab);
    FIELD(ScrollviewContent);
    FIELD(buyPriceTxt);
    HANDLER(ExitTopSpeedX, self.Close());
}

int32_t TopSpeedXMenu::Fee()
{
    return GlobalFunctions::TestMaxSpeedPrice();
}

void TopSpeedXMenu::OnEnabled()
{
    HudPart::Write(buyPriceTxt, Utils::FormatPrice(Fee(), false));
    ShowResults();
    ShowMyCars();
}

void TopSpeedXMenu::ShowResults()
{
    HudPart::Show(NoResultPrefab, !TopSpeeds::HasAny());
    Clear(*ScrollviewContent);
    for (const int32_t carId : TopSpeeds::Cars()) {
        const SceneObject* row = TopSpeedCarPrefab->Instantiate(ScrollviewContent.Get());
        ShowCar(*row, carId);
        row->FindBelow("topSpeedTxt")->Get<Label>()->SetText(fmt::format("{} KM/H", TopSpeeds::Of(carId)));
    }
}

void TopSpeedXMenu::SetUpRow(SceneObject& row, const std::string& id)
{
    MyCarPrefab& car = *row.Get<MyCarPrefab>();
    car.carIdString = id.substr(0, id.find('_'));
    car.menu = this;
}
