#pragma once
#include <string>

#include "localportal/accounts/accounts.h"
#include "quillongames/api/login/errors.pb.h"
#include "quillongames/api/login/login.pb.h"

// What the calls that open an account share.
namespace localportal {

// A refusal that names its error code, by which the client knows the cause.
Refusal Refuse(quillongames::api::login::ErrorCode code);

// A new account, which is spoken to in the language of its device.
Account Newcomer(Portal& portal, const std::string& name, bool isGuest, const std::string& language);

// The answer to a sign-in that succeeded: a new token, and all that each domain tells of the player. The account knows
// the device from now on.
quillongames::api::login::LoginResponse SignIn(Portal& portal, const Account& account,
                                               const quillongames::api::login::Device& device, bool isNew);

// A guest's name and password are made from the device's identifier; together they prove the guest.
std::string GuestProof(const std::string& username, const std::string& password);
constexpr const char* GuestProvider = "guest";

// Who the person is that a token of Google proves; empty if it doesn't say.
std::string NameInToken(const std::string& token);

// What a new account's data must be like. None if all is well.
std::optional<quillongames::api::login::ErrorCode> FaultIn(Accounts& accounts, const std::string& username,
                                                           const std::string& password, const std::string& email);

}  // namespace localportal
