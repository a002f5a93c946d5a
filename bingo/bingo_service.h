#pragma once
#include "bingo/bingo_client.h"

namespace bingo {

// The app's own place at the bingo server, for whoever is signed in at the portal.
class BingoService : public engine::Service {
 public:
  void Enter();
  void Exit() { Client.Exit(); }

  BingoClient Client{Get<BingoBus>()};
};

}  // namespace bingo
