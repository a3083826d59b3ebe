#include "startup/Ads/QorAdBoard.h"

#include "engine/core/Members.h"
#include "startup/Ads/QorSegmentation.h"

KIND(QorAdBoard, Component) {}

void QorAdBoard::OnStarted()
{
    QorSegmentation::ApplyIfNeeded(QorSegmentation::SgmAction::NativeAd, {}, [this](bool isWanted) {
        if (!isWanted)
            Object().SetActive(false);
    });
}
