#pragma once
#include <QtCore/QVariantList>
#include <QtQuick/QQuickItem>
#include <optional>

#include "engine/component.h"
#include "engine/latest.h"
#include "login/klavion/klavion_service.h"
#include "shell/popup/news.h"
#include "slots/machine/guided_spins.h"
#include "slots/machine/look.h"
#include "slots/machine/outcome.h"
#include "slots/machine/play.h"
#include "slots/machine/reels_on_screen.h"
#include "slots/machine/sounds.h"
#include "slots/machine/symbol_player.h"
#include "slots/wins/slots_win_controller.h"
#include "tables/popups/after_shop.h"
#include "tables/service/by_itself.h"

namespace slots {

// A machine on the screen, the large one or a small one beside it. What it is lies in its state and in its look; here
// is only what happens when. Nothing is shared between two of them.
class MachineController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  // From whoever shows it
  Q_PROPERTY(bool isMini MEMBER m_isMini NOTIFY changed)
  Q_PROPERTY(QString tag MEMBER m_tag)  // ends the names of its controls, where there are several
  Q_PROPERTY(int opens MEMBER m_opens)  // a machine that opens by itself
  Q_PROPERTY(bool isHidden MEMBER m_isHidden WRITE SetHidden)  // it plays no further, unheard
  Q_PROPERTY(bool isSilent MEMBER m_isSilent WRITE SetSilent)
  Q_PROPERTY(bool isLeftHanded MEMBER m_isLeftHanded NOTIFY changed)
  Q_PROPERTY(QQuickItem* cells READ Cells WRITE SetCells)
  Q_PROPERTY(QQuickItem* wide READ Wide WRITE SetWide)

  // What it is
  Q_PROPERTY(bool isOpen MEMBER m_isOpen NOTIFY changed)
  Q_PROPERTY(bool isBroken MEMBER m_isBroken NOTIFY changed)  // it could not be opened
  Q_PROPERTY(int gameId MEMBER m_gameId NOTIFY opened)        // below 0 until it is open
  Q_PROPERTY(QString art MEMBER m_art NOTIFY opened)          // where its pictures lie
  Q_PROPERTY(QVariantMap look MEMBER m_shape NOTIFY opened)   // see ShapeOf
  Q_PROPERTY(QStringList pictures MEMBER m_pictures NOTIFY opened)
  Q_PROPERTY(QVariantList reels MEMBER m_views NOTIFY opened)
  Q_PROPERTY(QVariantList lines MEMBER m_lines NOTIFY opened)  // the row on each reel, from 0
  Q_PROPERTY(double loaded MEMBER m_loaded NOTIFY changed)

  // On the reels
  Q_PROPERTY(int rows MEMBER m_rows NOTIFY changed)                       // of the tallest reel
  Q_PROPERTY(QVariantList held MEMBER m_held NOTIFY changed)              // reel, row, picture and worth
  Q_PROPERTY(bool isDim MEMBER m_isDim NOTIFY changed)                    // all but what plays
  Q_PROPERTY(QVariantList shownLines MEMBER m_shownLines NOTIFY changed)  // numbers
  Q_PROPERTY(qlonglong amount MEMBER m_amount NOTIFY changed)             // what they win
  Q_PROPERTY(int amountRow MEMBER m_amountRow NOTIFY changed)             // where that covers least

  Q_PROPERTY(bool hasPaytable MEMBER m_hasPaytable NOTIFY changed)

