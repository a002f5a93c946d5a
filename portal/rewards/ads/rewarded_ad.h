#pragma once
#include <functional>
#include <string>

#include "engine/app.h"

namespace portal {

// The rewarded videos of one screen: shows them, reports each step to the analytics, and tells how each has ended,
// once. Goes with its screen.
class RewardedAd : public engine::Piece {
 public:
  enum class Ending { Rewarded, Dismissed, DisplayFailed, LoadFailed };

  // The placement names the screen to the advertisers.
  explicit RewardedAd(std::string placement);

  bool IsReady() const;
  void Preload() const;  // if none is ready

  // Not while another one is on.
  void Show(std::function<void(Ending)> ended);
  bool IsShowing() const { return bool(m_ended); }

 private:
  template <class Event>
  void Track(const std::string& meta = {}) const;
  template <class Event>
  void End(Ending how, const std::string& meta = {});

  const std::string m_placement;
  const std::string m_id;  // the same for all videos of the screen
  std::function<void(Ending)> m_ended;
  bool m_isDisplayed = false;
};

}  // namespace portal
