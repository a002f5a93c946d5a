#pragma once
#include <string>

#include "core/described.h"

namespace core {

// What this build was made from, which the program has packed as "grusk.json". A test has none.
struct GruskSpyModel {
  std::string version, build_number, qt_version, protobuf_version;
  std::string git_commit, git_branch;
  std::string grpc_version, symbols;
  FIELDS(version, build_number, qt_version, protobuf_version, git_commit, git_branch, grpc_version, symbols)

  static GruskSpyModel Read();
};

// "v 1.0.0 b 1234", as the settings show it.
std::string GetAppVersion();

}  // namespace core
