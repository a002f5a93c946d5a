#include "engine/program_file.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdint>

namespace {

alignas(4096) const volatile char packed[256 << 10] = {7};  // lies in the program's own file

bool IsInMemory(const volatile char* address) {
  uint64_t page = 0;
  const int pages = open("/proc/self/pagemap", O_RDONLY);
  EXPECT_EQ(pread(pages, &page, sizeof page, off_t(uintptr_t(address) / 4096 * sizeof page)), ssize_t(sizeof page));
  close(pages);
  return page >> 63;
}

}  // namespace

TEST(ProgramFile, IsReadAnewOnceItIsForgotten) {
  const volatile char* middle = packed + sizeof packed / 2;
  EXPECT_EQ(*middle, 0);
  EXPECT_TRUE(IsInMemory(middle));
  engine::ForgetProgramFile();
  EXPECT_FALSE(IsInMemory(middle));
  EXPECT_EQ(*middle, 0);
  EXPECT_EQ(packed[0], 7);
}
