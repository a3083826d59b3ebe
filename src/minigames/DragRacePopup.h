// Where the player chooses a car for the drag race, and stakes coins on it against somebody of its class.
#pragma once

#include "minigames/CarChoice.h"

class Label;
class Picture;

class DragRacePopup final : public CarChoice {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> VersusPopup;
    Ref<Picture> VersusMyCarIco, VersusCarIco;
    Ref<Label> betPriceTxt, winPriceTxt;
    Ref<SceneObject> quickRival; // says that this one is
    int32_t betPrice = 0;        // coins
    std::string MyCarFullIdString;
    std::string OpponentCarIdString;
    const char* telemetryEntry = "free";

    void OpenVsPopup(const std::string& id);
    void BuyBet();
    void UnlockDragRaceRewarded();

    static int32_t TelemetryCarId(std::string_view carString); // of "car12" and of "car12_7"; -1: it has none

protected:
    void OnEnabled() override;
    bool TakesPart(int32_t carId) const override;
    void SetUpRow(SceneObject& row, const std::string& id) override;

private:
    void GetMatchingOpponent(int32_t carId);
    void GoToDragRace();
};
