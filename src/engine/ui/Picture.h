// Shows a sprite: plain, cut in nine so that its frame keeps its width, or filled in part like a bar or dial.
#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Sprite.h"

enum class PictureType : uint8_t { Simple, Sliced, Filled };
ENUM_NAMES(PictureType, {"Simple", PictureType::Simple}, {"Sliced", PictureType::Sliced},
           {"Filled", PictureType::Filled});

enum class FillMethod : uint8_t { Horizontal, Vertical, Radial };
ENUM_NAMES(FillMethod, {"Horizontal", FillMethod::Horizontal}, {"Vertical", FillMethod::Vertical},
           {"Radial", FillMethod::Radial});

class Picture final : public Graphic {
    MEMBERS_BY_NAME

public:
    PictureType type = PictureType::Simple; // sliced only where the sprite has borders
    FillMethod fillMethod = FillMethod::Horizontal;
    float fillStart = 0;     // radial: degrees clockwise from the top
    float fillDegrees = 360; // radial: of the whole way round
    bool fillsClockwise = true;
    bool keepsAspect = false;
    float borderScale = 1; // of a sliced sprite's frame; a greater number makes it thinner

    const SpritePtr& GetSprite() const { return sprite; }
    void SetSprite(SpritePtr newSprite);
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float amount); // 0 to 1

protected:
    void Build(UiMesh& mesh) override;

private:
    void AddShape(UiMesh& mesh) const;

    SpritePtr sprite; // none: a plain area
    float fillAmount = 1;
};
