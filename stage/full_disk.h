#pragma once
#include <sys/resource.h>

#include <csignal>

namespace stage {

// While it lives, no file of this process grows beyond so many bytes: what a full disk does to the app.
class FullDisk {
 public:
  explicit FullDisk(rlim_t bytes = 0) {
    std::signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &m_before);
    const rlimit tight{bytes, m_before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &tight);
  }
  ~FullDisk() { setrlimit(RLIMIT_FSIZE, &m_before); }
  FullDisk(const FullDisk&) = delete;

 private:
  rlimit m_before{};
};

}  // namespace stage