  // How it is played
  Q_PROPERTY(bool isFree MEMBER m_isFree NOTIFY changed)  // a series of free spins, with its own world
  Q_PROPERTY(bool isOpened MEMBER m_isOpenedInSeries NOTIFY changed)
  Q_PROPERTY(bool hasWon MEMBER m_hasWon NOTIFY changed)
  Q_PROPERTY(bool isHostAway MEMBER m_isHostAway NOTIFY changed)  // it cheers elsewhere
  Q_PROPERTY(bool isPlaying MEMBER m_isPlaying NOTIFY changed)
  Q_PROPERTY(bool isTurning MEMBER m_isTurning NOTIFY changed)
  Q_PROPERTY(bool isInDoubt READ IsInDoubt NOTIFY changed)
  Q_PROPERTY(bool isTurbo MEMBER m_isTurbo NOTIFY changed)
  Q_PROPERTY(bool isAuto READ IsAuto NOTIFY changed)
  Q_PROPERTY(int autoCount MEMBER m_autoCount NOTIFY changed)
  Q_PROPERTY(bool isPanelAway MEMBER m_isPanelAway NOTIFY changed)
  Q_PROPERTY(bool isGuided READ IsGuided NOTIFY changed)
  Q_PROPERTY(bool mayBet READ MayBet NOTIFY changed)
  Q_PROPERTY(bool canPay READ CanPay NOTIFY changed)  // what the next spin takes, if it takes anything
  Q_PROPERTY(qlonglong stake MEMBER m_stake NOTIFY changed)
  Q_PROPERTY(int leaps MEMBER m_leaps NOTIFY changed)  // of the bet, from one end to the other
  Q_PROPERTY(qlonglong won MEMBER m_won NOTIFY changed)
  Q_PROPERTY(int wonLine MEMBER m_wonLine NOTIFY changed)      // 0 for all together
  Q_PROPERTY(int freeSpins MEMBER m_freeSpins NOTIFY changed)  // left in the series
  Q_PROPERTY(int freeSpinsInAll MEMBER m_freeSpinsInAll NOTIFY changed)
  Q_PROPERTY(qlonglong seriesWon MEMBER m_seriesWon NOTIFY changed)
  Q_PROPERTY(QVariantList jackpots MEMBER m_jackpots NOTIFY changed)
  Q_PROPERTY(QString notice MEMBER m_notice NOTIFY changed)  // "BIG", "MEGA", "JACKPOT", "LOST"
  Q_PROPERTY(qlonglong noticed MEMBER m_noticed NOTIFY changed)
  Q_PROPERTY(QString noticedName MEMBER m_noticedName NOTIFY changed)
  Q_PROPERTY(QVariantList missions MEMBER m_missions NOTIFY changed)  // text, and value from 0 to 1

 public:
  explicit MachineController(QObject* parent = nullptr) : Component(parent) {}
  ~MachineController() override { EndLife(); }

  static constexpr double KnownAt = 0.4;  // of what is loaded: the platform has told all
  // By the number that opens it; once. How it went comes back; the share of it that is done lies in `loaded`.
  engine::Routine Open(int gameId, engine::Reply<engine::Nothing> reply);

  const State& Now() const { return m_play.Now(); }
  const Look& Shape() const { return m_look; }
  bool IsPlaying() const { return m_isPlaying; }
  bool IsTurning() const { return m_isTurning; }
  bool IsOpen() const { return m_isOpen; }
  bool IsGuided() const { return m_guided != nullptr; }
  bool IsAuto() const { return m_byItself.IsOn(); }
  void StopAuto() { m_byItself.Switch(false); }
  double Loaded() const { return m_loaded; }
  void SetHidden(bool isHidden);
  void SetSilent(bool isSilent);

  // Plays a newcomer's spins from now on; without any the platform's again.
  void Guide(GuidedSpins* spins);
  int64_t Stake() const { return m_stake; }
  engine::Routine ShowPaytable();

  // Where a cell lies among the reels.
  QRectF PlaceOf(const CellPlace& cell, int rows = 1) const;

 Q_SIGNALS:
  void opened();
  void hit();  // a jackpot's counter has taken something in

 private:
  void Awake() override;
  void Start() override;
  std::string NameOf(const char* control) const { return control + m_tag.toStdString(); }

  // Loading (machine_opening.cpp)
  std::optional<login::SlotsGame> Listed(int gameId) const;
  engine::Routine TakeGift(int betIndex);
  QVariantMap ShapeOf() const;
  engine::Result<engine::Nothing> Build(const GetSlotMachineInfo::Answer& told, const std::string& text);
  QVariantList LinesOf(const GetSlotMachineInfo::Answer& told) const;

  // The bet panel
  void Touch();
  engine::Routine Hurry();
  void StartAuto();
  void TellAuto();
  void Bet(int by);
  void SwitchTurbo();
  void HighlightLine(int line);
  bool MayBet() const;
  bool IsInDoubt() const { return m_play.IsInDoubt() && !m_isTurning; }
  bool CanPay() const;
  bool GoesOn() const;

