#pragma once

namespace engine {

// Lets go of what was read from the program's own file, code and packed files alike. What is used again comes back from
// the system's cache, a few pages at a time; most of what a start reads is not. A debugger's breakpoints go, too.
void ForgetProgramFile();

}  // namespace engine
