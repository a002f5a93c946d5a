#pragma once
#include "engine/doors/web_view.h"
#include "portal/rewards/bets/bet_panel_controller.h"
#include "slots/platform/lobby_calls.h"
#include "tables/popups/after_shop.h"
#include "tables/service/by_itself.h"

namespace slots {

// Speaks with the page of a slot game that another company plays. What the page tells changes the player's chips and
// the bet panel below it; what the player presses there becomes a script in the page.
class WebSlotPage : public engine::Piece {
 public:
  // The token proves the player to the other company.
  WebSlotPage(engine::WebView& page, portal::BetPanelController& panel, std::string token);
  ~WebSlotPage() { EndLife(); }

  // It asks nobody before it stakes: what can't be seen must not play on.
  void Hide() { m_byItself.Switch(false); }

 private:
  using Fields = std::map<std::string, std::string>;
  void Hear(const engine::WebView::Message& message);
  void StartSpin(const Fields& told);
  void EndSpin(const Fields& told);
  void CountFreeSpins(const Fields& told);
  void SetFree(bool isFree);
  void ReadBets(int64_t bet);
  void TakeBets(const std::string& multipliers, int64_t bet);

  void Spin();
  engine::Routine RunSpin();
  void TellAuto();
  void ChangeBet(bool up, int from);
  bool IsLeapSeen() const;

  void Pay(int64_t stake);
  void SetChips(int64_t chips);
  void Learn(int64_t stake);
  engine::Routine AskLevel();
  engine::Routine AskFreeSpins(double later);
  engine::Routine EnableLater();
  void Run(const char* script, engine::Reply<std::string> said = {});
  std::optional<int64_t> NumberFrom(const char* script, const std::string& text) const;
  void Redraw();

  engine::WebView& m_page;
  portal::BetPanelController& m_panel;
  const std::string m_token;
  tables::AfterShop m_afterShop;
  tables::ByItself m_byItself{m_panel, [this] { TellAuto(); }};
  int64_t m_stake = 0;  // the last one; 0 before the first
  std::string m_nextRound;
  bool m_isPaytableShown = false, m_isSpinning = false, m_isAskingLevel = false;
  bool m_isLeaping = false;  // the page has yet to tell the bet at the other end
  double m_leapSeenAt = 0;
};

}  // namespace slots
