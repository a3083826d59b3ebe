// Shown while the player is taken to another place and the town around it comes in: where to, a tip, and a
// little bus that gets there when the town has. It darkens and brightens with the picture that hides the
// world.
#pragma once

#include "engine/core/Component.h"

#include <string>
#include <vector>

class CanvasGroup;
class Graphic;
class Label;
class Rectangle;

class TravelCard final : public Component {
    MEMBERS_BY_NAME

public:
    Ref<CanvasGroup> group;
    Ref<Graphic> blink;
    Ref<Label> header, destination, tip;
    Ref<Rectangle> track, travelled, bus;
    std::vector<std::string> tipTerms, tipFallbacks;

    static constexpr float WhileLoading = 0.9f; // of the way, never reached before the town is there
    static constexpr float LoadingRate = 0.9f;
    static constexpr float FinishRate = 2.2f; // of the way a second

    // The text of a term in the language of the game, or the fallback where it has none.
    static std::string Tr(std::string_view term, const std::string& fallback);

    void Begin(const std::string& to);
    void Finish();
    void Hide();

protected:
    void OnFrame() override;

private:
    void ShowTip();
    void Place();
    void Follow();

    static int32_t lastTip; // of all cards

    float progress = 0;
    bool running = false;
    bool finished = false;
};
