#pragma once
#include <optional>

#include "engine/latest.h"
#include "portal/rewards/ads/rewarded_ad.h"
#include "quillongames/api/liveops/operation.pb.h"

namespace tables {

// A video that pays the stake of one play, if the portal offers that for the game.
class VideoPlay : public engine::Piece {
 public:
  VideoPlay(const std::string& gameId, quillongames::api::liveops::GameType type);
  ~VideoPlay() { EndLife(); }

  // The stake that it pays; 0 if there is no offer.
  uint32_t Stake() const;
  // Calls back once the chips are the player's. Nothing happens if no video comes within seconds.
  void Show(std::function<void()> paid);

 private:
  engine::Routine ShowWhenReady(std::function<void()> paid);
  void Claim(uint32_t stake, std::function<void()> paid);

  const quillongames::api::liveops::GameType m_type;
  std::optional<quillongames::api::liveops::WatchVideoToPlay> m_offer;
  portal::RewardedAd m_ad;
  engine::Latest m_waiting;
};

}  // namespace tables
