// An offer of the second economy: a popup that code builds. It grows in, shows what the store asks for it,
// closes when the player has got it, and reports how it ended.
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Math.h"
#include "engine/ui/Sprite.h"

#include <string>
#include <string_view>

class Label;
class Picture;

namespace OfferUiV2 {
struct Kit;
}

class OfferPopupV2 : public Component {
    MEMBERS_BY_NAME

public:
    void Close(bool isDismissed);

    static void StrikeThrough(Label& label); // an old price

protected:
    explicit OfferPopupV2(const char* offer) : offerId(offer) {}

    // Below the HUD, hidden until it is shown; none without a HUD.
    template <class T>
    static T* Create(std::string_view name)
    {
        SceneObject* object = CreateHidden(name);
        return object ? object->Add<T>() : nullptr;
    }

    struct Form {
        int order = 90; // of the layer
        float scale = 1.2f;
        Vec2 size{0};
        float y = 0;
        Color frame, inside;
    };
    SceneObject& BuildCard(const OfferUiV2::Kit& kit, const Form& form);
    void AddRays(const Color& color, const Vec2& center);
    struct BuyForm {
        Color fill, text;
        Vec2 position{0}, size{0};
        float fontSize = 50;
    };
    void AddPrice(const OfferUiV2::Kit& kit, const BuyForm& form);
    Picture& AddBuyButton(const OfferUiV2::Kit& kit, const BuyForm& form);
    void AddTestStrip(); // below the card: nothing is really paid
    void AddClose(const Vec2& position);
    Label& AddTimer(const OfferUiV2::Kit& kit, const Vec2& leftMiddle);
    // A car's picture in a glow.
    void AddCar(const OfferUiV2::Kit& kit, const Vec2& center, const SpritePtr& picture, const Vec2& size);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

    virtual void OnShown() {} // before anything else
    virtual void Refresh() {} // then, each second, and after a purchase
    virtual void Buy() = 0;
    virtual bool IsOver(const std::string& granted) const { return granted == product; }
    virtual void Hide() { Object().SetActive(false); }

    const char* offerId;                   // in reports
    std::string trigger = "session_start"; // why it is shown, in reports
    std::string_view product;              // in the store; none: it costs something else
    float growsFrom = 0.88f;

private:
    static SceneObject* CreateHidden(std::string_view name);

    Ref<SceneObject> card;
    Ref<Label> price;
    double shownAt = 0, nextSecond = 0;
    float grown = 1;
    bool isOpen = false;
};
