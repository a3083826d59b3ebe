#include "services/MechanicsTools.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "ui/sound/GameAudio.h"

KIND(MechanicsTools, Component)
{
    FIELD(spanner);
    FIELD(grinder);
    FIELD(sparks);
    FIELD(pull);
    FIELD(tighten);
    FIELD(strike);
    FIELD(change);
}

static constexpr float Pull = 1.2f; // seconds, as his arm moves
static constexpr int Pulls = 6;
static constexpr float WithSpanner = Pulls * Pull, WithGrinder = 2.4f;
static constexpr float Reach = 0.45f; // until the disc touches the sheet, and from when it leaves it again

void MechanicsTools::OnEnabled()
{
    Take(false);
}

void MechanicsTools::Take(bool newTool)
{
    isGrinding = newTool;
    worked = 0;
    pulls = 0;
    spanner->SetActive(!isGrinding);
    grinder->SetActive(isGrinding);
    sparks->SetActive(false);
}

void MechanicsTools::OnFrame()
{
    worked += Clock::GameFrame();
    if (worked > (isGrinding ? WithGrinder : WithSpanner)) {
        GameAudio::PlayAt(change, Object().Position());
        return Take(!isGrinding);
    }
    if (isGrinding) {
        const bool isTouching = worked > Reach && worked < WithGrinder - Reach / 2;
        if (isTouching && !sparks->IsActiveItself())
            GameAudio::PlayAt(strike, Object().Position());
        sparks->SetActive(isTouching);
    } else if (worked > float(pulls) * Pull) {
        const bool isLast = pulls == Pulls - 2;
        if (pulls++ % 2 == 0)
            GameAudio::PlayAt(isLast ? tighten : pull, Object().Position());
    }
}
