// Keeps an element out of what the display's cut-outs hide.
#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/ui/Rectangle.h"

class SafeAreaFitter final : public Component {
    MEMBERS_BY_NAME

public:
    // SNAP puts an edge onto the safe area's, PUSH moves the element, ENLARGE moves its far edge.
    enum class Constraint : int32_t { NONE, SNAP, PUSH, ENLARGE };
    enum class HorizontalConstraint : int32_t { LEFT, RIGHT, LEFT_AND_RIGHT };
    enum class VerticalConstraint : int32_t { TOP, BOTTOM, TOP_AND_BOTTOM };

    Constraint m_HorizontalConstraintType = Constraint::SNAP;
    HorizontalConstraint m_HorizontalConstraint = HorizontalConstraint::LEFT_AND_RIGHT;
    Constraint m_VerticalConstraintType = Constraint::SNAP;
    VerticalConstraint m_VerticalConstraint = VerticalConstraint::TOP_AND_BOTTOM;

    void ApplySafeArea();
    void Restore(); // the authored anchors

    static Vec2 GetResolution(); // pixels

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    Ref<Rectangle> m_Panel;
    Vec2 m_DefaultAnchorMin{0}, m_DefaultAnchorMax{1};
    Area m_LastSafeArea{Vec2(-1), Vec2(-1)};
    Vec2 m_LastResolution{-1};
};

ENUM_NAMES(SafeAreaFitter::Constraint, {"NONE", SafeAreaFitter::Constraint::NONE},
           {"SNAP", SafeAreaFitter::Constraint::SNAP}, {"PUSH", SafeAreaFitter::Constraint::PUSH},
           {"ENLARGE", SafeAreaFitter::Constraint::ENLARGE});
ENUM_NAMES(SafeAreaFitter::HorizontalConstraint, {"LEFT", SafeAreaFitter::HorizontalConstraint::LEFT},
           {"RIGHT", SafeAreaFitter::HorizontalConstraint::RIGHT},
           {"LEFT_AND_RIGHT", SafeAreaFitter::HorizontalConstraint::LEFT_AND_RIGHT});
ENUM_NAMES(SafeAreaFitter::VerticalConstraint, {"TOP", SafeAreaFitter::VerticalConstraint::TOP},
           {"BOTTOM", SafeAreaFitter::VerticalConstraint::BOTTOM},
           {"TOP_AND_BOTTOM", SafeAreaFitter::VerticalConstraint::TOP_AND_BOTTOM});
