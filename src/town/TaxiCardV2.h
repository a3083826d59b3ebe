// The one button of the second economy's trips: by bus where the player stands at a stop, else by taxi.
#pragma once

#include "engine/core/Component.h"

class Label;
class Picture;

class TaxiCardV2 final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> button, busButton;
    Ref<SceneObject> header;
    Ref<Label> headerText;
    Ref<Picture> headerIcon;
    Ref<SceneObject> leaveQuestion; // these trips leave a driven car where it stands

    void Show(bool taxi, bool hasRoute) const; // with the way there below it
    SceneObject* TripButton() const;           // none while the card is closed

protected:
    void OnDisabled() override;
    void OnFrame() override;
};
