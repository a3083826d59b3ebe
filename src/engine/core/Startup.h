// Work that the program does of its own accord while it starts, registered by the file that needs it:
//
//     static const StartupHook hook(StartupMoment::BeforeFirstScene, 0, &ReviewPrompt::Init);
//
// Those of a moment run by their order, lowest first; where one needs what another has made, it has the
// higher number. Nothing may rely on the order of equal ones.
#pragma once

enum class StartupMoment { Earliest, BeforeFirstScene, AfterFirstScene };

struct StartupHook {
    StartupHook(StartupMoment moment, int order, void (*action)());
};

void RunStartupHooks(StartupMoment moment);
