// Writes x.rpc.h beside each x.pb.h: a type for each call, which names its path and its messages.
#include <google/protobuf/compiler/code_generator.h>
#include <google/protobuf/compiler/cpp/names.h>
#include <google/protobuf/compiler/plugin.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/io/printer.h>
#include <google/protobuf/io/zero_copy_stream.h>

#include <set>

#include "veltra/rpc.pb.h"

namespace {

using google::protobuf::FileDescriptor;
using google::protobuf::ServiceDescriptor;
using google::protobuf::compiler::cpp::QualifiedClassName;
using google::protobuf::compiler::cpp::StripProto;

std::string TypesOf(const ServiceDescriptor* service) {
  const std::string& given = service->options().GetExtension(veltra::types);
  return given.empty() ? service->name() : given;
}

class Generator : public google::protobuf::compiler::CodeGenerator {
 public:
  uint64_t GetSupportedFeatures() const override { return FEATURE_PROTO3_OPTIONAL; }

  bool Generate(const FileDescriptor* file, const std::string&, google::protobuf::compiler::GeneratorContext* context,
                std::string*) const override {
    const std::unique_ptr<google::protobuf::io::ZeroCopyOutputStream> stream(
        context->Open(StripProto(file->name()) + ".rpc.h"));
    google::protobuf::io::Printer out(stream.get(), '$');
    out.Print("#pragma once\n");
    for (const std::string& header : HeadersOf(file)) out.Print("#include \"$header$\"\n", "header", header);
    for (int s = 0; s < file->service_count(); ++s) WriteService(file->service(s), out);
    return true;
  }

 private:
  static std::set<std::string> HeadersOf(const FileDescriptor* file) {
    std::set<std::string> headers = {StripProto(file->name()) + ".pb.h"};
    for (int s = 0; s < file->service_count(); ++s) {
      for (int m = 0; m < file->service(s)->method_count(); ++m) {
        const auto* method = file->service(s)->method(m);
        for (const auto* message : {method->input_type(), method->output_type()})
          headers.insert(StripProto(message->file()->name()) + ".pb.h");
      }
    }
    return headers;
  }

  static void WriteService(const ServiceDescriptor* service, google::protobuf::io::Printer& out) {
    out.Print("\nnamespace rpc::$name$ {\n", "name", TypesOf(service));
    for (int m = 0; m < service->method_count(); ++m) {
      const auto* method = service->method(m);
      out.Print(
          "struct $name$ {\n"
          "  using Request = $request$;\n"
          "  using Response = $response$;\n"
          "  static constexpr const char* Path = \"/$service$/$name$\";\n"
          "  static constexpr bool ClientStreams = $client$, ServerStreams = $server$;\n"
          "};\n",
          "name", method->name(), "request", QualifiedClassName(method->input_type()), "response",
          QualifiedClassName(method->output_type()), "service", service->full_name(), "client",
          method->client_streaming() ? "true" : "false", "server", method->server_streaming() ? "true" : "false");
    }
    out.Print("}\n");
  }
};

}  // namespace

int main(int argc, char** argv) {
  const Generator generator;
  return google::protobuf::compiler::PluginMain(argc, argv, &generator);
}
