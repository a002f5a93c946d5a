// Carries the archive of pictures, fonts and sounds, and makes it known to Qt when the library is loaded.
#include <QtCore/QResource>

// clang-format off
asm(".section .rodata\n"
    ".balign 16\n"
    ".hidden art_archive\n"
    ".global art_archive\n"
    "art_archive: .incbin \"" ART_ARCHIVE "\"\n"
    ".previous");
// clang-format on

extern "C" __attribute__((visibility("hidden"))) const uchar art_archive[];

namespace {
[[maybe_unused]] const bool isKnown = QResource::registerResource(art_archive);
}
