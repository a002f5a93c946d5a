#pragma once
#include <QtCore/QVariantMap>
#include <initializer_list>
#include <optional>
#include <string>

#include "engine/component.h"
#include "engine/latest.h"
#include "engine/result.h"

namespace login {

// What a player writes into a screen of the sign-in, and what is wrong with it, each in the scene's FormField of that
// name. Errors go five seconds after the last one came; what was written stays.
class AccountForm : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantMap texts MEMBER m_texts NOTIFY changed)
  Q_PROPERTY(bool isWritten READ IsWritten NOTIFY changed)       // by the player, who would have to write it again
  Q_PROPERTY(QVariantMap errors MEMBER m_errors NOTIFY changed)  // keys of texts, or a blank: wrong, without a word

 public:
  static constexpr const char *Username = "Username", *Password = "Password", *RepeatPassword = "RepeatPassword",
                              *Email = "Email";
  static constexpr const char* Whole = "Whole";  // for what is wrong with no field alone

  using Component::Component;

  // Without the blanks around it.
  std::string Text(const char* field) const;
  void Fill(const char* field, const std::string& text);
  // Blanks vanish from these fields as they are typed.
  void KeepBlanksOutOf(std::initializer_list<const char*> fields);

  void ShowError(const char* field, const char* textKey);
  // If an answer failed since there was none: says so, and returns true.
  bool ShowLostConnection(engine::Status code);
  void ResetErrors();

 protected:
  void Awake() override;

 private:
  bool IsWritten() const;
  engine::Routine ResetErrorsLater();

  QVariantMap m_texts, m_errors;
  bool m_wasTyped = false;
  engine::Latest m_resetting;
};

}  // namespace login
