#pragma once
#include <set>

#include "diagnostics/tools/game_console.h"
#include "engine/component.h"
#include "shell/toolkit/list/scroll_rows.h"

namespace diagnostics {

// The console over the app: its log and its commands. Three fingers open it, or the key 1.
class GameConsoleView : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isOpened MEMBER m_isOpened NOTIFY changed)
  Q_PROPERTY(bool isListing MEMBER m_isListing NOTIFY changed)  // the commands, in place of the log
  Q_PROPERTY(QString input MEMBER m_input NOTIFY changed)
  Q_PROPERTY(QVariantList commands MEMBER m_commands NOTIFY changed)  // those that the input leaves
  Q_PROPERTY(shell::ScrollRows* messages READ Messages CONSTANT)
  // A row's text, for its height.
  Q_PROPERTY(int textWidth MEMBER m_textWidth NOTIFY changed)
  Q_PROPERTY(int textSize MEMBER m_textSize NOTIFY changed)

 public:
  using Component::Component;
  ~GameConsoleView() override { EndLife(); }
  shell::ScrollRows* Messages() { return &m_messages; }

 private:
  void Awake() override;
  void Update(double) override;
  void SetOpened(bool isOpened);
  void ShowMessages(bool isAnew);
  double ExpandedSize(const std::string& text) const;
  void Send();
  void Filter();

  bool m_isOpened = false, m_isListing = false;
  QString m_input;
  QVariantList m_commands;
  shell::ScrollRows m_messages;
  int m_textWidth = 1600, m_textSize = 26;
  uint64_t m_shown = 0;           // how many lines had come when they were shown last
  std::set<uint64_t> m_expanded;  // by their numbers
};

}  // namespace diagnostics
