// What the second economy's card of a destination tells besides: whether it is open to the player, and when.
#pragma once

#include "engine/core/Component.h"

class Label;
class MinimapOptions;
class Rectangle;
class TaxiCardV2;

class BusCardV2 final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Rectangle> box;
    Ref<SceneObject> lockRow;
    Ref<Label> lockValue, dayValue, openValue, timeValue;
    Ref<SceneObject> shut;              // over the picture: the hours' colour alone doesn't tell everybody
    Ref<SceneObject> route, driveLabel; // for whoever isn't at a bus stop
    Ref<TaxiCardV2> taxi;

    static void Apply(MinimapOptions& options); // nothing in the first economy

protected:
    void OnFrame() override;

private:
    void Refresh();
    void ShowLock() const;
    void ShowHours() const;

    Ref<MinimapOptions> card;
    double nextRefresh = 0;
};
