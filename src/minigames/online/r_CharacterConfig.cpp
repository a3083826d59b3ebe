#include "minigames/online/r_CharacterConfig.h"

#include "engine/core/Members.h"
#include "minigames/online/NameBoard.h"
#include "packages/rooms/RoomClient.h"

KIND(r_CharacterConfig, Component)
{
    FIELD(m_LocalScripts);
    FIELD(m_LocalObjects);
    FIELD(m_RemoteObjects);
    FIELD(nameBoard);
}

void r_CharacterConfig::TakeControl()
{
    for (const Ref<Component>& script : m_LocalScripts)
        script->SetEnabled(true);
    for (const Ref<SceneObject>& each : m_LocalObjects)
        each->SetActive(true);
    for (const Ref<SceneObject>& each : m_RemoteObjects)
        each->SetActive(false);
}

void r_CharacterConfig::SetupLocalPlayer(uint32_t object)
{
    TakeControl();
    RoomClient::Instance().Call(object, RoomWire::Procedure::SetupPlayerName,
                                RoomClient::Instance().Me().name);
}

// It is shown, never made the object's name: others look objects up by theirs.
void r_CharacterConfig::SetupPlayerName(const std::string& name)
{
    nameBoard->Write(name);
}
