// A model of the car bonus list: who has ever had such a car gets its gems, once.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <vector>

class Button;
class Graphic;
class Label;
class Picture;

class CarBonusPrefab final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t carNbr = -1; // the model
    int32_t rewardValue = 0;

    Ref<Button> BtnGetGem;
    Ref<SceneObject> TextClaimed, edge;
    Ref<Label> CarNameText, CarYearText, GemText;
    Ref<Picture> CarIcon, ClaimButtonBg;
    std::vector<Ref<Graphic>> ClaimButtonContent;
    Color ClaimColor, LockedColor, LockedContentColor;

    static bool IsClaimed(int32_t model);

    void Show(int32_t model);
    void UpdateCarBonus();
    void GetGem();

private:
    void SetClaimable(bool claimable) const;
};
