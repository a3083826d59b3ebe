// What a player can do on the shared map: walk about, drive, leave, and, if the room is his, end the ride for
// all.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class Button;

class r_InGameController final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<r_InGameController> instance;

    std::vector<Ref<SceneObject>> m_SpawnPoints;
    Ref<Button> m_SpawnButton, m_DriveButton, m_LeaveButton, m_EndGameButton;
    Ref<SceneObject> pause;
    Ref<SceneObject> view; // shown until he is there
    bool m_Spawned = false;

protected:
    void OnCreated() override;
    void OnStarted() override;

private:
    void SpawnPlayer();
    void Drive();
    void ShowMaster() const;
    Routine EndGame();
};
