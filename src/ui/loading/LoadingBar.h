// The bar of the loading screen. It follows the load smoothly, creeps on by itself where the load stands
// still, and never moves back.
#pragma once

#include "engine/core/Component.h"

class CanvasGroup;
class Label;
class Picture;
class Rectangle;
class Slider;

class LoadingBar final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> percent;
    Ref<Rectangle> fillArea;
    Ref<Rectangle> tip;     // a glow at the fill's end
    Ref<Rectangle> shimmer; // a band that runs over the fill
    float creepTo = 92;
    float creepSeconds = 2.5f;
    float shimmerSeconds = 1.6f;
    float fadeInSeconds = 0.4f;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    void Apply();
    void ShowTip(float part, float time) const;
    void ShowShimmer(float time) const;

    Ref<Slider> slider;
    Ref<Picture> frame, fill;
    Ref<CanvasGroup> group;
    float shown = 0;   // percent
    float elapsed = 0; // seconds
    double start = 0;
};