  // A round
  engine::Routine Rounds();
  void EndRounds();
  engine::Routine Spin();  // leaves m_isFine
  engine::Routine Turn();
  void Landed(int reel);
  void Animate(const std::vector<CellPlay>& plays);
  engine::Routine CountJackpots(double delay);
  engine::Routine Recover(std::string why);
  engine::Routine Present(SpinSlot::Answer told);
  engine::Routine Spread(Modifications step);
  engine::Routine Grow(SpinSlot::Answer::Expansion block);
  engine::Routine TurnWheel(SpinSlot::Answer::Wheel wheel, int freeSpins);
  engine::Routine ShowJackpots(std::vector<JackpotsDataEntry> told);
  engine::Routine ShowWins(std::vector<SpinSlot::Answer::Line> lines);
  engine::Routine CycleLines();
  double PlayLines(const std::vector<SpinSlot::Answer::Line>& lines, bool isAll);
  void ClearWins();
  void TakeEffect(const SlotAnimation& animation, const CellPlace& cell);
  engine::Routine Notice(std::string what, int64_t number, double seconds, std::string name = {});
  engine::Routine Celebrate(SlotsWin win);
  engine::Routine Learn(SpinSlot::Answer told);
  void HoldNews();
  engine::Routine LetNewsCome();
  void TakeGoals(const std::vector<MissionProgress>& goals);
  engine::Routine EndMission();
  void ShowGoals(const std::vector<MissionProgress>& goals);
  void ReadGoals();
  std::string PictureAround(const char* type, int number) const;
  engine::Routine Pause(double seconds);

  // Free spins and the picking game (machine_series.cpp)
  engine::Routine Resume();
  engine::Routine EnterSeries(bool isResumed);
  engine::Routine LeaveSeries(bool isPlayedOut);
  engine::Routine BeginLaterGift();
  engine::Routine ShowScreen(std::string prefab, QVariantMap properties, double seconds = 0);
  engine::Routine PlayPicks();
  engine::Routine OpenPicks();
  void HoldCells();
  void ChangeSymbols(const std::vector<SymbolsChangedEntry>& changes);
  void TakeChanges(const SpinSlot::Answer::Grid& told);  // what is different from the next spin on

  void Show();
  void ShowChips(bool areFlying = false);
  void ShowCountedJackpots();
  void UpdateMode();
  QString PictureOf(int symbol) const;

  QQuickItem* Cells() const { return m_player.Layer; }
  void SetCells(QQuickItem* cells) { m_player.Layer = cells; }
  QQuickItem* Wide() const { return m_player.Wide; }
  void SetWide(QQuickItem* wide) { m_player.Wide = wide; }

  bool m_isMini = false, m_isSilent = false, m_isLeftHanded = false;
  int m_opens = -1;
  QString m_tag;

  Play m_play;
  Look m_look;
  ReelsOnScreen m_reels;
  SymbolPlayer m_player;
  MachineSounds m_sounds;
  tables::AfterShop m_afterShop;
  tables::ByItself m_byItself{*this, [this] { TellAuto(); }};
  std::optional<shell::News::Pause> m_round;  // news wait until it is over
  GuidedSpins* m_guided = nullptr;
  engine::Latest m_cycle, m_counting;
  engine::Latest m_hurry;  // as long as the player wishes for the next spin already
  std::optional<engine::Routine> m_turning;
  std::vector<std::vector<int>> m_ownStrips;       // outside a series
  std::vector<SpinSlot::Answer::Line> m_wonLines;  // by the last spin
  std::vector<SpinSlot::Answer::BuildUp> m_buildUps;
  std::vector<SymbolsChangedEntry> m_exchanged, m_next;  // on the strips, now and from the next spin on
  std::vector<JackpotsDataEntry> m_pendingJackpots;
  int m_gameId = -1;
  std::string m_machineName;
  Symbols m_result, m_before;  // what the reels show or will; what they showed before the series
  std::set<CellPlace> m_heldCells;
  std::map<int, QString> m_changedPictures;
  int m_touched = 0;  // on a screen over the machine: 0 nothing, below 0 nothing to choose, else what
  bool m_isFine = false, m_isHidden = false, m_isBonus = false, m_isWheel = false;
  bool m_isMissionDone = false;             // and the player has yet to hear of it
  double m_leaptAt = -1, m_stoppedAt = -1;  // the bet; reels or automatic spins, by a touch

  bool m_isOpen = false, m_isBroken = false;
  QString m_art;
  QVariantMap m_shape;
  QStringList m_pictures;
  QVariantList m_views, m_lines, m_held, m_shownLines, m_jackpots, m_missions;
  double m_loaded = 0;
  int m_rows = 3, m_amountRow = 0, m_autoCount = 0, m_wonLine = 0, m_freeSpins = 0, m_freeSpinsInAll = 0, m_leaps = 0;
  bool m_hasPaytable = false, m_isDim = false, m_isFree = false, m_isOpenedInSeries = false, m_hasWon = false,
       m_isPlaying = false;
  bool m_isTurning = false, m_isTurbo = false, m_isPanelAway = false, m_isHostAway = false;
  qlonglong m_amount = 0, m_stake = 0, m_won = 0, m_seriesWon = 0, m_noticed = 0;
  QString m_notice, m_noticedName;
};

}  // namespace slots
