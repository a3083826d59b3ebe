// Whoever shows on the HUD's one progress bar how far he is: a job, a tool at work, the rented truck.
//
// The last who asked has the bar; when he leaves it, it goes back to who had it before him.
#pragma once

#include <string_view>

namespace Hearthforge {

class ShowsProgress {
public:
    ShowsProgress(const ShowsProgress&) = delete;
    ShowsProgress& operator=(const ShowsProgress&) = delete;

    bool stopShowingCountdown = true; // the bar isn't his: nobody else sets this

    static std::string_view ShownTitle(); // on the bar, in English

    void ShowProgress(); // asks for the bar, which appears when he first draws on it
    void HideProgress();

protected:
    ShowsProgress() = default;
    ~ShowsProgress() { HideProgress(); }

    enum class Bar { Empties, Fills };
    void DrawProgress(const char* title, float secondsLeft, float secondsInAll, Bar bar = Bar::Empties);
    virtual void OnProgressShown(bool /*isShown*/) {} // he has got the bar, or lost it

private:
    static void Pass(); // the bar to the last who asked
};

}
