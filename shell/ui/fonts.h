#pragma once

namespace shell {

// Opens the fonts of the first screens in their sizes. Each takes a moment, which would else be lost while a screen is
// being made.
void OpenFonts();

}  // namespace shell
