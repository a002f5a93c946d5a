#pragma once
#include <QtCore/QMarginsF>
#include <QtCore/QObject>
#include <QtCore/QSize>
#include <QtGui/QVector3D>
#include <functional>
#include <string>

#include "engine/app.h"
#include "engine/signal.h"

namespace engine {

enum class Reach { None, MobileData, LocalNetwork };

// What is known of the device and the app on it.
struct DeviceFacts {
  std::string Model;
  std::string Name;
  std::string System;  // for example "Debian GNU/Linux 12 (bookworm)"
  std::string Processor;
  int MemoryMegabytes = 0;
  double Battery = -1;   // 0 to 1; -1 if there is none
  std::string Kind;      // "Handheld" or "Desktop"
  std::string Platform;  // "Android", "iOS", "Linux"; "WebGL" in a web page
  QSize Pixels;
  double DotsPerInch = 96;
  QMarginsF Insets;             // pixels at the edges that a notch or a rounded corner takes
  QVector3D Tilt = {0, 0, -1};  // the direction of gravity; upright on a table where nothing measures it
  std::string Language;         // two letters: "es"
  std::string LanguageCode3;    // three letters: "spa"
  std::string LanguageName;     // in English: "Spanish"
  std::string Region;           // two letters: "ES"
  std::string RegionCode3;      // three letters: "ESP"
  std::string RegionName;       // in English: "Spain"
  std::string AppId;            // the package's identifier
  std::string AppVersion;
  std::string EngineVersion;
  std::string Address;  // its first IPv4 address in a network; empty if there is none
};

// The device that the app runs on. A test changes what it likes.
class Device : public Service {
 public:
  Device();

  // Always the same on this device, at least 30 characters; signs a guest in, so it is kept like a password:
  // never in a log or a plain file. Wait for Secrets::Ready before the first look.
  std::string Id();

  const DeviceFacts& Facts() const { return m_facts; }
  void Pretend(std::function<void(DeviceFacts&)> change) { change(m_facts); }

  engine::Reach Reach();
  // "NotReachable", "ReachableViaCarrierDataNetwork" or "ReachableViaLocalAreaNetwork".
  std::string ReachName();
  void SetReach(engine::Reach reach);
  void OnReach(Owner* owner, std::function<void(engine::Reach)> action);

 private:
  void FollowNetwork();

  DeviceFacts m_facts;
  std::string m_id;
  bool m_followsNetwork = false;
  QObject m_connection;  // what follows the network ends with it
  engine::Reach m_reach = engine::Reach::LocalNetwork;
  Signal<engine::Reach> m_onReach;
};

}  // namespace engine
