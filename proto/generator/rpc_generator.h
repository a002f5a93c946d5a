#pragma once
#include <google/protobuf/compiler/code_generator.h>

#include <string>
#include <vector>

// Writes beside each x.pb.h an x.rpc.h that holds a type for every call of its services:
// rpc::<Service>::<Call>, with the messages, the path and the direction of the streams.
class RpcGenerator : public google::protobuf::compiler::CodeGenerator {
 public:
  // Takes all files in one run: only then does it see two services whose types would have one name.
  bool GenerateAll(const std::vector<const google::protobuf::FileDescriptor*>& files, const std::string& parameter,
                   google::protobuf::compiler::GeneratorContext* folder, std::string* error) const override;
  bool Generate(const google::protobuf::FileDescriptor* file, const std::string& parameter,
                google::protobuf::compiler::GeneratorContext* folder, std::string* error) const override;
  uint64_t GetSupportedFeatures() const override { return FEATURE_PROTO3_OPTIONAL; }
};
