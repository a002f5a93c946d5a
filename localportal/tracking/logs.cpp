// What players report about the app. It lies among the letters that the portal sends.
#include "localportal/accounts/accounts.h"
#include "localportal/http.h"

namespace localportal {
namespace {

constexpr const char* Folder = "/logs/";
constexpr size_t LargestReport = 1024 * 1024;

const Serves logs([](Portal& portal) {
  portal.Get<Http>().On(Folder, [&portal](const HttpRequest& request) -> HttpAnswer {
    if (request.Method != "PUT") return {.Status = 405};
    if (request.Path.size() + request.Body.size() > LargestReport) return {.Status = 413};
    portal.Get<Accounts>().Send({.To = "support", .Text = request.Path.substr(sizeof "/logs") + "\n" + request.Body});
    return {};
  });
});

}  // namespace
}  // namespace localportal
