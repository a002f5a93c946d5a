#pragma once
#include <memory>
#include <optional>

#include "engine/component.h"
#include "engine/reply.h"

namespace quillongames::api::liveops {
class BottomBarElement;
}

namespace portal {

// One button of the bottom bar. Live-ops says whether it is there, what it shows and where it leads; a button that
// live-ops does not know leads to the scene of its own name.
class BottomBarElementComponent : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  // By this live-ops finds it. It is also its label's text key.
  Q_PROPERTY(QString titleKey MEMBER m_titleKey NOTIFY changed)
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(int badge MEMBER m_badge NOTIFY changed)
  Q_PROPERTY(QString imgUrl MEMBER m_imgUrl NOTIFY changed)

 public:
  using Element = std::shared_ptr<const quillongames::api::liveops::BottomBarElement>;
  static constexpr double CAN_WORK_DELAY = 0.5;

  using Component::Component;

  const QString& TitleKey() const { return m_titleKey; }
  void SetData(const Element& element);
  // For a button that live-ops says nothing of.
  void Show(bool isShown) { Set(m_isShown, isShown); }

 private:
  void Awake() override;
  void OnClick();
  engine::Routine Rest();
  void CountFriendRequests();

  QString m_titleKey, m_imgUrl;
  Element m_data;
  bool m_isShown = false, m_canWork = true;
  int m_badge = 0;
};

}  // namespace portal
