#pragma once
#include <string>
#include <utility>
#include <vector>

namespace telemetry {

// An address that asks the app to play a game or to open a section, taken apart:
// "veltrajuegos://link?play=Bingo&subGame=Ballomar" or "veltrajuegos://link?open=bazar".
class DeepLink {
 public:
  enum class DeepLinkType { None, Play, Open, Support };

  static constexpr const char* DEEP_LINK_VALUE = "deep_link_value";  // what an outside address calls the app's link
  static constexpr const char* TARGET_URL = "target_url";            // … or this
  static constexpr const char* KEY_IS_FIRST_LAUNCH = "is_first_launch";
  static constexpr const char* KEY_HOME_LOBBY = "homelobby";
  static constexpr const char* KEY_PLAY = "play";
  static constexpr const char* KEY_OPEN = "open";
  static constexpr const char* KEY_TOKEN = "token";
  static constexpr const char* KEY_SUBGAME = "subGame";
  static constexpr const char* KEY_SUBLEVEL = "subLevel";
  static constexpr const char* KEY_RESET_PASSWORD = "reset_password";

  // The link lies in the second text; the first is what brought it, for example an address around it.
  DeepLink(std::string rawQuery, std::string uri);
  DeepLink(DeepLinkType type, std::string level1, std::string level2 = {});

  // A link with neither a game nor a section is none, nor is one that says a key twice.
  bool IsValid() const { return m_type != DeepLinkType::None; }
  DeepLinkType Type() const { return m_type; }
  const std::string& Level1() const { return m_level1; }  // the game or the section
  const std::string& Level2() const { return m_level2; }  // the machine or the part of it; may be empty
  const std::string& DeepLinkValue() const { return m_deepLinkValue; }
  const std::string& QueryRaw() const { return m_queryRaw; }

  bool IsResetPassword() const;
  // The token that allows a new password; empty if the link has none. Never logged.
  std::string GetToken() const;

  // For the log: without the token.
  std::string ToString() const;
  // Whether both lead to the same place, whatever the letters' case.
  bool operator==(const DeepLink& other) const;

 private:
  const std::string* Parameter(const char* key) const;

  DeepLinkType m_type = DeepLinkType::None;
  std::string m_queryRaw;
  std::string m_deepLinkValue;
  std::string m_level1;
  std::string m_level2;
  std::vector<std::pair<std::string, std::string>> m_parameters;
};

// The text with each password-reset token in it made unreadable, for the log.
std::string WithoutToken(const std::string& text);

}  // namespace telemetry
