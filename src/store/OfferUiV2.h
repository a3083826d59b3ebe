// What the second economy's offers are built of. Their look is that of the store's cards, so both change
// together.
#pragma once

#include "engine/core/Math.h"
#include "engine/ui/Sprite.h"

#include <string>
#include <string_view>

class Button;
class Label;
class Picture;
class SceneObject;

namespace OfferUiV2 {

inline constexpr Color Gold{1, 0.8f, 0.27f, 1};
inline constexpr Color Navy{0.05f, 0.09f, 0.2f, 1};
inline constexpr Color RibbonRed{0.93f, 0.22f, 0.36f, 1};
inline constexpr Color RibbonDark{0.55f, 0.07f, 0.2f, 1};
inline constexpr Color Pink{0.91f, 0.16f, 0.35f, 1};
inline constexpr Color White{1, 1, 1, 1};

// Parts of the store, there while it is loaded. Some may be missing.
struct Kit {
    SceneObject* coins = nullptr; // the pages
    SceneObject* gems = nullptr;
    SceneObject* best = nullptr;         // the card of best value
    SceneObject* normal = nullptr;       // an ordinary one
    const Label* bebas = nullptr;        // titles, numbers and buttons
    const Label* gothic = nullptr;       // other texts
    const Label* button = nullptr;       // prices of the store
    std::string moneyIcon = "MoneyIcon"; // in texts

    bool Ok() const { return best && normal && bebas && button; }
    const Label& Body() const { return gothic ? *gothic : *bebas; }
    SpritePtr Coin() const;
    SpritePtr Gem() const;
};
Kit Take();

SpritePtr Sprite(const SceneObject* node, std::string_view path = ""); // of the picture there, if any

// Makes a popup of it, above all others of a lower order, that no touch goes through.
Picture& Layer(SceneObject& root, int order);

Label& Tmp(std::string_view name, SceneObject& parent, std::string_view text, float size, const Color& color,
           const Label& from);
Label& Left(Label& label, float x, float y, float width, float height); // on its middle line

Picture& Tag(SceneObject& parent, std::string_view text, const Color& fill, float size, const Label& font);
Label& Ribbon(SceneObject& card, const Kit& kit, const Vec2& position, float width, std::string_view text);
Button& CloseButton(SceneObject& card, const Vec2& position);

struct RowStyle {
    Color fill, edge, subColor;
};
struct RowContent {
    SpritePtr icon;
    float iconSize = 0;
    std::string title;
    Color titleColor;
    std::string sub;
};
Picture& Row(SceneObject& card, const Kit& kit, const Vec2& leftMiddle, const Vec2& size,
             const RowContent& content, const RowStyle& style);

// Drawn on first request.
SpritePtr StarSprite();
SpritePtr RaysSprite();
SpritePtr GradientSprite();
SpritePtr PlusBadgeSprite();

}
