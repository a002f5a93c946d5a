#include "login/account_problem.h"

#include <gtest/gtest.h>

using login::AccountProblem;

TEST(AccountProblem, IsReadFromCodesAndFromWords) {
  struct Case {
    const char* Error;
    AccountProblem Problem;
    const char* TextKey;
  };
  for (const auto& [error, problem, textKey] : std::initializer_list<Case>{
           {"AlreadyExists: ERROR_CODE_USER_ALREADY_EXIST", AccountProblem::UserAlreadyExists,
            "ERROR_CODE_USER_ALREADY_EXIST"},
           {"AlreadyExists: user already exist", AccountProblem::UserAlreadyExists, "ERROR_CODE_USER_ALREADY_EXIST"},
           {"mail already exist", AccountProblem::EmailAlreadyExists, "ERROR_CODE_EMAIL_ALREADY_EXIST"},
           {"ERROR_CODE_EMAIL_ALREADY_EXIST", AccountProblem::EmailAlreadyExists, "ERROR_CODE_EMAIL_ALREADY_EXIST"},
           {"ERROR_CODE_INVALID_TOKEN", AccountProblem::InvalidToken, "ERROR_CODE_INVALID_TOKEN"},
           {"ResourceExhausted: too many guesses; wait some minutes", AccountProblem::TooManyGuesses,
            "TOO_MANY_GUESSES"},
           {"Unavailable: no route", AccountProblem::Other, "ERROR_OTHER"},
           {"", AccountProblem::None, "ERROR_OTHER"},
       }) {
    EXPECT_EQ(login::ReadAccountProblem(error), problem) << error;
    EXPECT_STREQ(login::TextKeyOf(problem), textKey) << error;
  }
}
