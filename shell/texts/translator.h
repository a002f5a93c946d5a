/*
 * Declares the singleton through which QML asks for texts and amounts. The property language
 * notifies through languageChanged, but the results of the invokable methods don't, so a binding
 * that calls them is renewed on a change only if it reads language as well.
 */
#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QObject>
#include <QtCore/QVariant>

#include "engine/app.h"
#include "shell/texts/text_table.h"

namespace shell {

// MobileLocalization as Texts.qml reaches it. Screens use Texts.
class Translator : public QObject, public engine::Piece {
  Q_OBJECT
  QML_ELEMENT
  QML_SINGLETON
  Q_PROPERTY(QString language READ Language NOTIFY languageChanged)

 public:
  Translator();
  // Ends the life here, while the members and both bases still exist.
  ~Translator() override { EndLife(); }

  QString Language() const;
  // What QML hands over, as texts take it.
  static std::vector<TextArgument> ToArguments(const QVariantList& values);
  Q_INVOKABLE QString find(const QString& key, const QVariantList& arguments) const;
  Q_INVOKABLE QString findOr(const QString& key, const QString& otherwise) const;
  Q_INVOKABLE QVariant pick(const QVariantMap& alternatives, const QVariant& otherwise) const;
  Q_INVOKABLE QString amount(double number, int decimals) const;
  Q_INVOKABLE QString shortAmount(double number) const;

 Q_SIGNALS:
  void languageChanged();
};

}  // namespace shell
