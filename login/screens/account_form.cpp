#include "login/screens/account_form.h"

#include <algorithm>

#include "login/account_problem.h"
#include "shell/texts/text_table.h"

namespace login {
namespace {

using engine::Status, shell::operator""_text;

constexpr double SecondsOfErrors = 5;

}  // namespace

void AccountForm::Awake() {
  for (const char* field : {Username, Password, RepeatPassword, Email})
    OnText(std::string("INP_") + field, [this, field](const std::string& text) {
      m_wasTyped = true;
      Fill(field, text);
    });
}

bool AccountForm::IsWritten() const {
  const auto isFilled = [](const QVariant& text) { return !text.toString().isEmpty(); };
  return m_wasTyped && std::any_of(m_texts.begin(), m_texts.end(), isFilled);
}

std::string AccountForm::Text(const char* field) const {
  return m_texts.value(field).toString().trimmed().toStdString();
}

void AccountForm::Fill(const char* field, const std::string& text) {
  m_texts[field] = QString::fromStdString(text);
  Q_EMIT changed();  // also if the text is as before: the field may show another
}

void AccountForm::KeepBlanksOutOf(std::initializer_list<const char*> fields) {
  for (const char* field : fields)
    OnText(std::string("INP_") + field, [this, field](std::string text) {
      if (std::erase(text, ' ')) Fill(field, text);
    });
}

void AccountForm::ShowError(const char* field, const char* textKey) {
  m_errors[field] = textKey;
  Q_EMIT changed();
  m_resetting.Stop();
  m_resetting = ResetErrorsLater();
}

bool AccountForm::ShowLostConnection(Status code) {
  const bool isLost = IsLineLost(code);
  if (isLost) ShowError(Whole, "SIGN_IN_NO_CONNECTION"_text);
  return isLost;
}

void AccountForm::ResetErrors() { Set(m_errors, QVariantMap()); }

engine::Routine AccountForm::ResetErrorsLater() {
  co_await engine::RealSeconds(SecondsOfErrors);
  ResetErrors();
}

}  // namespace login
