// What moves on the loading screen: its picture comes slowly nearer, banknotes fly by, glints flash.
//
// A loading screen that comes up again within the same load goes on where the last one was.
#pragma once

#include "engine/core/Component.h"
#include "engine/render/ShaderValues.h"
#include "engine/ui/Sprite.h"

#include <vector>

class CanvasGroup;
class Picture;
class Rectangle;

class LoadingScreenFX final : public Component {
    MEMBERS_BY_NAME

public:
    struct Bill {
        Ref<Rectangle> rect;
        Ref<Picture> image;
        SpritePtr front, back;
        float size = 0.06f;  // of the parent's width
        float lane = 0.5f;   // of the parent's height
        float speed = 0.05f; // crossings a second
        float offset = 0;    // of a crossing
        float tumble = 0.3f; // turns a second
        float angle = 0;     // degrees
    };

    Ref<Rectangle> picture;
    float zoomFrom = 1;
    float zoomTo = 1.04f;
    float zoomSeconds = 10;
    std::vector<Ref<Rectangle>> glints;
    float glintPeriod = 2.6f;
    std::vector<Bill> bills;
    float billAspect = 2.36f;

    static void ResetClock() { clockStart = -1; }

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void Zoom(float time);
    void Fly(const Bill& bill, float time) const;
    void Flash(size_t index, float time);

    static const PropertyId LoadingT;
    static double clockStart; // -1: unset

    double start = 0;
    std::vector<Ref<CanvasGroup>> glintGroups;
};
