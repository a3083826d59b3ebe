// The way out of the game; on a phone the system does that, and there is no button. It doesn't ask, since
// nothing is lost, but in a race for a stake: there other ways out ask by it, too.
#pragma once

#include "engine/core/Component.h"

#include <functional>
#include <string>

class Label;

class QuitButton final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<SceneObject> question;
    Ref<Label> loss;
    Ref<Label> answer; // names the way that he would take

    void Press();
    void AskBefore(std::function<void()> itsWay, const std::string& itsName = "Leave");
    void Quit(); // that way

protected:
    void OnEnabled() override;

private:
    std::function<void()> way;
};
