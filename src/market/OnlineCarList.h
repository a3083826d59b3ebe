// Ten cars that are offered online today, in the first economy. The save keeps them until the next day.
#pragma once

#include "engine/core/Component.h"

class OnlineCarList final : public Component {
    MEMBERS_BY_NAME

public:
    static constexpr int32_t ListSize = 10;
    static constexpr int32_t FirstListCarId = 0; // offered to whoever can't afford any car

    Ref<SceneObject> OnlineListElement; // the row's template
    Ref<SceneObject> CarListContent;

    void RefreshOnlineCarList(); // for an advert
    void MarkBought(int32_t slot);
    void ClearList();
    void CreateList();
    bool ShowSavedList(); // false: there is none, or it is damaged

protected:
    void OnEnabled() override;
};
