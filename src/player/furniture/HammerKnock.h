// A board that two blows of the hammer knock off.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Routine.h"

namespace Hearthforge {
class ItemScript;
}

class HammerKnock final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> visual;                           // the board
    float firstHitTime = 0.57f, secondHitTime = 1.13f; // seconds after the hammer is raised
    float audioFirstKnock = 0.05f;                     // earlier begins the sound
    float boardLifetime = 3;                           // seconds on the ground

    void Knock(); // once, however long the key is held
    void DropBoard();

protected:
    void OnCreated() override;
    void OnDisabled() override;

private:
    Routine KnockNow();
    void ShakeBoard(const Vec3& restPlace, float sinceBlow);

    void RemoveFallenBoard();

    Ref<Hearthforge::ItemScript> item;
    Ref<SceneObject> fallenBoard;
    RoutineHandle knocking;
};
