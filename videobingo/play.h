#pragma once
#include "quillongames/api/videobingo/video_bingo.rpc.h"
#include "rules/refusals.h"
#include "tables/service/wager.h"

namespace videobingo {

namespace wire = quillongames::api::videobingo;

// Plays match after match at one machine, with a screen or without. After a call whose outcome isn't known, the next
// one asks for the same again.
class Play : public engine::Piece {
 public:
  ~Play() { EndLife(); }

  void AskMachines(engine::Reply<wire::GetMachinesResponse> reply);
  // A match with the cards of the last one, or with new ones.
  engine::Answer<wire::GetMatchResponse> Deal(const std::string& machine, bool hasNewCards);
  void TakeDealt(const wire::Match& match);
  // For so many chips on each of these cards.
  engine::Answer<wire::PlayMatchResponse> Start(int64_t bet, const std::vector<uint32_t>& cards);
  // The next extra ball for this price; a lucky one gets the number that the player wants.
  engine::Answer<wire::ExtraBallResponse> Extra(int64_t price, uint32_t number = 0);
  engine::Answer<wire::CollectResponse> Collect();

  // Of a match that is over: its cards and first balls, or what it has brought.
  void AskPast(const std::string& match, engine::Reply<wire::SyncResponse> reply);
  void CollectPast(const std::string& match, engine::Reply<wire::CollectResponse> reply);

  // Whether there is a match that can be played.
  bool HasMatch() const { return m_isFresh; }
  const std::string& MatchId() const { return m_match; }
  uint32_t Extras() const { return m_extras; }
  // The price of the next ball, as the portal has told it.
  int64_t Price() const { return m_price; }
  bool IsStartInDoubt() const { return m_start.IsInDoubt(); }
  bool IsBallInDoubt() const { return m_extra.IsInDoubt() || m_wild.IsInDoubt(); }

  // Whether the portal has refused for lack of chips.
  template <class T>
  static bool IsTooDear(const engine::Result<T>& answer) {
    return rules::refusals::Says(answer.Error, rules::refusals::TooFewChips);
  }

 private:
  void SetPrice(uint64_t told);

  std::string m_match;
  bool m_isFresh = false;
  uint32_t m_extras = 0;
  int64_t m_price = 0;
  tables::Wager<rpc::VideoBingo::PlayMatch> m_start;
  tables::Wager<rpc::VideoBingo::ExtraBall> m_extra;
  tables::Wager<rpc::VideoBingo::WildBall> m_wild;
};

}  // namespace videobingo
