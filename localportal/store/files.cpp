// The files that the app asks for at its start. They lie in packed/files, by their path on the web.
#include "engine/packed.h"
#include "localportal/http.h"

namespace localportal {
namespace {

const Serves files([](Portal& portal) {
  portal.Get<Http>().On("/veltrajuegos/", [](const HttpRequest& request) -> HttpAnswer {
    const auto file = engine::Packed::Read("files" + request.Path);
    if (!file) return {.Status = 404};
    return {.Body = file.Data, .Type = request.Path.ends_with(".csv") ? "text/csv" : "application/json"};
  });
});

}  // namespace
}  // namespace localportal
