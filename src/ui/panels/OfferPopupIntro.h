// An offer's entrance: the card rises, its parts pop in one after the other, the button to buy starts to
// pulse, and only then the popup can be closed. Closing plays an exit first.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Event.h"

#include <vector>

class Button;
class CanvasGroup;
class Graphic;
class Rectangle;

class OfferPopupIntro final : public Component {
    MEMBERS_BY_NAME

public:
    struct Item {
        Ref<Rectangle> rt;
        Ref<CanvasGroup> group;
        float start = 0;
    };

    Ref<Graphic> backdrop;
    Ref<Rectangle> card;
    std::vector<Ref<Rectangle>> stagger; // single parts, or rows whose parts come one by one
    Ref<Rectangle> cta;                  // the button to buy
    Ref<Button> closeButton;             // fades with all that stands beside it below its parent
    float closeDelay = 1.1f;

    static constexpr float CardTime = 0.42f;
    static constexpr float ItemTime = 0.32f;
    static constexpr float ItemStart = 0.22f;
    static constexpr float ItemGap = 0.06f;
    static constexpr float ExitTime = 0.18f;

    void Close();
    const std::vector<Item>& Items() const { return items; }

protected:
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;

private:
    void Prepare();
    void AddItem(Rectangle& part, float start);
    void ApplyIntro();
    void ApplyExit();
    void ShowItem(const Item& item);

    std::vector<Item> items;
    Ref<CanvasGroup> cardGroup, closeGroup;
    float cardHeight = 0; // where the card rests
    float backdropAlpha = -1;
    float time = 0;
    float ctaLanded = -1;
    bool exiting = false;
    float exitTime = 0;
    Event<> closeActions; // the close button's own
    bool prepared = false;
};
