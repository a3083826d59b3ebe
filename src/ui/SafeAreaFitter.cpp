#include "ui/SafeAreaFitter.h"

#include "engine/core/Members.h"
#include "engine/device/Screen.h"
#include "engine/ui/Canvas.h"

KIND(SafeAreaFitter, Component)
{
    FIELD(m_HorizontalConstraintType);
    FIELD(m_HorizontalConstraint);
    FIELD(m_VerticalConstraintType);
    FIELD(m_VerticalConstraint);
}

namespace {

Area SafeArea()
{
    const Screen::Margins& hidden = Screen::Hidden();
    return {Vec2(hidden.left, hidden.bottom),
            SafeAreaFitter::GetResolution() - Vec2(hidden.right, hidden.top)};
}

// Along one axis; the insets are parts of the screen, 0 at the sides that are left alone.
void Fit(SafeAreaFitter::Constraint type, bool low, bool high, float lowInset, float highInset, float& min,
         float& max)
{
    using Constraint = SafeAreaFitter::Constraint;
    if (type == Constraint::SNAP) {
        min = low ? lowInset : min;
        max = high ? 1 - highInset : max;
        return;
    }
    const float up = low ? lowInset : 0, down = high ? highInset : 0;
    if (type == Constraint::PUSH) {
        min += up - down;
        max += up - down;
    } else if (type == Constraint::ENLARGE) {
        min -= down;
        max += up;
    }
}

}

Vec2 SafeAreaFitter::GetResolution()
{
    return Canvas::ScreenSize();
}

void SafeAreaFitter::OnCreated()
{
    m_Panel = Get<Rectangle>();
    m_DefaultAnchorMin = m_Panel->AnchorMin();
    m_DefaultAnchorMax = m_Panel->AnchorMax();
}

void SafeAreaFitter::OnEnabled()
{
    ApplySafeArea();
}

void SafeAreaFitter::OnFrame()
{
    if (SafeArea() != m_LastSafeArea || GetResolution() != m_LastResolution)
        ApplySafeArea();
}

void SafeAreaFitter::Restore()
{
    m_Panel->SetAnchors(m_DefaultAnchorMin, m_DefaultAnchorMax);
}

void SafeAreaFitter::ApplySafeArea()
{
    const Area safe = SafeArea();
    const Vec2 screen = GetResolution();
    if (safe.Size().x <= 0 || safe.Size().y <= 0 || screen.x <= 0 || screen.y <= 0)
        return;
    m_LastSafeArea = safe;
    m_LastResolution = screen;

    const Vec2 low = safe.min / screen, high = (screen - safe.max) / screen;
    Vec2 min = m_DefaultAnchorMin, max = m_DefaultAnchorMax;
    Fit(m_HorizontalConstraintType, m_HorizontalConstraint != HorizontalConstraint::RIGHT,
        m_HorizontalConstraint != HorizontalConstraint::LEFT, low.x, high.x, min.x, max.x);
    Fit(m_VerticalConstraintType, m_VerticalConstraint != VerticalConstraint::TOP,
        m_VerticalConstraint != VerticalConstraint::BOTTOM, low.y, high.y, min.y, max.y);
    m_Panel->SetAnchors(min, max);
}
