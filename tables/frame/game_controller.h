#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/navigation.h"
#include "engine/component.h"
#include "portal/chips/purse.h"
#include "tables/popups/after_shop.h"

namespace tables {

// What every game has to do with the portal around it, at a table or alone: home, settings, sound, the question before
// something is lost, and what a friend's invitation gets for an answer. It knows no table; GameFrame.qml shows it.
//
// A game that has no lobby of its own calls TellReady when it stands, or CloseGame if it never will.
class GameController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of games")
  Q_PROPERTY(bool hasSound MEMBER m_hasSound NOTIFY changed)
  Q_PROPERTY(bool isOpen MEMBER m_isOpen NOTIFY changed)         // until then its cover hides it
  Q_PROPERTY(double loaded MEMBER m_loaded NOTIFY changed)       // 0 to 1, never less than before
  Q_PROPERTY(int stakeLeaps MEMBER m_stakeLeaps NOTIFY changed)  // how often, for the StakeStepper
  Q_PROPERTY(bool hasWholeBar MEMBER m_hasWholeBar NOTIFY changed)

 public:
  explicit GameController(QObject* parent = nullptr) : Component(parent) {}

  // What the player would lose by leaving now, as a text; empty if there is nothing.
  std::string Loss() const;

 protected:
  // The game's own start, once the portal can reach it.
  virtual void Begin() {}
  // What the game would lose by leaving, as a text; null if it may go without a question.
  virtual const char* ReasonToStay() const { return nullptr; }
  // Whether that is known yet. The player's wish to go waits for it, but not for long.
  virtual bool KnowsLoss() const { return true; }
  // The question about it, as texts.
  struct Farewell {
    const char *Title, *Stay;
  };
  virtual Farewell WordsToLeave() const;
  // Who is asked whether to leave also goes without an answer, once there is nothing left to lose. At a table they
  // would miss how it ended.
  virtual bool GoesOnceFree() const { return false; }
  // Whoever starts the app anew finds it as they left it.
  virtual bool WaitsForPlayer() const { return true; }
  // The player has decided to go: takes back what still can be, then answers. They may yet be refused elsewhere, and
  // stay; home or to the lobby they go for good.
  enum class Going { Elsewhere, ForGood };
  virtual void PrepareToLeave(Going, engine::Reply<engine::Nothing> ready) { ready.Succeed({}); }
  void GoToLobby();
  // The portal's, unless the game has one of its own.
  virtual void OpenLobby();
  // For reports: "game.NAME.mute".
  virtual std::string ActionOf(const std::string& what) const;

  void ShowLoaded(double share);
  // It stands: the cover goes, and the portal's bar comes, down to its handle with the player's chips. When its scene
  // goes, the portal hears that. A few games have another id for this than the one by which they are opened.
  void TellReady() { TellReady(GameId()); }
  void TellReady(const std::string& gameId);
  // Draws the portal's bar out, or back to its handle. A whole one has home and settings itself.
  void ShowBar(bool isWhole);
  // Nothing can be played here any more: tells why, and goes to the lobby.
  void CloseGame(const char* reason, const char* title);
  bool IsLeaving() const { return m_isLeaving; }
  bool IsAskingToLeave() const { return m_isAsking; }

  // Does it at once if the player has the chips; otherwise as soon as they have come, from the shop or as a gift.
  void Afford(int64_t chips, std::function<void()> action, std::function<void()> forgotten = {}) {
    m_afterShop.Do(chips, std::move(action), std::move(forgotten));
  }
  // Takes chips from those that the player sees; what is taken back of a stake is negative.
  void Spend(int64_t chips);
  // A win, and a stake that may have been in vain: it stays owed until the player sees it.
  void Owe(int64_t chips) { m_purse.Owe(chips); }
  void PayOut(engine::Reply<engine::Nothing> isSeen = {}, float seconds = 1) {
    m_purse.PayOut(std::move(isSeen), seconds);
  }
  void SetInRound(bool isInRound) { m_purse.SetInRound(isInRound); }

  // The next stake of those that can be paid, which go round: after the dearest comes the lowest. Such a leap is seen
  // and heard, and a touch that would bet it counts only when it HasLanded.
  int64_t NextStake(const std::vector<int64_t>& stakes, int64_t now, int by, int64_t chips,
                    const char* sound = "click");
  // Whether it is another one than now.
  static bool HasOtherStake(const std::vector<int64_t>& stakes, int64_t now, int64_t chips);
  bool HasLanded() const;
  // With what a visit begins: the last stake of the one before, if that is lower than one that suits the player's
  // chips.
  static int64_t FirstStake(const std::vector<int64_t>& stakes, int64_t suiting);
  static void KeepStake(int64_t stake);

  void Start() override;

 private:
  static const std::string& GameId();
  static std::vector<int64_t> Payable(std::vector<int64_t> stakes, int64_t chips);  // the lowest always
  engine::Routine AskToLeave(Going going, std::function<void(bool leaves)> answered);
  engine::Routine AskAbout(std::string loss, bool isBack, engine::Reply<bool> leaves);

  AfterShop m_afterShop;
  portal::Purse::Share m_purse;
  double m_loaded = 0, m_leapt = -1;
  int m_stakeLeaps = 0;
  bool m_hasSound = true, m_hasWholeBar = false, m_isOpen = false, m_isAsking = false, m_isLeaving = false;
};

}  // namespace tables
