#include "player/items/NoteScript.h"

#include "engine/core/Members.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/text/Texts.h"
#include "hud/GameCanvas.h"
#include "player/items/ItemScript.h"
#include "player/items/ItemUse.h"
#include "player/items/TakenThing.h"
#include "state/AdvancedGameManager.h"

KIND(Hearthforge::NoteScript, Component)
{
    FIELD(noteText);
    FIELD(meshRenderer);
    OPERATION(Unread);
}

namespace Hearthforge {

static const ItemUse notes(ItemType::Note, [](ItemScript& item) {
    NoteScript& note = *item.Get<NoteScript>();
    if (note.isReading)
        return;
    TakenThing::Show(item.Object());
    note.Read();
    item.eventToInvokeWhenInteract.Raise();
});

void NoteScript::Read()
{
    if (isReading)
        return;
    AdvancedGameManager::Instance->CurrentMode = AdvancedGameManager::Mode::ReadingNote;
    isReading = true;
    if (meshRenderer)
        meshRenderer->SetEnabled(false);
    Get<Collider>()->SetEnabled(false);
    GameCanvas& hud = *GameCanvas::Instance;
    hud.Show_Note(Texts::GetOrTerm(noteText));
    hud.CurrentNote = &Object();
    hud.LastClickedArea = {};
}

void NoteScript::Unread()
{
    Object().Destroy();
}

}
