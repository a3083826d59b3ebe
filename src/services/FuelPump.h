// The nozzle of the fuel pump: the player takes it from there and puts it into the filler of the car beside
// it.
#pragma once

#include "engine/core/Component.h"
#include "services/StationTool.h"

#include <memory>

class AudioSource;
struct GameSound;

namespace Hearthforge {

class PumpFigures;

class FuelPump final : public Component, public StationTool {
    MEMBERS_BY_NAME

public:
    bool isInserted = false; // in a car's filler
    Ref<PumpFigures> figures;
    Ref<AudioSource> flow;
    std::shared_ptr<GameSound> taken, inserted, full, hungUp;

    void Use();                           // as the player means it where he stands
    void Interact();                      // takes it or hangs it up
    bool TryInsertIntoCar(bool needLook); // false: he has to look at the car first, or there is none
    void ShowFlow(float part) const;      // from 0 to 1, when the tank is full
    void ResetToInitialPosition();

protected:
    void OnStarted() override { NotePlace(Object()); }
    void OnFrame() override;
    void OnDisabled() override;

private:
    void ShowGhost(bool isShown);
    void ShowPrompt(bool isShown);

    Ref<SceneObject> filler; // of the car for which it was taken
    bool isPrompted = false;
    float price = 0, litres = 0; // that are missing in its tank
};

}
