// The murmur and the flags of a market, while it is open. It stands below the group of its sellers.
#pragma once

#include "engine/core/Component.h"

#include <vector>

class AudioSource;
class TriggerCarSpawn;

class MarketSound final : public Component {
    MEMBERS_BY_NAME

public:
    std::vector<Ref<AudioSource>> loops;
    float volume = 1;

protected:
    void OnStarted() override;
    void OnFrame() override;

private:
    Ref<TriggerCarSpawn> sellers;
};
