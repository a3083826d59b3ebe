// The pin of a place: on the large map it stands out from there with its name and can be pressed, on the
// small one its picture lies on the place.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

class Button;
class Label;
class Picture;
class Rectangle;
class TownMap;
class WorldMapIcon;

class WorldMapIconView final : public Component {
    MEMBERS_BY_NAME

public:
    enum class Focus : int32_t { None, On, Off };

    Ref<Rectangle> head; // the picture on its plate
    Ref<Picture> image, plate, tail, dot;
    Ref<Label> label;
    Ref<SceneObject> labelRoot;
    Ref<Picture> ring, tag; // while one should go there
    Color tailColor{1, 1, 1, 0.9f};
    float labelGap = 2;
    float pinExtraLength = 10;
    Color focusColor{1, 0.76f, 0.23f, 1}, focusLabelColor{0.11f, 0.07f, 0, 1};
    Color fadedTint{0.55f, 0.55f, 0.55f, 0.42f};
    float pulseSeconds = 1.6f;

    void SetUp(WorldMapIcon& icon, const TownMap& map);
    void Tap();

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnLateFrame() override;

private:
    void ShowSize();
    void ShowFocus();
    void ShowTag() const;
    void Pulse() const;

    Ref<WorldMapIcon> owner;
    Ref<const TownMap> map;
    double spawnTime = 0;
    Focus focus = Focus::None;
    Color labelColor{1, 1, 1, 1}, inkColor{0, 0, 0, 1};
    float labelOutline = 0;
};
