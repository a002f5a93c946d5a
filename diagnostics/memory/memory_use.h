#pragma once
#include <cstdint>

namespace diagnostics {

// Bytes that the app's objects take, and bytes of the device's memory that the app holds; 0 where it can't be known.
int64_t AllocatedMemory();
int64_t ResidentMemory();

// Frees what the app can make again: pictures that nobody shows, screens that are read and not open.
void FreeUnusedResources();
// Hands back to the device what the app has freed.
void ReturnFreedMemory();

}  // namespace diagnostics
