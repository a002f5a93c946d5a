#pragma once
#include <QtCore/QVariantList>
#include <map>

#include "content/assets_content_manager.h"
#include "engine/component.h"
#include "engine/latest.h"
#include "slots/lobby/lobby_list.h"

namespace slots {

// The slots' lobby: shown when there is something to choose. It gets what a machine needs on the device, and takes a
// gift of free spins to the machine that the player chooses.
class SlotsLobbyController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  // For each tile: name, title, picture, status ("ready", "remote", "loading", "locked", "soon"), level, size in
  // megabytes, progress, isFeatured, isRemovable and secondsLeft.
  Q_PROPERTY(QVariantList tiles MEMBER m_tiles NOTIFY changed)
  Q_PROPERTY(int page MEMBER m_page NOTIFY changed)
  Q_PROPERTY(int pages MEMBER m_pages NOTIFY changed)
  Q_PROPERTY(int giftSpins MEMBER m_giftSpins NOTIFY changed)  // that wait for their machine; 0 if there are none
  Q_PROPERTY(QString giftFrom MEMBER m_giftFrom NOTIFY changed)

 public:
  explicit SlotsLobbyController(QObject* parent = nullptr) : Component(parent) {}
  ~SlotsLobbyController() override { EndLife(); }

  // Shows the lobby until the player has chosen; answers with the machine's GameId. Fails if there is no lobby to show.
  void Choose(engine::Reply<int> chosen);
  bool IsShown() const { return m_isShown; }

 private:
  void Awake() override;
  engine::Routine Open();
  void ShowBar();
  engine::Routine CountDown();
  void Read();
  void Show();
  void Turn(int pages);
  void Touch(const LobbyEntry& entry);
  void Download(const login::SlotsGame& game);
  void AskToRemove(const std::string& bundle);
  void TakeGift(const login::SlotsGame& game);
  void ShowMissions(int32_t map);
  void PlayStep(int64_t step);
  engine::Routine PlayLater();
  void ChooseForGift(int64_t gift);
  void Enter(const login::SlotsGame& game);
  static std::string BundleOf(const login::SlotsGame& game);

  engine::Reply<int> m_chosen;
  engine::Latest m_counting;
  std::vector<LobbyEntry> m_entries;
  std::map<std::string, double> m_downloads;  // percent, by the machine's name
  std::optional<EventSet::Item> m_step;       // whose machine is being downloaded
  std::string m_stepMachine;                  // its name
  std::map<int32_t, int64_t> m_sizes;         // megabytes
  std::set<int> m_closed;                     // by their GameId
  size_t m_heard = 0;                         // tiles whose touches are heard
  int64_t m_gift = 0;
  bool m_isTaking = false;

  bool m_isShown = false;
  QVariantList m_tiles;
  int m_page = 0, m_pages = 1, m_giftSpins = 0;
  QString m_giftFrom;
};

}  // namespace slots
