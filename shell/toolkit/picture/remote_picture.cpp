#include "shell/toolkit/picture/remote_picture.h"

#include "engine/web.h"
#include "liveops/live_ops_service.h"

namespace shell {
namespace {

constexpr int FinestScreen = 2;  // pixels for a unit

}  // namespace

void RemotePicture::SetAddress(const QString& address) {
  if (address == m_address) return;
  m_loading.Stop();
  m_address = address;
  m_isMissing = false;
  m_image = Get<liveops::LiveOpsService>().GetCachedTexture(address.toStdString());
  Q_EMIT changed();
  if (m_image.isNull() && !address.isEmpty()) m_loading = Load(address.toStdString());
}

engine::Routine RemotePicture::Load(std::string address) {
  for (int failures = 0;; ++failures) {
    const auto answer = co_await engine::Answer<QImage>([&](engine::Reply<QImage> reply) {
      Get<engine::Web>().GetPicture(address, std::move(reply), m_shownSize * FinestScreen);
    });
    const QImage& picture = answer.Data;
    if (picture.width() > LeastPixels && picture.height() > LeastPixels) {
      m_image = picture;
      Q_EMIT changed();
      co_return;
    }
    qWarning("[RemotePicture] %s is missing: %s", address.c_str(), answer ? "it is but a dot" : answer.Error.c_str());
    if (failures >= m_retries) {
      m_isMissing = true;
      Q_EMIT changed();
      co_return;
    }
    co_await engine::RealSeconds(PauseBeforeRetry);
  }
}

}  // namespace shell
