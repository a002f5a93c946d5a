#pragma once

namespace core {

// The names of the portal's scenes.
struct SceneUtils {
  // Holds what lives as long as the app; never unloaded.
  static constexpr const char* VeltraAppMainScene = "VeltraAppMainScene";
  static constexpr const char* LobbyScene = "LobbyScene";
  static constexpr const char* LobbiesScene = "LobbiesScene";
  static constexpr const char* HUDScene = "HUDScene";
  static constexpr const char* DailyBonusScene = "DailyBonusScene";
  static constexpr const char* SettingsScene = "SettingsScene";
  static constexpr const char* PaymentsScene = "PaymentsScene";
  static constexpr const char* DownloadSettingsScene = "DownloadSettingsScene";
  static constexpr const char* LostConnectionScene = "LostConnectionScene";
  static constexpr const char* ToastsScene = "ToastsScene";
  static constexpr const char* EditProfileScene = "EditProfileRevampScene";
  static constexpr const char* ServerErrorScene = "ServerErrorScene";
  static constexpr const char* FTUEAvatarScene = "FTUEAvatarScene";
  static constexpr const char* FTUESelectFirstGameScene = "FTUESelectFirstGameScene";
  static constexpr const char* FTUEHourlyBonusScene = "FTUEHourlyBonusScene";
  static constexpr const char* InboxScene = "InboxScene";
  static constexpr const char* NewMessageScene = "NewMessageScene";
  static constexpr const char* SlotsMobile = "SlotsMobile";
  static constexpr const char* SlotsWebView = "SlotsWebView";
  static constexpr const char* GuestToUserScene = "GuestToUserScene";
  static constexpr const char* ChooseGenderScene = "ChooseGenderScene";
  static constexpr const char* RewardAdScene = "RewardAdScene";
  static constexpr const char* RewardScene = "RewardScene";
  static constexpr const char* FriendsScene = "FriendsScene";
  static constexpr const char* GenericOfferScene = "GenericOfferScene";
  static constexpr const char* OfferDialogScene = "OfferDialogScene";
  static constexpr const char* RateAppScene = "RateAppScene";
  static constexpr const char* OpinionScene = "OpinionScene";
  static constexpr const char* BingoMobile = "BingoMobile";
  static constexpr const char* BlackJack = "BlackJack";
  static constexpr const char* VideoBingoScene = "VideoBingoScene";
  static constexpr const char* ChatScene = "ChatScene";
  static constexpr const char* RouletteScene = "RouletteScene";
  static constexpr const char* LiveOpsPopupScene = "LiveOpsPopupScene";
  static constexpr const char* AlternateLiveOpsPopupScene = "AlternateDefaultPopupScene";
  static constexpr const char* RewardedVideoScene = "RewardedVideoScene";
  static constexpr const char* OutOfChipsPopupScene = "OutOfChipsPopupScene";
  static constexpr const char* FriendsActivityScene = "FriendsActivityScene";
  static constexpr const char* LoginViewScene = "LoginViewScene";
  static constexpr const char* ResetPassViewScene = "ResetPassViewScene";
  static constexpr const char* GuestViewScene = "GuestViewScene";
  static constexpr const char* EmailViewScene = "EmailViewScene";
  static constexpr const char* SlotsTutorialScene = "SlotsTutorialScene";
  static constexpr const char* FTUEFriendsScene = "FTUEFriendsScene";
  static constexpr const char* FTUELeaderboardsScene = "FTUELeaderboardsScene";
  static constexpr const char* MisteryGiftScene = "MisteryGiftScene";
  static constexpr const char* LoadingScene = "LoadingScene";
  static constexpr const char* SelfHack = "SelfHack";
  static constexpr const char* BazaarScene = "Bazaar";
  static constexpr const char* BottomBarScene = "BottomBarScene";
  static constexpr const char* PopUpDraw = "PopUpDraw";
  static constexpr const char* PokerTable = "PokerTable";
  static constexpr const char* GruskSpyScene = "GruskSpyScene";
  static constexpr const char* JokerPokerLayout = "jokerpokerLayout";
};

}  // namespace core
