#include "bingo/small/small_game_controller.h"

#include <algorithm>

#include "bingo/company/bingo_company.h"
#include "bingo/names.h"
#include "core/navigation.h"
#include "engine/doors/analytics.h"
#include "shell/for_qml.h"
#include "shell/texts/text_table.h"
#include "shell/toolkit/player/player_name.h"
#include "tables/frame/table_sounds.h"
#include "tables/pieces/stakes.h"

namespace bingo {

using shell::operator""_text;

void SmallGameController::Awake() {
  m_potTitle = QString::fromLatin1("MINIGAME_JACKPOT"_text);
  On("BTN_SmallPlay", [this] { Play(); });
  On("BTN_LessSmall", [this] { ChangeBet(-1); });
  On("BTN_MoreSmall", [this] { ChangeBet(1); });
  On("BTN_SmallPays", [this] { Set(m_hasPays, !m_hasPays); });
  On("BTN_SmallGift", [this] { m_isGiven = true; });
  OnToggle("TGL_SmallAuto", [this](bool isOn) { m_byItself.Switch(isOn); });
  Get<BingoBus>().On<OnBingoChanged>(this, [this](const auto&) { Refresh(); });
  if (const auto* told = Told()) m_bets = told->Bets;
  if (!m_bets.empty()) m_chosen = m_bets.front();
  std::ranges::sort(m_bets);  // for less and more
  Refresh();
}

BingoClient& SmallGameController::Client() const { return Get<BingoService>().Client; }

int64_t SmallGameController::Bet() const {
  const auto* told = Told();
  return told ? told->WorthOf(m_chosen) : m_chosen;
}

void SmallGameController::Refresh() {
  bool isFree = false;
  if (const auto* told = Told()) {
    m_pot = told->Pot.jackpot;
    m_isHot = told->Pot.hotJackpot;
    m_freePlays = told->Free;
    isFree = m_freePlays > 0;
    m_freeFrom = QString::fromStdString(told->From);
  }
  m_isBusy = IsPlaying();
  m_bet = Bet();
  m_hasLess = !isFree && tables::NextOf(m_bets, m_chosen, -1) != m_chosen;
  m_hasMore = !isFree && tables::NextOf(m_bets, m_chosen, 1) != m_chosen;
  m_pays = shell::ForQml(Pays());
  Q_EMIT changed();
}

void SmallGameController::ChangeBet(int by) {
  if (m_isBusy) return;
  m_chosen = tables::NextOf(m_bets, m_chosen, by);
  Refresh();
}

bool SmallGameController::Stake(SmallGames::Game& game) {
  if (m_bets.empty() && game.Free == 0) return false;  // the server has not said yet what may be staked
  const int64_t cost = game.CostOf(m_chosen);
  if (Client().Account().Chips() >= cost) {
    game.Staked = cost;
    return true;
  }
  m_byItself.Switch(false);
  Track("minigames-slots-no-chips");
  Get<core::INavigationService>().LoadScene(core::SceneUtils::OutOfChipsPopupScene);
  Refresh();
  return false;
}

engine::Routine SmallGameController::ShowPrizes(std::vector<SmallPrize> prizes) {
  static constexpr const char* kinds[] = {"jackpot", "chips", "experience", "gift"};
  std::ranges::stable_sort(prizes, {}, &SmallPrize::Is);
  for (const auto& prize : prizes) {
    const auto* receiver = Get<BingoCompany>().Users.Find(prize.For);
    m_isGiven = false;
    Set(m_prize,
        QVariantMap{{QStringLiteral("kind"), QString::fromLatin1(kinds[prize.Is])},
                    {QStringLiteral("amount"), qlonglong(prize.Amount)},
                    {QStringLiteral("isPlay"), !Told()},
                    {QStringLiteral("name"),
                     receiver ? QString::fromStdString(shell::PlayerName(prize.For, receiver->nickname)) : QString()}});
    Sound(prize.Is == SmallPrize::Experience || prize.Is == SmallPrize::Gift ? "chime" : "prize");
    if (prize.Is == SmallPrize::Gift)
      co_await engine::When([this] { return m_isGiven; });
    else
      co_await engine::Seconds(TIME_MESSAGE_TO_DESTROY);
  }
  Set(m_prize, QVariantMap());
}

void SmallGameController::Sound(const std::string& name) {
  if (Client().Account().User.preferences.sounds) Get<tables::GenericAudioManager>().Play(name);
}

void SmallGameController::Track(const std::string& event, std::map<std::string, std::string> values) {
  values["userID"] = Client().Account().User.ID;
  Get<engine::EngineAnalytics>().CustomEvent(event, {values.begin(), values.end()});
}

}  // namespace bingo
