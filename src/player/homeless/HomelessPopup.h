// The talk with the homeless man: a gift once a day, and his job.
#pragma once

#include "engine/core/Component.h"

class Button;
class Label;

class HomelessPopup final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> bodyTxt;
    Ref<SceneObject> offerRow; // while he isn't hired
    Ref<Button> giveBtn;
    Ref<Label> giveLabelTxt, giveAmountTxt, hireNoteTxt;
    Ref<SceneObject> hiredRow;

    static void Open();
    void Refresh();

    void Give();
    void Hire();
    void Fire();
    void Close();
};
