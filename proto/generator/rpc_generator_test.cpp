#include "rpc_generator.h"

#include <google/protobuf/compiler/importer.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/io/zero_copy_stream_impl_lite.h>
#include <gtest/gtest.h>

#include <map>

using namespace google::protobuf;

namespace {

using Files = std::map<std::string, std::string>;

struct Schemas : compiler::SourceTree {
  explicit Schemas(const Files& files) : Texts(files) {}
  io::ZeroCopyInputStream* Open(const std::string& name) override {
    const auto text = Texts.find(name);
    return text == Texts.end() ? nullptr : new io::ArrayInputStream(text->second.data(), int(text->second.size()));
  }
  const Files& Texts;
};

struct Folder : compiler::GeneratorContext {
  io::ZeroCopyOutputStream* Open(const std::string& name) override {
    return new io::StringOutputStream(&Written[name]);
  }
  Files Written;
};

// The error, or the header of the last file.
std::string Generate(const Files& texts) {
  Schemas schemas(texts);
  compiler::Importer importer(&schemas, nullptr);
  std::vector<const FileDescriptor*> files;
  for (const auto& [name, text] : texts) files.push_back(importer.Import(name));
  Folder folder;
  std::string error;
  return RpcGenerator().GenerateAll(files, "", &folder, &error) ? folder.Written.rbegin()->second : error;
}

}  // namespace

TEST(RpcGenerator, RefusesTwoServicesWhoseTypesWouldHaveOneName) {
  const auto error = Generate({
      {"a.proto", "syntax = 'proto3'; package a; service Chat {}"},
      {"b.proto", "syntax = 'proto3'; package b; service Chat {}"},
  });
  EXPECT_NE(error.find("a.Chat and b.Chat"), std::string::npos) << error;
  EXPECT_NE(error.find("option (veltra.types)"), std::string::npos) << error;
}

TEST(RpcGenerator, WritesNamesThatCppAccepts) {
  const auto header = Generate({{"x.proto", R"(
      syntax = "proto3";
      package api;
      message new { message In {} }
      service Door {
        rpc delete(new) returns (new.In);
        rpc Path(new) returns (stream new);
      })"}});
  EXPECT_NE(header.find(R"(#include "x.pb.h"

namespace rpc::Door {
struct delete_ {
  using Request = ::api::new_;
  using Response = ::api::new__In;
  static constexpr const char* Path = "/api.Door/delete";
  static constexpr bool ClientStreams = false, ServerStreams = false;
};
struct Path_ {)"),
            std::string::npos)
      << header;
  EXPECT_NE(header.find("ClientStreams = false, ServerStreams = true"), std::string::npos) << header;
}
