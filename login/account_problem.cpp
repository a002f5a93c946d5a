#include "login/account_problem.h"

#include "shell/texts/text_table.h"

namespace login {
namespace {

using shell::operator""_text;

struct Row {
  AccountProblem Problem;
  std::string_view Code, Words;
  const char* TextKey;
};
// The first row that a text holds a part of counts.
constexpr Row Rows[] = {
    {AccountProblem::InvalidLogin, "ERROR_CODE_INVALID_LOGIN", "invalid login", "ERROR_CODE_INVALID_LOGIN"_text},
    {AccountProblem::InvalidUsername, "ERROR_CODE_INVALID_USERNAME", "invalid username",
     "ERROR_CODE_INVALID_USERNAME"_text},
    {AccountProblem::InvalidPassword, "ERROR_CODE_INVALID_PASSWORD", "invalid password",
     "ERROR_CODE_INVALID_PASSWORD"_text},
    {AccountProblem::EmailAlreadyExists, "MAIL_ALREADY_EXIST", "mail already exist",
     "ERROR_CODE_EMAIL_ALREADY_EXIST"_text},
    {AccountProblem::UserAlreadyExists, "ERROR_CODE_USER_ALREADY_EXIST", "already exist",
     "ERROR_CODE_USER_ALREADY_EXIST"_text},
    {AccountProblem::InvalidEmail, "ERROR_CODE_INVALID_EMAIL", "invalid email", "ERROR_CODE_INVALID_EMAIL"_text},
    {AccountProblem::TermsNotAccepted, "ERROR_CODE_TERMS_NOT_ACCEPTED",
     "terms and conditions required for registration", "ERROR_CODE_TERMS_NOT_ACCEPTED"_text},
    {AccountProblem::InvalidToken, "ERROR_CODE_INVALID_TOKEN", "invalid token", "ERROR_CODE_INVALID_TOKEN"_text},
    {AccountProblem::InvalidDevice, "ERROR_CODE_INVALID_DEVICE_ID", "invalid device id", "ERROR_OTHER"_text},
    {AccountProblem::TooManyGuesses, "ResourceExhausted", "too many guesses", "TOO_MANY_GUESSES"_text},
};

}  // namespace

AccountProblem ReadAccountProblem(std::string_view error) {
  if (error.empty()) return AccountProblem::None;
  for (const auto& row : Rows)
    if (error.find(row.Code) != error.npos || error.find(row.Words) != error.npos) return row.Problem;
  return AccountProblem::Other;
}

bool IsLineLost(engine::Status code) {
  return code == engine::Status::Unavailable || code == engine::Status::DeadlineExceeded ||
         code == engine::Status::Cancelled;
}

const char* TextKeyOf(AccountProblem problem) {
  for (const auto& row : Rows)
    if (row.Problem == problem) return row.TextKey;
  return "ERROR_OTHER"_text;
}

}  // namespace login
