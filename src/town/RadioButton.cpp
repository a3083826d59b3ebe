#include "town/RadioButton.h"

#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "hud/GameCanvas.h"
#include "state/AudioManager.h"
#include "town/FmRadioUnlockPopup.h"

KIND(RadioButton, Component)
{
    FIELD(radio);
    OPERATION(Press);
}

void RadioButton::Press() const
{
    Hearthforge::AudioManager::Click();
    if (FmRadioUnlockPopup::IsUnlocked())
        radio->SetActive(!radio->IsActiveItself());
    else
        Hearthforge::GameCanvas::Instance->FmRadioUnlockPopup.SetActive(true);
}
