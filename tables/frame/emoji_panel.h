#pragma once
#include <QtCore/QStringList>

#include "engine/component.h"

namespace tables {

// How often a player may send emoji: after each there is a pause, and after three within ten seconds a longer one.
class EmojiPace {
 public:
  static constexpr double Cooldown = 2, SpamWindow = 10, SpamCooldown = 5;
  static constexpr int SpamQuantity = 3;

  void Sent();
  void Pass(double seconds);
  bool IsBlocked() const { return m_cooldown > 0 || m_spamCooldown > 0; }
  // What is left of the pause, from 1 to 0.
  double Left() const { return m_spamCooldown > 0 ? m_spamCooldown / SpamCooldown : m_cooldown / Cooldown; }

 private:
  double m_cooldown = 0, m_spamCooldown = 0;
  int m_sent = 0;       // within the window that is open, if there is one
  double m_window = 0;  // its age, pauses not counted
};

// The emoji beside the player's own face. What they choose appears over their seat when the portal has sent it round.
class InGamePlayerEmojiPanel : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QStringList emojis READ Emojis CONSTANT)
  Q_PROPERTY(bool isOpen MEMBER m_isOpen NOTIFY changed)
  Q_PROPERTY(double blocked MEMBER m_blocked NOTIFY changed)      // what is left of a pause, from 1 to 0
  Q_PROPERTY(bool isRefusing MEMBER m_isRefusing NOTIFY changed)  // says that there is one

 public:
  explicit InGamePlayerEmojiPanel(QObject* parent = nullptr) : Component(parent) {}
  static QStringList Emojis();

 private:
  void Awake() override;
  void Update(double seconds) override;
  void OpenClosePanel();
  void SendEmojiMessage(const std::string& code);
  engine::Routine Refuse();

  EmojiPace m_pace;
  bool m_isOpen = false, m_isRefusing = false;
  double m_blocked = 0;
};

}  // namespace tables
