// Tells on the console where the game has crashed: the callback that ran, and the way there with its lines.
// The process still ends by the same signal, so shells, tests and core dumps see the crash too.
#pragma once

namespace CrashReport {

void Begin(); // first of all in main; it leaves alone what a sanitizer reports

}
