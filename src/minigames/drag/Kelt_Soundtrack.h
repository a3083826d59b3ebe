// The music of the drag race's scenes, as loud as its options say. There is one at a time.
#pragma once

#include "engine/core/Component.h"

class Kelt_Soundtrack final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<Kelt_Soundtrack> Instance;

    void SetVolume(float volume) const;

protected:
    void OnCreated() override;
    void OnEnabled() override;
};
