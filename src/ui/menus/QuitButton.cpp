#include "ui/menus/QuitButton.h"

#include "engine/core/Loop.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "minigames/MiniGameKeys.h"
#include "minigames/drag/Kelt_GameplayManager.h"
#include "state/AdvancedGameManager.h"
#include "ui/Utils.h"

#include <utility>

KIND(QuitButton, Component)
{
    FIELD(question);
    FIELD(loss);
    FIELD(answer);
    OPERATION(Press);
    OPERATION(Quit);
}

void QuitButton::OnEnabled()
{
    if (Hearthforge::AdvancedGameManager::IsTouchPlay())
        Object().SetActive(false);
}

// Whoever has watched an advert to get in loses nothing.
static int32_t StakeAtRisk()
{
    const Kelt_GameplayManager* race = Kelt_GameplayManager::Instance();
    const bool isRacing = race && race->raceStarted && !race->winnerVehicle;
    return isRacing && MiniGameKeys::IsDragStakePaid.Get() == 1 ? MiniGameKeys::DragStake.Get() : 0;
}

void QuitButton::Press()
{
    AskBefore(&Loop::Quit);
}

void QuitButton::Quit()
{
    if (question)
        question->SetActive(false);
    way();
}

void QuitButton::AskBefore(std::function<void()> itsWay, const std::string& itsName)
{
    way = std::move(itsWay);
    const int32_t stake = StakeAtRisk();
    if (stake == 0 || !question)
        return Quit();
    loss->SetText(Texts::Fill(Texts::GetOrTerm("The race has begun: your stake of {0} coins would be lost."),
                              Utils::FormatPrice(stake, false)));
    answer->SetTerm(itsName);
    question->SetActive(true);
}
