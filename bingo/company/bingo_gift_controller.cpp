#include "bingo/company/bingo_gift_controller.h"

#include <algorithm>

#include "bingo/company/bingo_album_controller.h"
#include "bingo/company/bingo_company.h"
#include "bingo/names.h"
#include "core/navigation.h"
#include "shell/for_qml.h"
#include "shell/notices/toast.h"

namespace bingo {

using shell::operator""_text;

void BingoGiftController::Awake() {
  const auto& company = Get<BingoCompany>();
  m_kind = m_given.Is;
  m_user = shell::ForQml(m_given.User);
  m_name = shell::ForQml(m_given.Name);
  if (const auto* user = company.Users.Find(m_given.User))
    m_face = shell::ForQml(PictureOf(user->avatar, user->userID, "bust"));
  m_cards = m_given.Cards;
  m_price = m_given.Is == AlbumPrize ? m_given.Chips : Get<BingoService>().Client.Match().CardPrice();
  m_thing = m_given.Thing;
  if (m_thing) m_picture = shell::ForQml(company.Albums.PictureOf(m_thing));
  m_hasAlbum = company.Albums.AlbumOf(m_thing) != nullptr;
  m_level = m_given.Level;
  m_isOpen = m_given.Is == Gift;
  m_isThanks = m_given.IsThanks;
  m_canThank = m_given.Is == Gift && m_cards > 0 && !m_isThanks && !m_given.User.empty();

  On("BTN_Open", [this] { Set(m_isOpen, true); });
  On("BTN_Thanks", [this] { Thank(); });
  On("BTN_Album", [this] {
    Get<core::INavigationService>().Open<BingoAlbumController>({.Thing = m_thing});
    Unload();
  });
  On("BTN_Close", [this] { Unload(); });
  Get<BingoBus>().On<OnBingoChanged>(this, [this](const auto&) { Look(); });
  Look();
  if (!m_given.User.empty()) ReadNews();
}

// Who gave it may go meanwhile, and so may the player.
void BingoGiftController::Look() {
  Set(m_isThankable, m_canThank && Get<BingoCompany>().CanThank(m_given.User, m_price));
}

// Whoever has the gift before them needs no news of it.
void BingoGiftController::ReadNews() {
  const std::string read = Get<BingoCompany>().News.ReadGiftOf(m_given.User);
  if (read.empty()) return;
  Get<BingoService>().Client.Ask(rules::bingo::MarkNotificationAsRead{{read}});
  Get<BingoBus>().Send(OnCompanyChanged{});
}

void BingoGiftController::Thank() {
  auto& client = Get<BingoService>().Client;
  auto& news = Get<BingoCompany>().News;
  const auto gift = std::ranges::find_if(news.All, [this](const auto& one) {
    return (one.notificationType == "GIFT_CARDS" || one.notificationType == "REPLY_ASK_CARDS") &&
           NewsList::UserOf(one) == m_given.User && !one.isThanked;
  });
  if (!client.Ask(rules::bingo::GiftCardsToPlayers{client.Match().Room.id, 1, true, {m_given.User}}))
    return shell::Toast("BINGO_NOT_DONE"_text, false);  // the gift before it has no answer yet
  if (gift != news.All.end()) news.Answer(gift->notificationID);
  Unload();
}

}  // namespace bingo
