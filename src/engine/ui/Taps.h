// Whether a press is meant for what lies under it. Whoever taps on, or twice to be sure, may meet what has
// come up there meanwhile: it hears him once he can have noticed it, and makes a deal with him once he can
// have read it.
#pragma once

class SceneObject;
struct Pointer;

class Taps {
public:
    static constexpr double TimeToNotice = 0.4; // seconds

    static bool Hear(const Pointer& press); // false: it isn't meant for what it meets

    // Whatever can't be taken back asks this before it does anything: what pays, sells, stakes or throws
    // away.
    static bool MayDeal();

    static void Forget(); // the last tap: he himself moves what lies there
    // What has come by itself, until he can have noticed it: all below an object, or all that there is.
    static void Rest(SceneObject* news = nullptr);
    static bool IsResting();
    static void OnLookedAway(); // as at a slider, while prices elsewhere may have changed

    static bool KeepsWaiting(const SceneObject& control); // it has just been pressed too early
};
