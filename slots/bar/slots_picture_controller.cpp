#include "slots/bar/slots_picture_controller.h"

#include "content/end_points_configuration.h"
#include "core/configuration/ferronide_core.h"
#include "engine/system.h"

namespace slots {
namespace {

QString AddressOf(const std::string& path) {
  if (path.empty() || path.starts_with("http")) return QString::fromStdString(path);
  const auto& platform = engine::App::Current().Get<content::EndPointsConfiguration>().klavionProdURL;
  return QString::fromStdString(platform + "/" + path);
}

}  // namespace

void SlotsPictureController::Awake() {
  ShowLater();
  On("BTN_Close", [this] { Unload(); });
  On("BTN_Download", [this] {
    Get<engine::System>().OpenUrl(Get<core::FerronideCore>().GetConfiguration().androidStoreUrl);
    Unload();
  });
  Load();
}

engine::Routine SlotsPictureController::Load() {
  m_close = AddressOf(m_given.Close);
  m_closeOver = AddressOf(m_given.CloseOver);
  m_invitesToApp = m_given.InvitesToApp;
  m_remote.SetAddress(AddressOf(m_given.Picture));
  const double end = engine::Loop::Current().RealTime() + Patience;
  const auto isThere = [this] {
    const QSize size = m_remote.Size();
    return size.width() > LeastPixels && size.height() > LeastPixels;
  };
  const auto isOver = [&] { return m_given.Picture.empty() || isThere() || engine::Loop::Current().RealTime() > end; };
  co_await engine::Until(isOver);
  if (!isThere()) co_return Unload();
  Set(m_picture, m_remote.property("image").value<QImage>());
  Show();
}

}  // namespace slots
