// The plugin that protoc runs for --rpc_out.
#include <google/protobuf/compiler/plugin.h>

#include "rpc_generator.h"

int main(int argc, char** argv) {
  const RpcGenerator generator;
  return google::protobuf::compiler::PluginMain(argc, argv, &generator);
}
