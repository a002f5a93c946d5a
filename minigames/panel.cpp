#include "minigames/panel.h"

#include "engine/scenes.h"
#include "portal/chips/purse.h"
#include "social/panel/social_panel_controller.h"
#include "tables/frame/table_sounds.h"

namespace minigames {

using portal::MinigameType;

namespace {

constexpr double SecondsToGo = 0.3;  // until it has slid away

// The same page in the strip beside the game, which a browser has.
class Strip : public social::IPanelMinigames {
 public:
  Strip() {
    Get<Panel>().OnOpenCloseMinigames.Add(this, [this] { OnOpenCloseMinigames(); });
  }
  ~Strip() override { EndLife(); }
  QString Page() const override { return QStringLiteral("qrc:/rooms/minigames/StripMinigames.qml"); }
  void Show(bool isShown) override {
    auto& panel = Get<Panel>();
    if (!isShown) return panel.CloseMinigames({});
    panel.SelectTab(panel.Game().value_or(MinigameType::MiniPoker));
  }
};

const engine::Provides<portal::IMinigamesHUDTab, Panel> providesPanel;
const engine::Provides<social::IPanelMinigames, Strip> providesStrip;

}  // namespace

void Panel::SelectTab(MinigameType type) {
  m_unloading.Stop();
  m_game = type;
  m_isShown = true;
  auto& scenes = Get<engine::Scenes>();
  const bool hasPage = scenes.FindComponent<MinigamesController>() || scenes.IsLoading(Scene);
  if (!hasPage) scenes.Load(Scene);
  OnChanged();
}

// The strip beside the game stays in sight, whatever becomes of the bar.
void Panel::FadeMinigames(bool isShown) {
  m_isShown = isShown || !HasScene();
  OnChanged();
}

bool Panel::HasScene() const {
  const auto& scenes = Get<engine::Scenes>();
  return scenes.IsLoaded(Scene) || scenes.IsLoading(Scene);
}

// Whoever closes it goes on at once, whatever becomes of the screen.
void Panel::CloseMinigames(std::function<void()> closed) {
  if (m_game) {
    m_game.reset();
    OnChanged();
    m_unloading = Unload();
  }
  if (closed) closed();
}

engine::Routine Panel::Unload() {
  co_await engine::Seconds(SecondsToGo);
  Get<engine::Scenes>().Unload(Scene);
  Get<portal::Purse>().Read();  // a round that was still shown may have been paid
}

void MinigamesController::Awake() {
  auto& panel = Get<Panel>();
  panel.OnChanged.Add(this, [this] { Follow(); });
  const auto choose = [this](const char* tab, MinigameType type) {
    On(tab, [this, type] {
      if (Get<Panel>().HasToOpen(type)) Get<Panel>().SelectTab(type);
    });
  };
  choose("TAB_MiniPoker", MinigameType::MiniPoker);
  choose("TAB_MiniSlot", MinigameType::MiniSpin);
  On("BTN_OpenCloseMinigames", [this] { Get<Panel>().OnOpenCloseMinigames(); });
  Follow();
}

void MinigamesController::Follow() {
  const auto& panel = Get<Panel>();
  if (panel.Game()) m_game = int(*panel.Game());
  if (!std::exchange(m_isShown, panel.IsShown()) && m_isShown) Get<tables::GenericAudioManager>().Play("open");
  Q_EMIT changed();
}

}  // namespace minigames
