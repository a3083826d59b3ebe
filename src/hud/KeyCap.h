// The cap of a key beside what that key does. Who plays by touch has no keys and sees none.
#pragma once

#include "engine/core/Component.h"

class Rectangle;

class KeyCap final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<Rectangle> name; // beside it, which then has its place

protected:
    void OnEnabled() override;
    void OnFrame() override; // a player may change his keyboard at any time

private:
    std::string usualLetter; // of one by which one steers, on most keyboards
};
