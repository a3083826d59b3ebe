// The one thing that the tutorial is about now, with a green line round it.
#pragma once

#include "engine/core/Component.h"

class TutorialMarkV2 final : public Component {
    MEMBERS_BY_NAME

public:
    static SceneObject* Current(); // none: nothing is marked
    static void Mark(SceneObject* target);
    static void Clear() { Mark(nullptr); }

    void SetAimed(bool value);

protected:
    void OnFrame() override;
    void OnDestroyed() override;

private:
    static Ref<TutorialMarkV2> current;

    bool aimed = false;
};
