// Counts the time that is played, and reports what went wrong: each exception once, and few of them.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Log.h"

#include <set>

class TelemetryHost final : public Component {
    MEMBERS_BY_NAME

public:
    static void Create(); // as soon as reports can be sent

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void OnAppPaused() override { Save(); }
    void OnAppResumed() override;
    void OnAppQuitting() override { Save(); }

private:
    void Save();
    void Hear(const Log::Line& line);

    float unsaved = 0; // seconds
    int listener = 0;
    std::set<std::string> seenErrors;
    bool inError = false;
};
