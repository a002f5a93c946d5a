#pragma once
#include <functional>
#include <map>
#include <string>

// One of the app's readers of what comes from outside. Each introduces itself under a name, by which the fuzzer and the
// tests find it and the inputs in inputs/NAME/. It needs a running App, and takes any bytes whatever.
class Reader {
 public:
  using Read = std::function<void(const std::string& bytes)>;
  Reader(const char* name, Read read) { All()[name] = std::move(read); }

  static std::map<std::string, Read>& All() {
    static std::map<std::string, Read> all;  // filled before main
    return all;
  }
};
