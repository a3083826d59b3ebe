#include "ui/ProgressBar.h"

#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/loading/DPLoadScreen.h"

#include <fmt/core.h>

KIND(ProgressBar, Component)
{
    FIELD(ProgressTxt);
    FIELD(slider);
}

void ProgressBar::OnFrame()
{
    const int32_t progress = DPLoadScreen::Instance().Progress();
    slider->SetValue(float(progress));
    ProgressTxt->SetText(fmt::format("{}%", progress));
}
