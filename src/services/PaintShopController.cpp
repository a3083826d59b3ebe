#include "services/PaintShopController.h"

#include "engine/core/Members.h"

KIND(Hearthforge::PaintShopController, Hearthforge::ServiceWorker)
{
    FIELD(initialPos);
    FIELD(repairTarget);
    FIELD(repairSeconds);
    FIELD(QuestionMark);
}
