#include "engine/ui/Label.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/LayoutPass.h"
#include "engine/ui/Rectangle.h"

#include <cfloat>

KIND(Label, Graphic)
{
    FIELD(text);
    FIELD(term);
    FIELD(isWritten); // a copy says the same
    FIELD(font);
    FIELD(fontSize);
    FIELD(smallestSize);
    FIELD(lineSpacing);
    FIELD(alignment);
    FIELD(wraps);
    FIELD(overflow);
    FIELD(hasTags);
}

namespace {

const ListenerId translate = Texts::LanguageChanged().Add([] {
    for (Label* label : Find::All<Label>())
        label->Translate();
});

}

Label::Label()
{
    takesTouches = false;
}

void Label::SetText(std::string_view newText)
{
    if (newText == text && isWritten)
        return;
    const bool isSeen = newText != Text();
    text = newText;
    translation.reset();
    isWritten = true;
    if (!isSeen)
        return;
    newAt = Clock::UnscaledTime();
    Mark();
    LayoutPass::Mark(Object());
}

void Label::SetTerm(std::string_view newTerm)
{
    if (!isWritten && newTerm == text)
        return;
    newAt = Clock::UnscaledTime();
    text = newTerm;
    term.clear();
    translation.reset();
    isWritten = false;
    Translate();
    Mark();
    LayoutPass::Mark(Object());
}

void Label::Translate()
{
    if (isWritten)
        return;
    const std::string* found = Texts::Find(term.empty() ? text : term);
    if (found ? translation == *found : !translation)
        return;
    translation = found ? std::optional(*found) : std::nullopt;
    newAt = Clock::UnscaledTime();
    Mark();
    LayoutPass::Mark(Object());
}

void Label::OnEnabled()
{
    newAt = Clock::UnscaledTime();
    Translate();
    Graphic::OnEnabled();
}

TextStyle Label::Style() const
{
    return {Font::Named(font), fontSize, smallestSize, lineSpacing, alignment, wraps, overflow};
}

Vec2 Label::PreferredSize(float width) const
{
    return Measure(Text(), width);
}

float Label::WidthOf(std::string_view line) const
{
    return Measure(line, 0).x;
}

void Label::ScrollTo(float units)
{
    if (scrolled == units)
        return;
    scrolled = units;
    Mark();
}

Vec2 Label::Measure(std::string_view measuredText, float width) const
{
    TextStyle style = Style();
    style.smallest = 0;
    style.overflow = TextOverflow::Free;
    TextLayout measured;
    measured.Arrange(measuredText, hasTags, style, {width, 0});
    return measured.extent;
}

WantedSize Label::Wanted(int axis) const
{
    if (axis == 0)
        return {0, PreferredSize().x, 0};
    return {0, PreferredSize(wraps ? Area().Size().x : 0).y, 0};
}

const TextLayout& Label::Layout()
{
    Mesh();
    return layout;
}

void Label::Arrange()
{
    layout.Arrange(Text(), hasTags, Style(), Area().Size());
}

void Label::Build(UiMesh& mesh)
{
    const ::Area area = Area().LocalArea();
    const Vec2 corner(area.min.x - Scrolled(), area.max.y);

    const auto addGlyphs = [&](const Vec2& offset, UiInk ink, const Color* oneColor, float width) {
        mesh.vertices.reserve(mesh.vertices.size() + layout.glyphs.size() * 4);
        for (const PlacedGlyph& placed : layout.glyphs) {
            if (placed.sprite)
                continue;
            const Glyph& glyph = placed.font->GlyphAt(placed.glyph);
            const Vec2 pen = corner + Vec2(placed.pen.x, -placed.pen.y) + offset;
            Color glyphColor = oneColor ? *oneColor : placed.color.value_or(color);
            glyphColor.a *= oneColor || placed.color ? color.a : 1;
            const size_t first = mesh.vertices.size();
            mesh.AddQuad(pen + glyph.min * placed.size, pen + glyph.max * placed.size, glyph.uvMin,
                         glyph.uvMax, glyphColor, ink);
            // Lengths of the distance field are parts of the font's size.
            const float reach = float(Font::Reach) / Font::PixelSize * placed.size;
            for (size_t i = first; i < mesh.vertices.size(); ++i)
                mesh.vertices[i].width = width / reach;
        }
    };
    if (shadowColor.a > 0)
        addGlyphs(shadowOffset, UiInk::Glyph, &shadowColor, outlineWidth);
    if (outlineColor.a > 0 && outlineWidth > 0)
        addGlyphs(Vec2(0), UiInk::Glyph, &outlineColor, outlineWidth);
    addGlyphs(Vec2(0), UiInk::Glyph, nullptr, 0);

    for (const PlacedGlyph& placed : layout.glyphs) {
        if (!placed.sprite)
            continue;
        const float height = placed.size * 1.1f;
        const float width = height * placed.sprite->size.x / std::max(placed.sprite->size.y, 1.0f);
        const Vec2 low = corner + Vec2(placed.pen.x, -placed.pen.y - placed.size * 0.22f);
        mesh.AddQuad(low, low + Vec2(width, height), placed.sprite->uvMin, placed.sprite->uvMax,
                     {1, 1, 1, color.a});
    }
    if (scrolled)
        mesh.Clip({area.min.x, -FLT_MAX}, {area.max.x, FLT_MAX});
}
