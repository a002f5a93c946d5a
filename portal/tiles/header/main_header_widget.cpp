/*
 * Turns the carousel and the game categories into the lists that QML draws. Both go through
 * ShortcutOf, which joins the name, address and operation of an entry with the picture and hue
 * configured for its game type.
 */
#include "portal/tiles/header/main_header_widget.h"

#include "portal/lobby/game_names.h"
#include "portal/lobby/shortcut.h"

namespace portal {
namespace {

Shortcut ShortcutOf(const std::string& name, const std::string& address, liveops_api::GameType type,
                    const liveops_api::Operation& operation) {
  // The shortcut gets its own copy of the operation, so it doesn't depend on the message given to
  // SetData.
  auto element = std::make_shared<liveops_api::LobbyElement>();
  *element->mutable_op() = operation;
  const auto& look = engine::App::Current().Get<LobbyShortcutsVisualConfig>().GetShortcut(type);
  Shortcut shortcut;
  shortcut.Name = QString::fromStdString(name);
  shortcut.Address = QString::fromStdString(address);
  shortcut.Picture = QString::fromStdString(look.gamePicture);
  shortcut.Hue = QString::fromStdString(look.hue);
  shortcut.GameType = type;
  shortcut.Element = std::move(element);
  return shortcut;
}

}  // namespace

void MainHeaderWidget::SetData(const liveops_api::Carousel& carousel,
                               const liveops_api::GameCategories& gameCategories) {
  m_banners.clear();
  m_categories.clear();
  for (const auto& banner : carousel.banners()) {
    const auto type = banner.operation().open_game().game().game_type();
    // Numbered by the size before the append: BANNER_0, then BANNER_1.
    const auto name = "BANNER_" + std::to_string(m_banners.size());
    m_banners.append(
        QVariantMap{{"shortcut", QVariant::fromValue(ShortcutOf(name, banner.img_url(), type, banner.operation()))},
                    {"title", QString::fromStdString(banner.title_key())}});
  }
  for (const auto& category : gameCategories.game_categories()) {
    const auto name = "CATEGORY_" + std::to_string(m_categories.size());
    m_categories.append(
        QVariant::fromValue(ShortcutOf(name, category.asset_url(), category.game_type(), category.operation())));
  }
  // Both properties share this signal, so it waits until both lists are full.
  Q_EMIT changed();
}

}  // namespace portal
