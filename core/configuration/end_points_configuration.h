#pragma once
#include <string>

#include "core/described.h"
#include "engine/app.h"

namespace core {

// The web addresses that the app is built with, packed as Configs/EndPointsConfiguration.json. The setting "web"
// sends them all to another server, for example the local portal's.
class EndPointsConfiguration : public engine::Service {
 public:
  EndPointsConfiguration();

  std::string ratePopupAndroid;
  std::string localizationManifest, localizationContent, localizationFolder, localizationDefaultFileName,
      localizationFile, localizationSpreadSheet;
  std::string remoteManifest, remoteABManifes, activeTournament, tournaments;
  std::string slotThumbnailRegular, slotThumbnailsSmall, slotThumbnailLobby, bingoThubnailLobby,
      videoBingoThumbnailLobby, blackJackThumbnailLobby, texasHoldemThumbnailLobby, rouletteThumbnailLobby,
      buracoThumbnailLobby, dominoThumbnailLobby, jogoDoBichoThumbnailLobby, beloteThumbnailLobby,
      jokerPokerThumbnailLobby, rummyThumbnailLobby, tuteThumbnailLobby, parchisThumbnailLobby, chinchonThumbnailLobby;
  std::string backgroundMaxTime;
  std::string bingoDialyMissionThumbnail, buracoDialyMissionThumbnail, videoSlotsDialyMissionThumbnail;
  std::string connectionURL;
  std::string klavionDevURL, klavionProdURL, klavionCredentials, klavionSocial;
  std::string userSendMessage, userProfile, userScreenShot, userLog, userPing;
  std::string resourcesCDNTest, resourcesCDNProd, resourcesOldService;
  std::string forceUpdate;
  FIELDS(ratePopupAndroid, localizationManifest, localizationContent, localizationFolder, localizationDefaultFileName,
         localizationFile, localizationSpreadSheet, remoteManifest, remoteABManifes, activeTournament, tournaments,
         slotThumbnailRegular, slotThumbnailsSmall, slotThumbnailLobby, bingoThubnailLobby, videoBingoThumbnailLobby,
         blackJackThumbnailLobby, texasHoldemThumbnailLobby, rouletteThumbnailLobby, buracoThumbnailLobby,
         dominoThumbnailLobby, jogoDoBichoThumbnailLobby, beloteThumbnailLobby, jokerPokerThumbnailLobby,
         rummyThumbnailLobby, tuteThumbnailLobby, parchisThumbnailLobby, chinchonThumbnailLobby, backgroundMaxTime,
         bingoDialyMissionThumbnail, buracoDialyMissionThumbnail, videoSlotsDialyMissionThumbnail, connectionURL,
         klavionDevURL, klavionProdURL, klavionCredentials, klavionSocial, userSendMessage, userProfile, userScreenShot,
         userLog, userPing, resourcesCDNTest, resourcesCDNProd, resourcesOldService, forceUpdate)
};

}  // namespace core
