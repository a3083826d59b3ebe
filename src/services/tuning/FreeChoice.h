// Something that one sets as one likes, and pays once for the whole: a colour, the suspension.
//
// The car in the bay shows each change; its record learns of it from whoever sells it.
#pragma once

#include "engine/core/Component.h"

#include <functional>

class OwnedCar;

namespace Hearthforge {

class FreeChoice : public Component {
    MEMBERS_BY_NAME

public:
    virtual bool IsNew() const = 0; // since it was last shown or saved
    virtual bool TryOn() const = 0; // false: the car has nothing that it could change
    virtual void ShowSaved() = 0;   // what the car's record says
    using Save = std::function<void(OwnedCar& record, bool viaAd)>;
    virtual Save WhatIsChosen() const = 0; // to be kept, perhaps only when an advert has ended

protected:
    FreeChoice() = default;
};

}
