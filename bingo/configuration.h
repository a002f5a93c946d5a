#pragma once
#include <string>
#include <string_view>

#include "core/described.h"

namespace bingo {

// Where bingo is played and what is told there at sign-in. Two editions are packed with the app: a preference of the
// device chooses the one for staging. The setting "bingo" names another server.
struct Configuration {
  struct Authentication {
    std::string user_id, game_id, partner, computerId, authToken;
    FIELDS(user_id, game_id, partner, computerId, authToken)
    SECRETS(authToken)
  };
  struct GameServer {
    std::string prod_url, pre_url, devel_url;
    Authentication authentication;
    FIELDS(prod_url, pre_url, devel_url, authentication)
  };
  struct Sdk {
    GameServer gsconfig;
    std::string engine, flavour;
    FIELDS(gsconfig, engine, flavour)
  };
  Sdk zentrel_sdk;
  FIELDS(zentrel_sdk)

  // Comments between /* and */ are allowed. False if it can't be read.
  bool Read(std::string_view text);
  // By flavour: "prod", "dev", anything else means the one before production. Empty with another engine.
  std::string Url() const;

  static Configuration OfThisDevice();
};

}  // namespace bingo
