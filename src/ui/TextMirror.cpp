#include "ui/TextMirror.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"

KIND(TextMirror, Component)
{
    FIELD(source);
    FIELD(target);
}

void TextMirror::OnLateFrame()
{
    if (source && target)
        target->SetText(source->Text());
}
