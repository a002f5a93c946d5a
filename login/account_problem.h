#pragma once
#include <string_view>

#include "engine/result.h"

namespace login {

// What the backend has against an account's data. Some of its services name the problem by code, others in words.
enum class AccountProblem {
  None,
  UserAlreadyExists,
  InvalidLogin,
  InvalidUsername,
  InvalidPassword,
  EmailAlreadyExists,
  InvalidEmail,
  TermsNotAccepted,
  InvalidToken,
  InvalidDevice,
  TooManyGuesses,
  Other,
};

// Reads a failure's text, for example "ERROR_CODE_USER_ALREADY_EXIST" or "user already exist"; None if it is empty.
AccountProblem ReadAccountProblem(std::string_view error);

// Whether nobody has answered, rather than refused. Cancelled is what a call ends with after its last try.
bool IsLineLost(engine::Status code);

// The key of the text that tells the player: "ERROR_CODE_INVALID_USERNAME", "ERROR_OTHER".
const char* TextKeyOf(AccountProblem problem);

}  // namespace login
