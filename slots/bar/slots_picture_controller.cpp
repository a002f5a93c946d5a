#include "slots/bar/slots_picture_controller.h"

#include "content/end_points_configuration.h"

namespace slots {

void SlotsPictureController::Awake() {
  ShowLater();
  On("BTN_Close", [this] { Unload(); });
  Load();
}

engine::Routine SlotsPictureController::Load() {
  const std::string& path = m_given.Picture;
  const std::string address =
      path.starts_with("http") ? path : Get<content::EndPointsConfiguration>().klavionProdURL + "/" + path;
  m_remote.SetAddress(path.empty() ? QString() : QString::fromStdString(address));
  const double end = engine::Loop::Current().RealTime() + Patience;
  const auto isThere = [this] {
    const QSize size = m_remote.Size();
    return size.width() > LeastPixels && size.height() > LeastPixels;
  };
  const auto isOver = [&] { return path.empty() || isThere() || engine::Loop::Current().RealTime() > end; };
  co_await engine::Until(isOver);
  if (!isThere()) co_return Unload();
  Set(m_picture, m_remote.property("image").value<QImage>());
  Show();
}

}  // namespace slots
