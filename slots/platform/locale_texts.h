#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QObject>
#include <QtCore/QVariant>
#include <map>

#include "engine/routine.h"
#include "engine/signal.h"
#include "shell/texts/text_table.h"
#include "slots/platform/account_calls.h"

namespace slots {

// Texts that the platform tells, in the player's language: each machine may have its own. What it doesn't tell, the app
// knows itself. In QML use MachineTexts.
class LocaleTexts : public engine::Service {
 public:
  static constexpr int32_t Common = -1;

  LocaleTexts();
  void Take(const GetLocaleTexts::Answer& told);
  // By the machine's GameId.
  std::string Find(int32_t machine, const std::string& key, const std::vector<shell::TextArgument>& arguments) const;

  engine::Signal<> OnChanged;

 private:
  engine::Routine FollowLanguage();

  std::map<int32_t, shell::TextTable> m_texts;
  bool m_isFollowing = false;
};

// LocaleTexts as MachineTexts.qml reaches them.
class MachineTranslator : public QObject, public engine::Piece {
  Q_OBJECT
  QML_ELEMENT
  QML_SINGLETON
  Q_PROPERTY(int version MEMBER m_version NOTIFY changed)

 public:
  MachineTranslator();
  ~MachineTranslator() override { EndLife(); }
  Q_INVOKABLE QString find(int machine, const QString& key, const QVariantList& arguments) const;

 Q_SIGNALS:
  void changed();

 private:
  int m_version = 0;
};

}  // namespace slots
