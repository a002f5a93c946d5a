// Which files there are for an app.
#include "quillongames/api/assets/repository.rpc.h"

#include <QtCore/QVersionNumber>

#include "localportal/content/bundle_store.h"

namespace localportal {
namespace {

using namespace quillongames::api::assets;

QVersionNumber Version(const std::string& text) { return QVersionNumber::fromString(QString::fromStdString(text)); }

bool Fits(const AssetsDescriptor& file, const FindRequest& request) {
  const auto version = Version(request.client_version());
  return file.application_id() == request.application_id() && file.platform() == request.platform() &&
         (file.language().empty() || file.language() == request.language()) &&
         Version(file.min_client_version()) <= version &&
         (file.max_client_version().empty() || version <= Version(file.max_client_version()));
}

const Serves repository([](Portal& portal) {
  portal.Get<BundleStore>();
  portal.On<rpc::Repository::Find>([&portal](const Caller&, const FindRequest& request) {
    FindResponse response;
    for (const auto& file : portal.Get<BundleStore>().Listed)
      if (Fits(file, request)) *response.add_descriptors() = file;
    return response;
  });
});

}  // namespace
}  // namespace localportal
