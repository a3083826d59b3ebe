#include "engine/render/Drawable.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"

KIND(Drawable, Component)
{
    FIELD(materials);
    FIELD(shadowMode);
    FIELD(receivesShadows);
    FIELD(isBackdrop);
}

static std::vector<Drawable*> drawables;

const std::vector<Drawable*>& Drawable::All()
{
    return drawables;
}

void Drawable::OnEnabled()
{
    place = drawables.size();
    drawables.push_back(this);
}

void Drawable::OnDisabled()
{
    drawables[place] = drawables.back();
    drawables[place]->place = place;
    drawables.pop_back();
}

void Drawable::MarkVisible()
{
    seenInFrame = Clock::FrameCount();
}

bool Drawable::IsVisible() const
{
    return seenInFrame >= Clock::FrameCount() - 1;
}
