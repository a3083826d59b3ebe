#include "minigames/drag/Kelt_UI_ShakeTextOnChange.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"

#include <algorithm>

KIND(Kelt_UI_ShakeTextOnChange, Component)
{
    FIELD(shakeDuration);
    FIELD(shakeMagnitude);
    FIELD(colorVariation);
}

void Kelt_UI_ShakeTextOnChange::OnCreated()
{
    textMesh = Get<Label>();
    oldText = textMesh->Text();
}

void Kelt_UI_ShakeTextOnChange::OnEnabled()
{
    Shake();
}

void Kelt_UI_ShakeTextOnChange::OnDisabled()
{
    if (inActionNow)
        Rest();
}

// What changes while it shakes already starts no second time.
void Kelt_UI_ShakeTextOnChange::Shake()
{
    if (std::exchange(inActionNow, true))
        return;
    elapsed = 0;
    rest = Get<Rectangle>()->Position();
    originalColor = textMesh->GetColor();
}

void Kelt_UI_ShakeTextOnChange::Rest()
{
    inActionNow = false;
    Get<Rectangle>()->SetPosition(rest);
    textMesh->SetColor(originalColor);
}

void Kelt_UI_ShakeTextOnChange::OnFrame()
{
    if (textMesh->Text() != oldText) {
        oldText = textMesh->Text();
        if (!oldText.empty())
            Shake();
    }
    if (!inActionNow)
        return;
    if (elapsed >= shakeDuration)
        return Rest();
    elapsed += Clock::GameFrame();
    const auto within = [](float most) { return Random::Shared().Between(-most, most); };
    Get<Rectangle>()->SetPosition(rest + Vec2(within(shakeMagnitude), within(shakeMagnitude)));
    const auto vary = [&](float part) { return std::clamp(part + within(colorVariation), 0.0f, 1.0f); };
    textMesh->SetColor(
        {vary(originalColor.r), vary(originalColor.g), vary(originalColor.b), originalColor.a});
}
