#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/loop.h"
#include "shell/callback.h"
#include "shell/portal_events.h"

namespace portal {

// What comes after the popup was asked for. Whoever opens it keeps `model.Late` and sets it when it is there, before
// or after the popup stands.
class LatePopupData {
 public:
  void SetPricePoint(std::string price) { Set(PricePoint, std::move(price)); }
  void SetBackgroundTexture(std::string address) { Set(BackgroundTexture, std::move(address)); }
  void SetMainButtonText(std::string text) { Set(MainButtonText, std::move(text)); }

  std::optional<std::string> PricePoint, BackgroundTexture, MainButtonText;
  engine::Signal<> Changed;

 private:
  void Set(std::optional<std::string>& field, std::string value) {
    field = std::move(value);
    Changed();
  }
};

// All that a live-ops popup shows and does. Its texts are keys; what is no key is shown as it is. A button or toggle
// without a text is not there.
struct PopupModel {
  std::string title;
  std::string description;     // may hold {PRICE}, {DUETIME} and {DUEDATE=0:dd/MM}
  std::string mainButtonText;  // may hold {PRICE}
  std::string denyButtonText;
  std::string toggleText;
  bool bgClickable = true;  // a tap beside the popup closes it

  shell::Callback<> SuccessAction;        // once the popup has gone by its main button
  shell::Callback<> DeniedAction;         // once it has gone any other way
  shell::Callback<> ToggleSuccessAction;  // after either
  shell::Callback<> ToggleDeniedAction;

  // The main button buys: SpecialAction starts it, and the popup waits for the result.
  bool hasPayment = false;
  bool buttonShowsPrice = false;  // mainButtonText is the price itself
  shell::Callback<> SpecialAction;
  shell::Callback<const shell::OnIAPResult&, bool> SpecialActionSucces;  // each result, and whether it was bought here
  std::string pricePoint;                                                // ready to be shown

  // The texts tell how long the offer stands.
  bool showRemainingTime = false;
  engine::Loop::Wall dueDate;

  // The main button leads to a place in the app or on the web, or only to the web: then the popup stays.
  bool hasDeepLink = false;
  std::string deepLinkURI;
  bool hasExternalLink = false;
  std::string externalLinkURL;

  std::string backgroundTexture;  // a picture's web address; the popup comes in anew when it is there

  std::shared_ptr<LatePopupData> Late = std::make_shared<LatePopupData>();
};

}  // namespace portal
