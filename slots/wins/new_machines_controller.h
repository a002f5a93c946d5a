#pragma once
#include <deque>

#include "content/assets_content_manager.h"
#include "engine/component.h"
#include "login/klavion/klavion_service.h"

namespace slots {

// Machines that a new level has opened, one after the other, on a card beside the reels. It goes by itself, unless its
// files are on their way.
class NewMachinesController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool hasRoom MEMBER m_hasRoom NOTIFY changed)  // whoever shows it says so
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(QString picture MEMBER m_picture NOTIFY changed)
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(int size MEMBER m_size NOTIFY changed)             // megabytes to download; 0 if nobody knows
  Q_PROPERTY(bool isRemote MEMBER m_isRemote NOTIFY changed)    // it must be downloaded first
  Q_PROPERTY(double progress MEMBER m_progress NOTIFY changed)  // of that; below 0 while none runs

 public:
  static constexpr double SecondsShown = 5, SecondsOfSlide = 0.4;

  explicit NewMachinesController(QObject* parent = nullptr) : Component(parent) {}
  ~NewMachinesController() override { EndLife(); }

 private:
  void Awake() override;
  engine::Routine ShowAll();
  void Show();
  void Play();
  bool IsWanted(int gameId) const;
  bool IsSeen() const;
  engine::Routine GoTo(int gameId);

  std::deque<login::SlotsGame> m_waiting;
  std::string m_bundle;
  bool m_isShowing = false, m_isClosed = false;
  double m_end = 0;  // until when the card is shown

  bool m_hasRoom = true, m_isShown = false, m_isRemote = false;
  QString m_picture, m_title;
  int m_size = 0;
  double m_progress = -1;
};

}  // namespace slots
