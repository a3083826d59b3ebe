#include "minigames/drag/garage/Kelt_UI_Informer.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"

#include <algorithm>

KIND(Kelt_UI_Informer, Component)
{
    FIELD(content);
    FIELD(infoText);
}

Ref<Kelt_UI_Informer> Kelt_UI_Informer::instance;

void Kelt_UI_Informer::Info(std::string_view info)
{
    infoText->SetText(info);
    timer = 1.5f;
}

void Kelt_UI_Informer::Tell(std::string_view term)
{
    if (instance)
        instance->Info(Texts::GetOrTerm(term));
}

void Kelt_UI_Informer::OnFrame()
{
    content->SetActive(timer > 0);
    timer = std::max(timer - Clock::GameFrame(), 0.0f);
}
