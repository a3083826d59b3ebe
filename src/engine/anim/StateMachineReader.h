// Reads a state machine from its file:
//
//     <states clips="people/clips">
//         <float name="Speed"/>  <bool name="IsRepairing"/>  <trigger name="Talk0"/>
//         <layer>
//             <state name="Locomotion" blend="Speed">
//                 <clip name="Idle" inStep="no"/>
//                 <clip name="Walk" at="1.2"/>
//             </state>
//             <state name="Talk0" clip="TalkCalm" loops="no">
//                 <event at="0.5" call="Nod"/>
//                 <go to="Locomotion" after="0.9" fade="0.25"/>
//             </state>
//             <go to="Talk0" when="Talk0, Speed &lt; 0.1" fade="0.2"/>
//         </layer>
//     </states>
//
// A `go` in a state leads out of that state, one in a layer out of any. Other attributes: `speed` and `rate`
// (a parameter that speed is multiplied by) of a state, and from="anywhere" for one that bodies begin at
// different moments; `weight` and `bones` of a layer. A state without a clip shows the layers below.
#pragma once

#include "engine/anim/StateMachine.h"

// Without its clips. Throws std::runtime_error with file and line.
StateMachine ReadStateMachine(const std::string& path);
