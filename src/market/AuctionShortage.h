// On the question what becomes of a car that he has won but couldn't take: what he lacks for it, and a button
// that helps.
#pragma once

#include "engine/core/Component.h"

class Label;

class AuctionShortage final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Label> text;
    Ref<SceneObject> button; // not there when nothing helps

protected:
    void OnEnabled() override { Show(); }
    void OnFrame() override { Show(); }

private:
    void Show() const;
};
