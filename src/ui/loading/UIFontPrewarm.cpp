#include "ui/loading/UIFontPrewarm.h"

#include "engine/core/Members.h"
#include "engine/core/Scene.h"
#include "engine/ui/Label.h"
#include "engine/ui/Rectangle.h"
#include "ui/loading/DPLoadScreen.h"

KIND(UIFontPrewarm, Component) {}

TextLayout UIFontPrewarm::generator;

void UIFontPrewarm::OnStarted()
{
    StartRoutine(WarmScene());
}

Routine UIFontPrewarm::WarmScene()
{
    DPLoadScreen::BeginHold("UIFontPrewarm");
    co_await Wait::Frame();
    std::vector<Ref<Label>> labels;
    for (const SceneObject* root : Object().GetScene()->Roots())
        for (const Label* label : root->GetAllBelow<Label>(true))
            labels.push_back(label);
    int warmed = 0;
    for (const Ref<Label>& label : labels) {
        if (!label)
            continue;
        Warm(*label);
        if (++warmed % TextsPerFrame == 0)
            co_await Wait::Frame();
    }
    DPLoadScreen::EndHold("UIFontPrewarm");
}

void UIFontPrewarm::Warm(const Label& label)
{
    const Vec2 size = label.Area().Size();
    const auto draw = [&](std::string_view text, bool hasTags) {
        generator.Arrange(text, hasTags, label.Style(), size.x > 0 && size.y > 0 ? size : Vec2(1000));
        for (const PlacedGlyph& placed : generator.glyphs)
            if (!placed.sprite)
                placed.font->GlyphAt(placed.glyph);
    };
    draw(label.Text(), label.hasTags);
    if (label.smallestSize > 0) // most of these show numbers that change
        draw(ExtraCharacters, false);
}
