// Makes a piece of furniture a picture of itself that follows the player's gaze: green where it may stay, red
// where it can't. Floors carry furniture, walls carry posters.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

namespace Hearthforge {

class ObjectPlacing final : public Component {
    MEMBERS_BY_NAME

public:
    bool CanLocate = false; // never while it is hidden

    void HoldAt(const Vec3& point, const Vec3& surface, bool staysThere);
    void Turn(float degrees); // on the floor, or in the plane of the wall

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnTriggerEntered(Collider& visitor) override;
    void OnTriggerStayed(Collider& visitor) override;
    void OnTriggerLeft(Collider& visitor) override;
    void OnDisabled() override;

private:
    void Show(const Color& color);

    bool isPoster = false;
    bool isTriggeringCorrect = true; // it touches something that can carry it
    bool isSurfaceRight = false;
    float turned = 0; // degrees
    double LastTime = 0;
};

}
