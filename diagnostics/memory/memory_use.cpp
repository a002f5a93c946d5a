/*
 * Measures the process's memory through glibc and frees what can be made again; without glibc the
 * measures are 0 and handing back does nothing.
 */
#include "diagnostics/memory/memory_use.h"

#include <QtQml/QQmlComponent>
#include <fstream>

#include "engine/scenes.h"
#include "shell/ui/pictures.h"

#ifdef __GLIBC__
#include <malloc.h>
#include <unistd.h>
#endif

namespace diagnostics {

void FreeUnusedResources() {
  auto& scenes = engine::App::Current().Get<engine::Scenes>();
  shell::Pictures::Forget();
  scenes.Window().releaseResources();
  auto& qml = scenes.Qml();
  // Each keeps a screen ready that may never open; one that does is read once more.
  for (auto* ready : qml.findChildren<QQmlComponent*>(Qt::FindDirectChildrenOnly))
    if (!ready->isLoading()) delete ready;
  // Comes after the deletions and before the trim, because the cache drops just what no component,
  // instance or script object still uses.
  qml.collectGarbage();
  qml.trimComponentCache();
}

#ifdef __GLIBC__

int64_t AllocatedMemory() {
  const auto heap = mallinfo2();
  return int64_t(heap.uordblks + heap.hblkhd);
}

int64_t ResidentMemory() {
  int64_t all = 0, resident = 0;
  // The file counts pages, with the resident ones second: 5000 pages of 4096 bytes make 20480000
  // bytes.
  std::ifstream("/proc/self/statm") >> all >> resident;
  return resident * sysconf(_SC_PAGESIZE);
}

void ReturnFreedMemory() { malloc_trim(0); }

#else

int64_t AllocatedMemory() { return 0; }
int64_t ResidentMemory() { return 0; }
void ReturnFreedMemory() {}

#endif

}  // namespace diagnostics
