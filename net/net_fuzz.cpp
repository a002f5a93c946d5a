#include "fuzz/reader.h"
#include "net/grpc_web_carrier.h"

namespace {

const Reader grpcWeb("grpc-web", [](const std::string& bytes) { net::GrpcWebCarrier::Read({200, bytes, {}}); });

}  // namespace
