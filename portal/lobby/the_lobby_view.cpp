#include "portal/lobby/the_lobby_view.h"

#include <QtCore/QDebug>
#include <QtCore/QStringList>
#include <algorithm>
#include <set>

#include "core/event_bus.h"
#include "engine/scenes.h"
#include "engine/sequence.h"
#include "login/klavion/klavion_service.h"
#include "portal/hud/widgets/arrow_tutorial_component.h"
#include "portal/lobby/fixed_lobby.h"
#include "portal/lobby/game_names.h"
#include "shell/texts/mobile_localization.h"

namespace portal {

using liveops_api::CustomLobby;
using liveops_api::LobbyElement;

namespace {

// The slots platform names the machines of the day. They stand first, with their large picture.
void MarkFeaturedMachines(CustomLobby& lobby) {
  const auto& answer = engine::App::Current().Get<login::KlavionService>().LobbyResponse;
  if (lobby.game_type() != liveops_api::GAME_TYPE_SLOTS || !answer) return;
  for (const auto& entry : answer->FeaturedGames)
    for (const auto& machine : answer->Games) {
      if (machine.ID != entry.BrandGameId) continue;
      for (auto& element : *lobby.mutable_set()) {
        if (element.op().open_game().game().internal_id() != std::to_string(machine.GameId)) continue;
        element.set_badge(liveops_api::LOBBY_ELEMENT_BADGE_FEATURED_BIG);
        element.set_large_asset_url(QString::fromStdString(element.small_asset_url())
                                        .replace(QStringLiteral("Small"), QStringLiteral("Big"))
                                        .toStdString());
        element.clear_small_asset_url();
        break;
      }
    }
}

// Neighbours differ: a tile takes the first hue that neither the one above nor the one beside it has.
QString HueFor(const QString& own, const QVariantList& before) {
  static const QStringList hues = {QStringLiteral("coral"), QStringLiteral("amber"), QStringLiteral("green"),
                                   QStringLiteral("teal"),  QStringLiteral("blue"),  QStringLiteral("violet")};
  const auto isTaken = [&](const QString& hue) {
    const auto hueAt = [&](qsizetype place) { return place < 0 ? QString() : before[place].value<Shortcut>().Hue; };
    const qsizetype last = before.size() - 1;
    return hue == hueAt(last - 1) || (before.size() % 2 == 1 && hue == hueAt(last));
  };
  if (!own.isEmpty() && !isTaken(own)) return own;
  const auto free = std::find_if_not(hues.begin(), hues.end(), isTaken);
  return *free;
}

}  // namespace

void TheLobbyView::Awake() {
  // The tiles translate themselves; the invitations that they lead to cannot.
  Get<core::UiBus>().On<shell::OnLanguageChanged>(this, [this](const auto&) {
    if (m_isMain)
      InstantiateMainShortcuts();
    else if (Get<FixedLobby>().Translate(m_shown))
      Show(m_shown);
  });
}

void TheLobbyView::InstantiateMainShortcuts() {
  m_isMain = true;
  GoTo(liveops_api::GAME_TYPE_INVALID);
  CustomLobby lobby;
  for (auto& element : Get<FixedLobby>().MainShortcuts()) *lobby.add_set() = std::move(element);
  Show(lobby);
}

void TheLobbyView::ShowCustomLobby(const CustomLobby& lobby) {
  m_isMain = false;
  CustomLobby shown = lobby;
  MarkFeaturedMachines(shown);
  Show(shown);
  GoTo(lobby.game_type());
  m_motion.Stop();
  m_motion = engine::Tween(
                 FADE_IN_DURATION, 0.0, 1.0, [this](double alpha) { Set(m_alpha, alpha); }, engine::Ease::InOutCubic)
                 .OnComplete([this] { IsInTransition = false; })
                 .Start(this);
}

void TheLobbyView::GoTo(liveops_api::GameType place) {
  if (std::exchange(m_place, place) != place) Q_EMIT placeChanged();
}

void TheLobbyView::Show(CustomLobby lobby) {
  m_featured.clear();
  m_large.clear();
  m_small.clear();
  std::set<std::string> names;
  for (const auto& element : lobby.set()) {
    const bool isLarge = !element.large_asset_url().empty();
    auto shortcut = ShortcutOf(element);
    if (element.badge() == liveops_api::LOBBY_ELEMENT_BADGE_FEATURED_BIG) m_featured.append(Featured(shortcut));
    if (!names.insert(shortcut.Name.toStdString()).second) {
      qCritical("Can't instantiate shortcut cause it's key is already in use");
      continue;
    }
    auto& list = isLarge ? m_large : m_small;
    shortcut.Hue = HueFor(shortcut.Hue, list);
    list.append(QVariant::fromValue(shortcut));
  }
  m_shown = std::move(lobby);
  Set(m_canScroll, true);
  Q_EMIT shortcutsChanged();
}

Shortcut TheLobbyView::ShortcutOf(const LobbyElement& element) {
  auto& app = engine::App::Current();
  const auto type = app.Get<FixedLobby>().GameOf(element);
  const auto& look = app.Get<LobbyShortcutsVisualConfig>().GetShortcut(type);
  Shortcut shortcut;
  const auto& address = element.large_asset_url().empty() ? element.small_asset_url() : element.large_asset_url();
  shortcut.Name = shortcut.Address = QString::fromStdString(address);
  if (!element.large_asset_url().empty() && type == liveops_api::GAME_TYPE_SLOTS &&
      element.badge() != liveops_api::LOBBY_ELEMENT_BADGE_FEATURED_BIG)
    shortcut.Name = QStringLiteral("CATEGORY_SLOTS");
  shortcut.Picture = QString::fromStdString(look.gamePicture);
  shortcut.Effect = QString::fromStdString(look.gameVFX);
  shortcut.Hue = QString::fromStdString(look.hue);
  shortcut.GameType = type;
  shortcut.Element = std::make_shared<LobbyElement>(element);
  return shortcut;
}

QVariant TheLobbyView::Featured(Shortcut shortcut) {
  const auto& game = shortcut.Element->op().open_game().game();
  if (shortcut.Element->op().has_open_game())
    shortcut.Name =
        QStringLiteral("FEATURED_SHORCUT_%1_%2")
            .arg(QString::fromStdString(TypeName(game.game_type())), QString::fromStdString(game.internal_id()));
  return QVariant::fromValue(shortcut);
}

void TheLobbyView::ResetLobby(std::function<void()> onComplete) {
  m_motion.Stop();
  m_motion = engine::Sequence()
                 .Append(engine::Tween(FADE_OUT_DURATION, 1.0, 0.0, [this](double alpha) { Set(m_alpha, alpha); }))
                 .Join(engine::Tween(
                     FADE_OUT_DURATION, 0.0, FADE_OUT_POS_Y, [this](double slide) { Set(m_slide, slide); },
                     engine::Ease::InOutCubic))
                 .OnComplete([this, onComplete = std::move(onComplete)] {
                   Show({});
                   Set(m_slide, 0.0);
                   Set(m_alpha, 1.0);
                   if (onComplete) onComplete();
                 })
                 .Start(this);
}

void TheLobbyView::scrolled() {
  if (auto* arrow = Get<engine::Scenes>().FindComponent<ArrowTutorialComponent>()) arrow->FadeDestroyAndTagAsShown();
}

}  // namespace portal
