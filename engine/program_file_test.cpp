#include "engine/program_file.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdint>

namespace {

// Lies in the program's own file. Were it volatile itself, it could lie among what may be written.
alignas(4096) const char file[256 << 10] = {7};
const volatile char* const packed = file;

bool IsInMemory(const volatile char* address) {
  uint64_t page = 0;
  const int pages = open("/proc/self/pagemap", O_RDONLY);
  EXPECT_EQ(pread(pages, &page, sizeof page, off_t(uintptr_t(address) / 4096 * sizeof page)), ssize_t(sizeof page));
  close(pages);
  return page >> 63;
}

}  // namespace

TEST(ProgramFile, IsReadAnewOnceItIsForgotten) {
  const volatile char* middle = packed + sizeof file / 2;
  EXPECT_EQ(*middle, 0);
  EXPECT_TRUE(IsInMemory(middle));
  engine::ForgetProgramFile();
  EXPECT_FALSE(IsInMemory(middle));
  EXPECT_EQ(*middle, 0);
  EXPECT_EQ(packed[0], 7);
}
