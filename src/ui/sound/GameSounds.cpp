/*
 * Ties the named slots to the fields of the record file and lists those that are filled. All goes
 * through the same field table that the record is read by, so a new slot has to be entered there
 * to be found.
 */
#include "ui/sound/GameSounds.h"

#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"
#include "ui/sound/GameSound.h"

RECORD(GameSounds)
{
    FIELD(buttonClick);
    FIELD(coin);
    FIELD(moneyEarned);
    FIELD(moneySpent);
    FIELD(saleSuccess);
    FIELD(experience);
    FIELD(objectiveCompleted);
    FIELD(objectiveAssigned);
    FIELD(pressAndHoldDone);
    FIELD(buyerCheer);
    FIELD(buyerRefuse);
    FIELD(buyerAccept);
    FIELD(playerForgotDealership);
    FIELD(sellerKeys);
    FIELD(doorOpen);
    FIELD(doorClose);
    FIELD(doorTryOpen);
    FIELD(doorUnlock);
    FIELD(itemGrab);
    FIELD(itemClose);
    FIELD(noteReading);
    FIELD(paperCrease);
    FIELD(jump);
    FIELD(cabinetOpen);
    FIELD(drawerOpen);
    FIELD(eat);
    FIELD(drink);
    FIELD(mana);
    FIELD(hammerKnock);
    FIELD(posTap);
    FIELD(posApproved);
    FIELD(keyJingle);
    FIELD(trashBinOpen);
    FIELD(trashBinClose);
    FIELD(trashBinDrop);
    FIELD(cleaning);
    FIELD(repairing);
    FIELD(building);
}

static const RecordAsset<GameSounds> asset("GameSounds");

std::vector<GameSounds::Slot> GameSounds::All() const
{
    std::vector<Slot> filled;
    // The cast to Slot is unchecked: a field of another type in this record would be read as a
    // shared pointer, which is undefined behaviour.
    for (const Field& field : recordFieldsOf<GameSounds>) // all fields are slots
        if (const Slot& slot = *static_cast<const Slot*>(field.In(this)))
            filled.push_back(slot);
    return filled;
}
