#include "engine/program_file.h"

#include <link.h>
#include <sys/mman.h>
#include <unistd.h>

#include <span>

namespace engine {

void ForgetProgramFile() {
  // The first of all loaded files is the program.
  dl_iterate_phdr(
      [](dl_phdr_info* file, size_t, void*) {
        const uintptr_t page = uintptr_t(sysconf(_SC_PAGESIZE));
        for (const ElfW(Phdr) & part : std::span(file->dlpi_phdr, file->dlpi_phnum)) {
          if (part.p_type != PT_LOAD || part.p_flags & PF_W) continue;  // what was written is nowhere else
          const uintptr_t begin = (file->dlpi_addr + part.p_vaddr) / page * page;
          const uintptr_t end = file->dlpi_addr + part.p_vaddr + part.p_filesz;
          madvise(reinterpret_cast<void*>(begin), end - begin, MADV_DONTNEED);
        }
        return 1;
      },
      nullptr);
}

}  // namespace engine
