#pragma once
#include <QtCore/QVariantList>

#include "diagnostics/tools/game_console.h"
#include "engine/latest.h"
#include "jogodobicho/state.h"
#include "quillongames/api/game/jogodobicho/jogodobicho.rpc.h"
#include "tables/frame/table_of.h"
#include "tables/service/by_itself.h"

namespace jogodobicho {

// The room of jogo do bicho: how the player's bets are filled, sent and repeated, and what is seen of the draws.
class BichoController : public tables::TableOf<State> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isAtDrum MEMBER m_isAtDrum NOTIFY changed)  // otherwise at the animals
  // Bets are taken until then, or again; another number starts the clock anew.
  Q_PROPERTY(int clock MEMBER m_clock NOTIFY changed)
  Q_PROPERTY(double secondsLeft MEMBER m_secondsLeft NOTIFY changed)
  Q_PROPERTY(double secondsInAll MEMBER m_secondsInAll NOTIFY changed)
  Q_PROPERTY(qlonglong jackpot MEMBER m_jackpot NOTIFY changed)
  Q_PROPERTY(bool isHot MEMBER m_isHot NOTIFY changed)
  Q_PROPERTY(bool isOpen MEMBER m_isOpen NOTIFY changed)

  Q_PROPERTY(int mode MEMBER m_mode NOTIFY changed)  // so many animals less one; then tens, hundreds, thousands
  Q_PROPERTY(QStringList modes READ Modes CONSTANT)  // text keys
  Q_PROPERTY(bool hasMenu MEMBER m_hasMenu NOTIFY changed)
  Q_PROPERTY(bool hasNumberMenu MEMBER m_hasNumberMenu NOTIFY changed)
  Q_PROPERTY(int missing MEMBER m_missing NOTIFY changed)  // animals or digits of the bet being filled
  Q_PROPERTY(qlonglong best MEMBER m_best NOTIFY changed)  // hundredths of the stake that such a bet can win
  Q_PROPERTY(qlonglong stake MEMBER m_stake NOTIFY changed)
  Q_PROPERTY(bool hasOtherStake MEMBER m_hasOtherStake NOTIFY changed)
  Q_PROPERTY(bool isAuto READ IsAuto NOTIFY changed)

  // id, slots, animals, digits, stake, prize, isFilling, isPending: those that have won come first.
  Q_PROPERTY(QVariantList bets MEMBER m_bets NOTIFY changed)
  Q_PROPERTY(QVariantList chosen MEMBER m_chosen NOTIFY changed)  // animals of the bet being filled
  Q_PROPERTY(QVariantList stakes MEMBER m_stakes NOTIFY changed)  // mine on each animal, from the first on
  Q_PROPERTY(QVariantList draws MEMBER m_draws NOTIFY changed)    // place, number, animal: the newest first

  Q_PROPERTY(int held MEMBER m_held NOTIFY changed)  // the animal of which more is told; 0: none
  Q_PROPERTY(QString endings MEMBER m_endings NOTIFY changed)
  Q_PROPERTY(qlonglong prize MEMBER m_prize NOTIFY changed)            // of this match, until it has been seen
  Q_PROPERTY(qlonglong wonJackpot MEMBER m_wonJackpot NOTIFY changed)  // the same
  Q_PROPERTY(bool hasPaytable MEMBER m_hasPaytable NOTIFY changed)
  Q_PROPERTY(QVariantList paytable READ Paytable CONSTANT)  // animals, hits, ordered, times

 public:
  explicit BichoController(QObject* parent = nullptr) : TableOf(parent) {}

 private:
  // One of mine, from the first touch on. The portal knows it when the state holds it.
  struct Mine {
    std::string Id;
    rules::jogodobicho::Bet Is = {};
    int Missing = 0;
    int64_t Stake = 0;
    std::optional<std::string> Asked = {};  // the match that it was sent to: once, since each time may cost
    std::optional<std::string> Match = {};  // that has taken it; its id may be empty
    bool IsTold = false, IsAutomatic = false;
    bool IsInDoubt = false;  // the line broke before it was known whether the portal has taken it
  };

  void Awake() override;
  void Shows() override;
  void HearOfMatch(const tables::Any& event) override;
  void AskForTable(engine::Reply<tables::SyncData> reply) override;
  bool AsksToLeave() const override;
  const char* FreeExit() const override { return PaidExit(); }  // a bet is on its way
  const char* LostExit() const override;
  Teller TellsMatches() const override { return Teller::Game; }
  bool HasEnded() const override { return Now().IsCounted.Is; }

  void StartClock(double seconds);
  void ComeBack();
  void BeginMatch();
  void CloseBets();
  void EndMatch();
  void PutBetsAway();
  bool CanPayAll();
  void TakeBet(const PlacedBetEvent& event);
  void TakeCharge(const PlayerCashChargedEvent& event);
  void CountPrizes();
  engine::Routine TellMissed(int64_t prize);
  void GoToDrum(bool isAtDrum);
  engine::Routine OpenBets();
  void SendWaiting(bool areRepeated);
  bool IsAuto() const { return m_byItself.IsOn(); }
  void TellAuto();

  bool IsOnNumbers() const { return m_mode >= 5; }
  void ChangeMode(int mode);
  void Step(int by);
  bool TakesBets() const { return !IsWatching() && IsInStep() && (m_isOpen || !m_isIn); }
  void Pick(int animalOrDigit);
  diagnostics::GameConsoleErrors PlaceRandomBet(const std::vector<std::string>& words);
  void Hold(int animal);
  void Send(const Mine& bet);
  void Ask(const Mine& bet);
  void Taken(const std::string& id);
  void Refused(const std::string& id, const std::string& error);
  void Remove(const std::string& id);
  bool IsTaken(const Mine& bet) const { return bet.Match || Now().Bets.contains(bet.Id); }
  int64_t Pending() const;
  int64_t ChipsLeft() const;  // after all that waits to be sent
  void Tell(const char* key);
  void ShowBets();

  static QStringList Modes();
  static QVariantList Paytable();
  std::string NewId();

  std::vector<Mine> m_mine;
  engine::Latest m_opening, m_telling;
  tables::ByItself m_byItself{*this, [this] { TellAuto(); }};
  int64_t m_pendingJackpot = 0;     // to be told
  portal::Purse::Share m_jackpots;  // until then they are owed
  QString m_client;
  std::string m_counted;  // the last match of which I know what I have won
  int m_lastId = 0;
  bool m_isIn = false;  // I have bets in the match whose draws run, or watch it

  bool m_isAtDrum = false, m_isHot = false, m_isOpen = false, m_hasMenu = false, m_hasNumberMenu = false,
       m_hasPaytable = false, m_hasOtherStake = false;
  int m_clock = 0, m_mode = 0, m_missing = 1, m_held = 0;
  double m_secondsLeft = 0, m_secondsInAll = 1;
  qlonglong m_jackpot = 0, m_stake = 0, m_best = 0, m_prize = 0, m_wonJackpot = 0;
  QVariantList m_bets, m_chosen, m_stakes, m_draws;
  QString m_endings;
};

}  // namespace jogodobicho
