// The game's sounds by name, from assets/records/GameSounds.xml. A slot may be empty: that sound is silent.
#pragma once

#include <memory>
#include <vector>

struct GameSound;

struct GameSounds {
    using Slot = std::shared_ptr<GameSound>;

    Slot buttonClick, coin, moneyEarned, moneySpent, saleSuccess, experience;
    Slot objectiveCompleted, objectiveAssigned, pressAndHoldDone;
    Slot buyerCheer, buyerRefuse, buyerAccept, playerForgotDealership, sellerKeys;
    Slot doorOpen, doorClose, doorTryOpen, doorUnlock;
    Slot itemGrab, itemClose, noteReading, paperCrease, jump, cabinetOpen, drawerOpen, eat, drink, mana;
    Slot hammerKnock, posTap, posApproved, keyJingle;
    Slot trashBinOpen, trashBinClose, trashBinDrop;
    Slot cleaning, repairing, building;

    std::vector<Slot> All() const; // without the empty ones
};
