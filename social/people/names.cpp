#include "social/people/names.h"

#include <QtCore/QString>

#include "shell/notices/toast.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace social {

std::string TitleCase(std::string_view name) {
  const QString text = QString::fromUtf8(name.data(), qsizetype(name.size()));
  const auto isInWord = [](QChar one) {
    return one.isLetterOrNumber() || one.isMark() || one.isSurrogate() || one == u'\'' || one == u'’';
  };
  QString title;
  for (qsizetype begin = 0; begin < text.size();) {
    qsizetype end = begin;
    while (end < text.size() && isInWord(text[end]) == isInWord(text[begin])) ++end;
    const QString piece = text.mid(begin, end - begin);
    title += piece == piece.toUpper() ? piece : piece.left(1).toUpper() + piece.mid(1).toLower();
    begin = end;
  }
  return title.toStdString();
}

std::string NameOfRoom(const std::string& room) {
  const auto known = shell::MobileLocalization::Get("ROOM_" + QString::fromStdString(room).toUpper().toStdString());
  return known.empty() ? room : known;
}

std::string PictureOf(std::string address, std::string_view size) {
  constexpr std::string_view Place = "{size}";
  if (const size_t at = address.find(Place); at != address.npos) address.replace(at, Place.size(), size);
  return address;
}

void Tell(const char* key, bool isGood, const std::string& name) { shell::Toast(key, isGood, TitleCase(name)); }

void TrackDeed(const std::string& action) {
  engine::App::Current().Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      action, telemetry::TriggerType::User);
}

}  // namespace social
