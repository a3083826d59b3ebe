// Measures the player's car as it goes past, and keeps the model's best speed.
#pragma once

#include "engine/core/Component.h"

class AudioSource;
class Camera;
class Label;
class Picture;

class SpeedCamera final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> SpeedCameraUi; // the photo
    Ref<Label> SpeedTxt;
    Ref<Label> gate; // over the road
    Ref<Camera> lens;
    Ref<Picture> photo;
    Ref<AudioSource> cheers; // for a new best speed
    int32_t CurrentCarId = 0;

    void HideThisPopup();

protected:
    void OnCreated() override;
    void OnDestroyed() override;
    void OnTriggerEntered(Collider& visitor) override;

private:
    void TakePhoto();
};
