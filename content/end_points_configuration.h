#pragma once
#include <string>

#include "core/described.h"
#include "engine/app.h"

namespace content {

// The web addresses that the app is built with, packed as Configs/EndPointsConfiguration.json, and moved by
// core::OwnAddress. Empty ones are unused.
class EndPointsConfiguration : public engine::Service {
 public:
  EndPointsConfiguration();

  // An address by its name here; empty if there is none.
  std::string Named(std::string_view name) const;

  std::string ratePopupAndroid;
  std::string localizationManifest, localizationContent, localizationFolder, localizationDefaultFileName,
      localizationFile, localizationSpreadSheet;
  std::string remoteManifest;   // which games are shown to whom
  std::string remoteABManifes;  // the A/B tests
  std::string activeTournament;
  std::string tournaments;           // {0}: the tournament
  std::string slotThumbnailRegular;  // {0}: "Big" or "Small", {1}: the machine
  std::string slotThumbnailsSmall, slotThumbnailLobby, bingoThubnailLobby, videoBingoThumbnailLobby,
      blackJackThumbnailLobby, texasHoldemThumbnailLobby, rouletteThumbnailLobby, buracoThumbnailLobby,
      dominoThumbnailLobby, jogoDoBichoThumbnailLobby, beloteThumbnailLobby, jokerPokerThumbnailLobby,
      rummyThumbnailLobby, tuteThumbnailLobby, parchisThumbnailLobby, chinchonThumbnailLobby;
  std::string backgroundMaxTime;
  std::string bingoDialyMissionThumbnail, buracoDialyMissionThumbnail, videoSlotsDialyMissionThumbnail;
  std::string connectionURL;  // answers whenever the internet can be reached
  std::string klavionDevURL, klavionProdURL, klavionCredentials, klavionSocial;
  std::string userSendMessage, userProfile;        // %USER_NAME%: the player
  std::string userScreenShot, userLog;             // where testers' pictures and logs go
  std::string userPing;                            // {0}: the project of the report service
  std::string debugTools;                          // which tools are open for whom
  std::string resourcesCDNTest, resourcesCDNProd;  // where bundles lie
  std::string resourcesOldService;                 // how addresses of bundles began once
  std::string forceUpdate;

  FIELDS(ratePopupAndroid, localizationManifest, localizationContent, localizationFolder, localizationDefaultFileName,
         localizationFile, localizationSpreadSheet, remoteManifest, remoteABManifes, activeTournament, tournaments,
         slotThumbnailRegular, slotThumbnailsSmall, slotThumbnailLobby, bingoThubnailLobby, videoBingoThumbnailLobby,
         blackJackThumbnailLobby, texasHoldemThumbnailLobby, rouletteThumbnailLobby, buracoThumbnailLobby,
         dominoThumbnailLobby, jogoDoBichoThumbnailLobby, beloteThumbnailLobby, jokerPokerThumbnailLobby,
         rummyThumbnailLobby, tuteThumbnailLobby, parchisThumbnailLobby, chinchonThumbnailLobby, backgroundMaxTime,
         bingoDialyMissionThumbnail, buracoDialyMissionThumbnail, videoSlotsDialyMissionThumbnail, connectionURL,
         klavionDevURL, klavionProdURL, klavionCredentials, klavionSocial, userSendMessage, userProfile, userScreenShot,
         userLog, userPing, debugTools, resourcesCDNTest, resourcesCDNProd, resourcesOldService, forceUpdate)
};

}  // namespace content
