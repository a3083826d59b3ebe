// What the painter offers in the second economy: new paint for the whole car, or for its worn parts alone.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class Button;
class Label;
class Picture;

namespace Hearthforge {

class BodyPaintManager;
class CarInfoRandomizer;

class PaintTabsV2 final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<BodyPaintManager> mgr;
    std::vector<Ref<SceneObject>> firstEconomy; // what is there instead of the tabs
    Ref<SceneObject> tabs, paintMark, touchMark;
    std::vector<Ref<SceneObject>> wheel; // what chooses a colour

    Ref<SceneObject> paintBox; // about new paint
    Ref<Label> pbTitle, pbDesc, pbPrice, pbTime;
    Ref<SceneObject> pbNote;

    Ref<SceneObject> touchPanel, touchDetails; // about worn parts
    Ref<Label> tuNote, tuWear, tuParts, tuTime, tuVoucher, tuPrice;
    Ref<Picture> tuFill;
    Ref<SceneObject> touchBtn;
    Ref<Button> tuVoucherBtn;

    void Open();
    void Select(bool touch);
    bool TouchTab() const { return touchTab; }

private:
    void Refresh();
    void ShowRepaint(const CarInfoRandomizer& car);
    void ShowTouchUp(const CarInfoRandomizer& car);

    bool touchTab = false;
};

}
