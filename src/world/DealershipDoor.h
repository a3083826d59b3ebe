// The building of the dealership: its doors, its name, and who is inside when it closes.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Routine.h"

#include <string>
#include <vector>

class BoxCollider;
class ClipPlayer;
class Collider;
class DealershipOpenSign;
class Label;

class DealershipDoor final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<DealershipDoor> Instance; // the newest building; the one before it goes

    static void
    OpenForTheDay(std::string_view trigger); // whoever asks has seen that neither night nor bills forbid it
    static void OpenAgain();                 // the same day, as it was before he left the town
    static bool OpenToSell(); // so that buyers come; false: they do, and the player has been told

    std::vector<Ref<Label>> DealershipNames;  // the signs
    Ref<SceneObject> HudElementDealership;    // shows drivers where it is
    Ref<SceneObject> DoorMesh;                // the main door, which is outlined
    std::vector<Ref<ClipPlayer>> LinkedDoors; // they open with it
    std::vector<Ref<SceneObject>> LinkedDoorMeshes;
    std::vector<Ref<Collider>> LinkedDoorBlockers; // solid while it is closed
    Ref<BoxCollider> InteriorArea;
    std::vector<Ref<SceneObject>> NightExitPoints; // where the player is put at night
    std::vector<Ref<DealershipOpenSign>> OpenSigns;
    bool replacesOpenOne = false; // buyers came to the building before

    const SceneObject& Doorway() const; // looks out of the building

    void ApplyDealershipName();
    void ApplyTextRealtime(const std::string& newName);

    // Only what one sees; whether buyers come is the showroom's.
    void OpenDoors();
    void CloseDoors();
    void SetDoorsOutline(bool enabled);

    static bool IsPlayerInsideBuilding();
    bool TryMovePlayerOut(const std::string& trigger, bool announce);
    void MovePlayerOutWhenFree(const std::string& trigger); // as soon as he is on foot and can walk

protected:
    void OnStarted() override;

private:
    void MoveDoors(bool open);
    void ShowSigns(bool open);
    Routine RemindToOpen();
    Routine MoveOut(std::string trigger);

    RoutineHandle nightMoveOut;
};
