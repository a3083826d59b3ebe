/*
 * Shows one of two rows, an offer to give or hire or a report on the hired man, and turns button
 * presses into changes of his job. HomelessJob holds the state; the panel only copies it into its
 * labels when Refresh runs. Give, Hire and Fire therefore check the job again, close the panel and
 * then tell the man himself, if there is one in the scene.
 */
#include "player/homeless/HomelessPopup.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "player/homeless/HomelessJob.h"
#include "player/homeless/HomelessNpc.h"
#include "state/AdvancedGameManager.h"
#include "state/AudioManager.h"
#include "ui/Utils.h"
#include "ui/panels/PanelHandle.h"

#include <fmt/format.h>

KIND(HomelessPopup, Component)
{
    FIELD(bodyTxt);
    FIELD(offerRow);
    FIELD(giveBtn);
    FIELD(giveLabelTxt);
    FIELD(giveAmountTxt);
    FIELD(hireNoteTxt);
    FIELD(hiredRow);
    OPERATION(Give);
    OPERATION(Hire);
    OPERATION(Fire);
    OPERATION(Close);
}

using namespace Hearthforge;

static constexpr PanelId Panel = PanelId::HomelessPopup;

template <class... Values>
static std::string Text(std::string_view term, const Values&... values)
{
    // The pattern is looked up at run time, so the compiler can't check it: a text that asks for
    // more values than are passed makes fmt throw.
    return fmt::format(fmt::runtime(Texts::Get(term)), values...);
}

void HomelessPopup::Open()
{
    HomelessPopup* popup = PanelHandle(Panel).GetComponent<HomelessPopup>();
    if (!popup)
        return;
    // Filled before it is shown, so that the last visit's row and prices don't appear.
    popup->Refresh();
    PanelHandle(Panel).SetActive(true);
    AudioManager::Click();
}

void HomelessPopup::Refresh()
{
    const bool isHired = HomelessJob::Hired();
    hiredRow->SetActive(isHired);
    offerRow->SetActive(!isHired);
    if (isHired) {
        bodyTxt->SetText(Text("Homeless_HiredBody", HomelessJob::PiecesSinceReport(),
                              Utils::FormatPrice(HomelessJob::SalaryOwed(), false)));
        return;
    }
    const int32_t percent = HomelessJob::SalaryPercent();
    const bool gaveToday = HomelessJob::GaveToday();
    bodyTxt->SetText(Text("Homeless_Body", percent));
    giveBtn->SetInteractable(!gaveToday);
    giveLabelTxt->SetText(Text(gaveToday ? "Homeless_HelpedToday" : "Homeless_Give"));
    giveAmountTxt->SetText(Utils::FormatPrice(HomelessJob::GiftAmount(), false));
    hireNoteTxt->SetText(Text("Homeless_HireNote", percent));
}

void HomelessPopup::Give()
{
    if (HomelessJob::GaveToday())
        return;
    Close();
    // The gift is made even with nobody in the scene; he thanks only for one that went through.
    if (HomelessJob::Give(HomelessJob::GiftAmount()) && HomelessNpc::Instance)
        HomelessNpc::Instance->OnGiven();
}

void HomelessPopup::Hire()
{
    if (HomelessJob::Hired())
        return;
    // The job changes first, because OnDuty reads Hired() and must already see the new answer when
    // he is told.
    HomelessJob::Hire();
    Close();
    if (HomelessNpc::Instance)
        HomelessNpc::Instance->OnHired();
}

void HomelessPopup::Fire()
{
    if (!HomelessJob::Hired())
        return;
    HomelessJob::Fire();
    Close();
    if (HomelessNpc::Instance)
        HomelessNpc::Instance->OnFired();
}

void HomelessPopup::Close()
{
    PanelHandle(Panel).SetActive(false);
    GameCanvas::Instance->ResetPlayerTouch();
    AudioManager::Click();
}
