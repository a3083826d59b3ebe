// One frame of the game, in its fixed order. Parts of the engine that core knows nothing of hook in here.
//
//   begin     clocks, actions queued for the main thread, what input brought
//   starts    OnStarted of what came alive since, then its first calls
//   physics   as many steps of 0.02 s as game time needs: OnPhysicsStep, bodies, routines waiting for a step
//   frame     OnFrame kind by kind, delayed calls, routines
//   late      animation, OnLateFrame kind by kind, then OnStarted of what this frame has made
//   draw      pictures and sound, routines waiting for the end of the frame
//   end       scene changes, freed memory, the save
#pragma once

class SceneObject;

namespace Loop {

enum class Moment {
    Begin,
    BeforeSteps, // every frame, also where no step is due
    PhysicsStep,
    AfterSteps,
    AfterFrame,
    AfterLateFrame,
    Draw,
    End,
    Leave,   // pause, focus loss, a change of scenes, the end: whatever isn't stored now may be lost
    Shutdown // after all scenes: the process may end, and other threads have to rest before it does
};

// Registered while the program starts: static const Loop::Hook hook(Loop::Moment::Draw, 0, &DrawFrame);
struct Hook {
    Hook(Moment moment, int order, void (*action)());
};

void RunFrame(double seconds);

// How far game time has gone beyond the last physics step, as a part of a step: 0 to 1.
float PartOfStep();

void Leave(); // between two scenes

// Something else fills the screen, such as an advert: only this tree lives on, game time stands still, and
// all others are told of a pause. What services answer still arrives. A second tree takes the place of the
// first.
void Freeze(SceneObject& awake);
void Thaw();
bool IsFrozen();

// The application's moments, passed on to all live components.
void Pause();
void Resume();
void LoseFocus();
void Quit(); // asks for the end after this frame
bool IsQuitting();
void Shutdown(); // tells the components and unloads every scene

}
