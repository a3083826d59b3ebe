#include "meta/DealershipNameV2.h"

#include "base/Unicode.h"
#include "engine/core/SceneObject.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextField.h"
#include "hud/GameCanvas.h"
#include "startup/Analytics/Telemetry.h"
#include "state/Progress.h"
#include "ui/panels/PopupQueue.h"
#include "world/DealershipDoor.h"

using Hearthforge::GameCanvas;

static bool isRenaming = false;

std::string DealershipNameV2::DefaultName()
{
    return Texts::Get("V2_DefaultDealership", "DEALERSHIP");
}

// The signs have shown what he was typing.
static void Close()
{
    isRenaming = false;
    if (DealershipDoor::Instance)
        DealershipDoor::Instance->ApplyDealershipName();
    if (GameCanvas::Instance)
        GameCanvas::Instance->ChooseNamePopup.SetActive(false);
}

void DealershipNameV2::OpenRename()
{
    SceneObject* popup = GameCanvas::Instance ? GameCanvas::Instance->ChooseNamePopup.Load() : nullptr;
    if (!popup)
        return;
    isRenaming = true;
    popup->FindBelow("Text_Title")->Get<Label>()->SetText(Texts::Get("V2_RenameTitle", "DEALERSHIP NAME"));
    popup->GetBelow<TextField>(true)->SetText(Progress::DealershipName.Get());
    SceneObject& close = *popup->FindBelow("Close");
    close.SetActive(true);
    Event<>& click = close.Get<Button>()->onClick;
    click.Clear();
    click.Add(Close);
    PopupQueue::ShowNow(popup);
    Telemetry::EconV2Action("rename_opened");
}

bool DealershipNameV2::Renaming()
{
    return isRenaming && GameCanvas::Instance->ChooseNamePopup.activeSelf();
}

void DealershipNameV2::Save(const std::string& typed)
{
    const std::string_view name = Trim(typed);
    if (!name.empty() && name != Progress::DealershipName.Get()) {
        Progress::DealershipName.Set(name);
        Prefs::Save();
        Telemetry::EconV2Action("dealership_renamed", {.n = int32_t(ToUtf16(name).size())});
    }
    Close();
}
