// The card of a job under way: whose car it is, how far the work is, and what it costs to end it now.
//
// It takes the place of the bar that all jobs share, as long as that one is about its own kind of job.
#pragma once

#include "engine/core/Component.h"

#include <string>

class CanvasGroup;
class Label;
class Picture;

namespace Hearthforge {
class GameCanvas;
}

class QorProgressHudView final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> title, remainingTime, percentage;
    Ref<Picture> progressFill, carIcon;
    std::string progressTextPrefix = "Car Repair"; // of the bar's title, in English
    std::string activeTitle = "REPAIR IN PROGRESS";
    std::string idleTitle = "PREPARING REPAIR";

    void ShowCar(const SceneObject* car);

protected:
    void OnEnabled() override;
    void OnLateFrame() override { Refresh(); }
    void OnDisabled() override { RestoreVisibility(); }

private:
    void Refresh();
    void Show(const std::string& itsTitle, const std::string& time, float part);
    void RestoreVisibility();
    void FitParent();

    Ref<Hearthforge::GameCanvas> source;
    Ref<CanvasGroup> sharedGroup; // of the bar
    float originalAlpha = 1;
    bool ownsVisibility = false;
    Ref<const SceneObject> shownCar;
};
