#pragma once
#include "localportal/accounts/accounts.h"
#include "localportal/videobingo/round.h"
#include "quillongames/api/videobingo/video_bingo.pb.h"

namespace localportal {

// The machine that each player has for themselves. It keeps what makes a match: two seeds, the stake, and what the
// player chose. Whatever is asked for again gets the same answer, and costs nothing.
class VideoBingo {
 public:
  explicit VideoBingo(Portal& portal);

  static constexpr const char* MachineId = "SaturdayNight";

  quillongames::api::videobingo::Machine Machine(const Account& who);
  // With the cards of the player's match `parent`, or with new ones.
  quillongames::api::videobingo::Match Deal(const Account& who, const std::string& parent);
  // The match that a newcomer is led through.
  quillongames::api::videobingo::Match DealFirst(const Account& who);
  bool IsTaught(const Account& who);
  void SetTaught(const Account& who);
  Answer<quillongames::api::videobingo::PlayMatchResponse> Play(
      const Account& who, const quillongames::api::videobingo::PlayMatchRequest& request);
  // The extra ball at this position; 0 takes it from the drum.
  Answer<quillongames::api::videobingo::ExtraBallResponse> Extra(const Account& who, const std::string& match,
                                                                 uint32_t position, uint32_t number);
  Answer<quillongames::api::videobingo::CollectResponse> Collect(const Account& who, const std::string& match);
  Answer<quillongames::api::videobingo::SyncResponse> Sync(const Account& who, const std::string& match);

  rules::Chance Seeds;  // a test may set it

 private:
  struct Kept;
  struct Telling;
  std::optional<Kept> Find(const Account& who, const std::string& match);
  quillongames::api::videobingo::Match Keep(const Account& who, uint64_t cards, uint64_t draw, bool isFirst);
  // With the match that was played last.
  std::pair<videobingo::BonusBar, std::string> BarOf(const Account& who);
  // Pays what the player is told of now. The new balance.
  uint64_t Settle(const Account& who, const Telling& told);
  uint64_t Balance(const Account& who);

  Accounts& m_accounts;
  Database& m_database;
};

}  // namespace localportal
