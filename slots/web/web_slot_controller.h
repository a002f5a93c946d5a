#pragma once
#include <QtCore/QPointer>
#include <memory>
#include <set>

#include "engine/component.h"
#include "slots/web/web_slot_page.h"

namespace slots {

// A slot game that runs on another company's page, below the portal's top bar and above the bet panel. The page lies
// over all screens, so it makes room for each that opens.
class WebSlotController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QQuickItem* place MEMBER m_place)                       // where the page lies
  Q_PROPERTY(QString background MEMBER m_background NOTIFY changed)  // the address of the game's picture
  Q_PROPERTY(bool isSeen MEMBER m_isSeen NOTIFY changed)
  Q_PROPERTY(qreal top MEMBER m_top NOTIFY changed)  // what the portal's bar takes, and its buttons at the side
  Q_PROPERTY(qreal left MEMBER m_left NOTIFY changed)

 public:
  static constexpr const char* SceneName = "SlotsWebView";

  explicit WebSlotController(QObject* parent = nullptr) : Component(parent) {}
  ~WebSlotController() override;

  struct Arguments {
    login::SlotsGame Game;
    engine::Reply<engine::Nothing> Admitted;  // the platform lets the player in: the rest is the page's
    engine::Reply<engine::Nothing> Opened;
  };
  void Given(const Arguments& arguments) { m_given = arguments; }
  // The portal's bars show something that the page would hide.
  void SetActive(bool isActive);

  // "…?gameCode=gems&token=ab=": the value of one name, as it stands there; empty if there is none.
  static std::string ParseQueryParameter(const std::string& url, const std::string& name);

 private:
  void Awake() override;
  engine::Routine Open();
  engine::Routine FixSound();
  engine::Routine Tell(std::vector<const char*> scripts);
  std::string AddressFor(const std::string& token) const;
  void Load(const std::string& url, const std::string& token);
  void ShowOrHide();

  Arguments m_given;
  std::optional<WebSlotPage> m_page;
  std::set<std::string> m_over;  // scenes that have opened since the page came
  bool m_isLoaded = false, m_isActive = true;

  QPointer<QQuickItem> m_place;
  QString m_background;
  bool m_isSeen = false;
  qreal m_top = 0, m_left = 0;
};

}  // namespace slots
