// Holds one number of all materials below it, such as how worn they look.
#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

class Drawable;

class MaterialChanger final : public Component {
    MEMBERS_BY_NAME

public:
    float _value = 1;
    std::string _changeMaterialSetting = "_Worn_Level";

    void SetNewValueForAllMaterial(float value);
    void FindAllMaterialInChild(); // after something was added

protected:
    void OnEnabled() override { FindAllMaterialInChild(); }
    void OnFrame() override { SetNewValueForAllMaterial(_value); }

private:
    std::vector<Ref<Drawable>> _renderers;
};
