// Somebody at his place of work who turns to whoever talks to him, and says something.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"

#include <string>
#include <vector>

namespace Hearthforge {

class TalkingCharacter : public Component {
    MEMBERS_BY_NAME

public:
    std::string Name;

    void Leave();                        // closes the seller's shop
    void TurnBack();                     // to how he stands at his work
    void TurnTowards(const Vec3& point); // within a second

protected:
    void OnCreated() override;
    void OnFrame() override;

    void StartRotation(); // to the player
    void Speak();         // with voice and hands

    static void Refuse(const std::string& text);     // says why nothing comes of the talk
    void Say(const std::vector<std::string>& lines); // one of them
    static const std::string& OneOf(const std::vector<std::string>& lines);

private:
    void TurnTo(const Quat& rotation);

    Quat initialRot{1, 0, 0, 0};
    bool isRotating = false;
    float rotationTime = 0;
    Quat startRotation{1, 0, 0, 0}, targetRotation{1, 0, 0, 0};
};

}
