#include "bingo/company/bingo_offer_controller.h"

#include "bingo/company/bingo_company.h"
#include "core/navigation.h"
#include "shell/for_qml.h"
#include "shell/texts/mobile_localization.h"

namespace bingo {

constexpr const char* PROMOTION_IMAGE_URL = "/games/bingo/webgl/resources/images/Promotions/promo_1150xciento_";

void BingoOfferController::Awake() {
  // It lies where the other pictures of bingo do.
  const std::string& gift = Get<BingoCompany>().Albums.GiftUrl;
  const std::string host = gift.substr(0, gift.find('/', gift.find("//") + 2));
  m_picture = shell::ForQml(host + PROMOTION_IMAGE_URL + Get<shell::MobileLocalization>().CurrentLanguage() + ".jpg");
  for (const char* way : {"BTN_Offer", "BTN_Shop"})
    On(way, [this] {
      Unload();
      Get<core::INavigationService>().LoadScene(core::SceneUtils::PaymentsScene);
    });
  On("BTN_Close", [this] { Unload(); });
}

}  // namespace bingo
