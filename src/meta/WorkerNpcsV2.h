// The hired workers as one sees them: each stands before the office's door.
#pragma once

namespace WorkerNpcsV2 {

void Refresh(); // brings them in line with who is hired

}
