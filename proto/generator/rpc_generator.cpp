#include "rpc_generator.h"

#include <google/protobuf/compiler/cpp/names.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>
#include <google/protobuf/io/printer.h>
#include <google/protobuf/io/zero_copy_stream.h>

#include <map>
#include <memory>
#include <set>

using namespace google::protobuf;

// The library exports it, but the header that declares it cannot be included from outside.
namespace google::protobuf::compiler::cpp {
std::string ResolveKeyword(const std::string& name);
}

namespace {

std::string TypesOf(const ServiceDescriptor& service) {
  const auto* option = service.file()->pool()->FindExtensionByName("veltra.types");
  const auto& written = service.options().unknown_fields();
  for (int i = 0; option && i < written.field_count(); ++i)
    if (written.field(i).number() == option->number()) return written.field(i).length_delimited();
  return compiler::cpp::ResolveKeyword(service.name());
}

std::string TypeOf(const MethodDescriptor& call) {
  // A struct cannot have a member of its own name.
  static const std::set<std::string> members = {"Request", "Response", "Path", "ClientStreams", "ServerStreams"};
  return members.count(call.name()) ? call.name() + "_" : compiler::cpp::ResolveKeyword(call.name());
}

void WriteCall(io::Printer& out, const MethodDescriptor& call) {
  out.Print(
      "struct $type$ {\n"
      "  using Request = $request$;\n"
      "  using Response = $response$;\n"
      "  static constexpr const char* Path = \"/$service$/$call$\";\n"
      "  static constexpr bool ClientStreams = $client$, ServerStreams = $server$;\n"
      "};\n",
      "type", TypeOf(call), "request", compiler::cpp::QualifiedClassName(call.input_type()), "response",
      compiler::cpp::QualifiedClassName(call.output_type()), "service", call.service()->full_name(), "call",
      call.name(), "client", call.client_streaming() ? "true" : "false", "server",
      call.server_streaming() ? "true" : "false");
}

std::set<std::string> HeadersOf(const FileDescriptor& file) {
  std::set<std::string> headers;
  for (int i = 0; i < file.service_count(); ++i) {
    for (int k = 0; k < file.service(i)->method_count(); ++k) {
      const auto* call = file.service(i)->method(k);
      for (const auto* message : {call->input_type(), call->output_type()})
        headers.insert(compiler::StripProto(message->file()->name()) + ".pb.h");
    }
  }
  return headers;
}

}  // namespace

bool RpcGenerator::GenerateAll(const std::vector<const FileDescriptor*>& files, const std::string& parameter,
                               compiler::GeneratorContext* folder, std::string* error) const {
  std::map<std::string, const ServiceDescriptor*> taken;
  for (const auto* file : files) {
    for (int i = 0; i < file->service_count(); ++i) {
      const auto* service = file->service(i);
      const auto [other, isNew] = taken.emplace(TypesOf(*service), service);
      if (isNew) continue;
      *error = "The types of " + other->second->full_name() + " and " + service->full_name() +
               " would both be called rpc::" + other->first +
               ". Add to the newer file the line\n  import \"veltra/rpc.proto\";\nand inside its service\n  option "
               "(veltra.types) = \"AnotherName\";";
      return false;
    }
  }
  return CodeGenerator::GenerateAll(files, parameter, folder, error);
}

// A file without services gets a header too, so that the build can name all files before it reads any.
bool RpcGenerator::Generate(const FileDescriptor* file, const std::string&, compiler::GeneratorContext* folder,
                            std::string*) const {
  const std::unique_ptr<io::ZeroCopyOutputStream> stream(folder->Open(compiler::StripProto(file->name()) + ".rpc.h"));
  io::Printer out(stream.get(), '$');
  out.Print("// Generated from $file$.\n#pragma once\n", "file", file->name());
  for (const auto& header : HeadersOf(*file)) out.Print("#include \"$header$\"\n", "header", header);
  for (int i = 0; i < file->service_count(); ++i) {
    const auto* service = file->service(i);
    out.Print("\nnamespace rpc::$types$ {\n", "types", TypesOf(*service));
    for (int k = 0; k < service->method_count(); ++k) WriteCall(out, *service->method(k));
    out.Print("}\n");
  }
  return true;
}
