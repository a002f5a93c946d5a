#include "bingo/small/small_slot_controller.h"

#include "bingo/company/bingo_company.h"
#include "rules/small_games.h"
#include "shell/notices/toast.h"

namespace bingo {

using rules::bingo::SmallSlot;
using shell::operator""_text;

namespace {

constexpr const char* Figures[] = {"cherries", "lemon", "watermelon", "grapes", "clover", "bell", "lucky-seven"};
constexpr double FirstLands = 1.2, OthersLand = 0.5, BetweenSpins = 1;

}  // namespace

void SmallSlotController::Awake() {
  On("BTN_SmallLever", [this] { Play(); });
  On("BTN_SmallPays", [this] { Track("minigames-slots-info"); });
  OnToggle("TGL_SmallAuto", [this](bool isOn) { Track("minigames-slots-auto", {{"auto", isOn ? "true" : "false"}}); });
  Get<BingoBus>().On<rules::bingo::MiniGamesResponse>(this, [this](const auto& told) { m_playing = Land(told); });
  Get<BingoBus>().On<OnBingoChanged>(this, [this](const auto&) {
    if (m_landed == 0 && !IsPlaying()) m_playing = Land({});  // refused in other words
  });
  SmallGameController::Awake();
}

void SmallSlotController::ChangeBet(int by) {
  const int64_t before = m_chosen;
  SmallGameController::ChangeBet(by);
  if (m_chosen != before) Track("minigames-slots-bet-changed", {{"bet", std::to_string(m_chosen)}});
}

const SmallGames::Game* SmallSlotController::Told() const { return &Get<BingoCompany>().Games.Slot; }

bool SmallSlotController::IsPlaying() const { return m_isLanding || Client().IsAsking<rules::bingo::Spin>(); }

std::vector<SmallPay> SmallSlotController::Pays() const {
  std::vector<SmallPay> rows;
  for (const int count : {3, 2})
    for (int figure = 7; figure > (count == 3 ? 0 : 3); --figure) {
      SmallSlot::Figures figures = {figure, figure, count == 3 ? figure : 0};
      const auto outcome = SmallSlot::OutcomeOf(figures);
      rows.push_back({.pictures = std::vector<std::string>(size_t(count), Figures[figure - 1]),
                      .brings = outcome.Is == SmallSlot::Experience ? "BINGO_SMALL_POINTS"_text
                                : outcome.Is == SmallSlot::FreeSpin ? "BINGO_SMALL_GIFT"_text
                                                                    : "",
                      .sum = m_bet * outcome.Times});
    }
  return rows;
}

void SmallSlotController::Play() {
  auto& game = Get<BingoCompany>().Games.Slot;
  if (IsPlaying() || !Stake(game) || !Client().Ask(rules::bingo::Spin{game.Staked})) return;
  const int64_t bet = game.Staked;
  Track("minigames-slots-spin", {{"bet", std::to_string(bet)}});
  m_win = m_points = 0;
  m_landed = 0;
  m_hasPays = false;
  Sound("lever");
  Sound("reel-start");
  Refresh();
}

engine::Routine SmallSlotController::Land(rules::bingo::MiniGamesResponse told) {
  m_isLanding = true;
  for (size_t reel = 0; reel < told.spin.size() && reel < 3; ++reel) {
    co_await engine::Seconds(reel ? OthersLand : FirstLands);
    const size_t figure = told.spin[reel].empty() ? std::string::npos : SmallSlot::Letters.find(told.spin[reel][0]);
    if (figure != std::string::npos) m_figures[qsizetype(reel)] = int(figure);
    m_landed = int(reel) + 1;
    Sound("reel-stop" + std::to_string(m_landed));
    Refresh();
  }
  m_landed = 3;
  if (told.spin.empty()) {
    m_byItself.Switch(false);
    shell::Toast("BINGO_SMALL_REFUSED"_text, false);
  }
  const auto& prize = told.prize;
  std::vector<SmallPrize> prizes;
  if (prize.rangeName == "jackpot") {
    m_win = prize.prize;
    prizes.push_back({SmallPrize::Jackpot, prize.prize});
  } else if (prize.rangeName == "experience") {
    m_points = prize.prize;
  } else if (prize.rangeName == "freeSpins") {
    prizes.push_back({SmallPrize::Gift, prize.prize, told.personToGift});
  } else if (prize.rangeName.find("range") != std::string::npos) {
    m_win = prize.prize;
  } else if (!prize.rangeName.empty()) {
    Track("minigames-slots-prize", {{"prizeID", prize.rangeName}});
  }
  if (!prizes.empty()) {
    Refresh();
    co_await engine::Seconds(0.4);
    m_showing = ShowPrizes(prizes);
    co_await engine::When([this] { return !m_showing.IsRunning(); });
    if (prizes[0].Is == SmallPrize::Gift) Client().Ask(rules::bingo::GiveFreeSpins{told.personToGift, told.giftID});
  } else if (m_win + m_points > 0) {  // the sign above the reels says it
    Sound(m_win > 0 ? "prize" : "chime");
    Refresh();
    co_await engine::Seconds(1.2);
  }
  // Whoever lets free spins play by themselves hasn't asked for paid ones.
  if (const auto& slot = Get<BingoCompany>().Games.Slot; slot.Staked == 0 && slot.Free == 0) m_byItself.Switch(false);
  if (IsAutomatic()) {
    co_await engine::Seconds(BetweenSpins);
    co_await m_byItself.Next(0, [this] {
      m_isLanding = false;
      Play();
    });
  }
  m_isLanding = false;
  Refresh();
}

}  // namespace bingo
