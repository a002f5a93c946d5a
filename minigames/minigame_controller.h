#pragma once
#include <QtCore/QVariantList>

#include "engine/component.h"
#include "engine/latest.h"
#include "minigames/bets.h"
#include "minigames/own_table.h"
#include "minigames/panel.h"
#include "portal/chips/purse.h"
#include "shell/popup/news.h"
#include "tables/pieces/jackpot.h"
#include "tables/popups/after_shop.h"

namespace minigames {

// One line of what pays: a text key or figures (0 to 6), and what that brings for the chosen stake.
struct PayRow {
  std::string name;
  std::vector<int> figures;
  int64_t sum = 0;
  FIELDS(name, figures, sum)
};

// What both small games share: the way to their table, its line, their pot, and a stake from those that suit the
// player's chips.
class MinigameController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of small games")
  Q_PROPERTY(QString stage MEMBER m_stage NOTIFY changed)  // "opening", "open", "lost" or "failed"
  Q_PROPERTY(QVariantMap pot MEMBER m_pot NOTIFY changed)  // see JackpotSign.qml
  Q_PROPERTY(qlonglong stake MEMBER m_stake NOTIFY changed)
  Q_PROPERTY(bool hasLess MEMBER m_hasLess NOTIFY changed)  // a lower stake
  Q_PROPERTY(bool hasMore MEMBER m_hasMore NOTIFY changed)
  Q_PROPERTY(bool hasPays MEMBER m_hasPays NOTIFY changed)    // the sheet of prizes is open
  Q_PROPERTY(QVariantList pays MEMBER m_pays NOTIFY changed)  // a PayRow each
  Q_PROPERTY(qlonglong win MEMBER m_win NOTIFY changed)       // what a round has brought in all, for a moment

 protected:
  MinigameController(QObject* parent, const std::string& game, bool hasPresets);

  void Awake() override;
  void Destroyed() override;

  virtual void Reset(const Any& match) = 0;  // after a snapshot
  virtual void Hear(const Any& event) = 0;
  virtual void Shows() = 0;  // the game's own properties
  virtual bool IsInRound() const = 0;
  void Refresh();

  // The stakes are chosen anew from all that the portal takes.
  void OfferBets(std::vector<int64_t> ladder);
  void ChangeStake(int by);
  // Begins a round if there are chips for it. Who leaves the shop without any gets stakes that they can pay.
  void AfterShop(std::function<void()> begin);
  virtual bool MayChangeStake() const = 0;

  // Asks for a round, or its end. Whoever has gone to the other game before the answer sees what it cost or brought.
  template <class Method>
  void Wish(typename Method::Request request, engine::Reply<typename Method::Response> reply,
            net::CallOptions options = {}) {
    Get<portal::Purse>().Begin();
    m_table.Call<Method>(std::move(request),
                         {&Get<Panel>(),
                          [reply](const auto& answer) {
                            Get<portal::Purse>().End();
                            if (reply.IsGivenUp()) Get<portal::Purse>().Read();
                            reply(answer);
                          }},
                         std::move(options));
  }
  // A call has failed: nobody knows what has become of the chips.
  void Doubt();
  static void Play(const std::string& sound, double volume = 0);
  // The sound of a win, by how many times the stake it is.
  static void PlayWin(int64_t times, int64_t medium, int64_t big);
  engine::Routine ShowWin(int64_t chips, double seconds);

  OwnTable m_table;
  portal::Purse::Share m_purse;
  tables::Jackpot m_jackpot;
  qlonglong m_stake = 0, m_win = 0;
  QVariantList m_pays;
  bool m_hasPays = false;
  engine::Latest m_showing;  // the win

 private:
  void KeepCalm();

  tables::AfterShop m_afterShop;
  const std::string m_stakeKey;              // where the player's choice is remembered
  std::vector<int64_t> m_ladder, m_bets;     // all that the portal takes; those that are offered
  std::optional<shell::News::Pause> m_calm;  // news wait for a round that the player sees
  QString m_stage;
  QVariantMap m_pot;
  bool m_hasLess = false, m_hasMore = false;
};

}  // namespace minigames
