#include "diagnostics/tools/remote_config_text.h"

#include "core/configuration/remote_config_service.h"

namespace diagnostics {

QString RemoteConfigText() {
  const auto& service = engine::App::Current().Get<core::RemoteConfigService>();
  const std::string list = service.GetConfigListAsString();
  // Only the service's own marks count.
  return QString::fromStdString(list.empty() ? "Nothing is set." : list)
      .toHtmlEscaped()
      .replace(QStringLiteral("&lt;b&gt;"), QStringLiteral("<b>"))
      .replace(QStringLiteral("&lt;/b&gt;"), QStringLiteral("</b>"))
      .replace(QStringLiteral(" \n"), QStringLiteral("<br>"));
}

}  // namespace diagnostics
