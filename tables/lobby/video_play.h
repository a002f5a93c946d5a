#pragma once
#include <optional>

#include "engine/latest.h"
#include "portal/rewards/ads/rewarded_ad.h"
#include "quillongames/api/liveops/operation.pb.h"

namespace tables {

// A video that pays the stake of one play, if the portal offers that for the game.
class VideoPlay : public engine::Piece {
 public:
  // Hears when the offer has been read anew: who has won or lost may get another one, or none.
  VideoPlay(const std::string& gameId, quillongames::api::liveops::GameType type, std::function<void()> renewed);
  ~VideoPlay() { EndLife(); }

  // The stake that it pays; 0 if there is no offer.
  uint32_t Stake() const;
  // Calls back with the stake once it is the player's. Nothing happens if no video comes within seconds.
  using Paid = std::function<void(uint32_t stake)>;
  void Show(Paid paid);

 private:
  using Offer = quillongames::api::liveops::WatchVideoToPlay;
  static uint32_t StakeOf(const Offer& offer);
  engine::Routine ShowWhenReady(Paid paid);
  engine::Routine Claim(Offer offer, Paid paid);
  engine::Routine Renew();

  const quillongames::api::liveops::GameType m_type;
  const std::function<void()> m_renewed;
  std::optional<Offer> m_offer;
  portal::RewardedAd m_ad;
  engine::Latest m_waiting;
};

}  // namespace tables
