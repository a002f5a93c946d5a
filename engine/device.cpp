#include "engine/device.h"

#include <unistd.h>

#include <QtCore/QCryptographicHash>
#include <QtCore/QLocale>
#include <QtCore/QSysInfo>
#include <QtCore/QThreadPool>
#include <QtCore/QUuid>
#include <QtGui/QGuiApplication>
#include <QtGui/QScreen>
#include <QtNetwork/QNetworkInformation>
#include <QtNetwork/QNetworkInterface>
#include <fstream>

#include "engine/secrets.h"
#include "engine/system.h"

namespace engine {
namespace {

constexpr const char* IdName = "device-id";

// ISO 3166: two letters, then the three of the same region.
constexpr std::string_view Regions =
    "ADAND AEARE AFAFG AGATG AIAIA ALALB AMARM AOAGO AQATA ARARG ASASM ATAUT AUAUS AWABW AXALA AZAZE BABIH "
    "BBBRB BDBGD BEBEL BFBFA BGBGR BHBHR BIBDI BJBEN BLBLM BMBMU BNBRN BOBOL BQBES BRBRA BSBHS BTBTN BVBVT "
    "BWBWA BYBLR BZBLZ CACAN CCCCK CDCOD CFCAF CGCOG CHCHE CICIV CKCOK CLCHL CMCMR CNCHN COCOL CRCRI CUCUB "
    "CVCPV CWCUW CXCXR CYCYP CZCZE DEDEU DGDGA DJDJI DKDNK DMDMA DODOM DZDZA EAXEA ECECU EEEST EGEGY EHESH "
    "ERERI ESESP ETETH FIFIN FJFJI FKFLK FMFSM FOFRO FRFRA GAGAB GBGBR GDGRD GEGEO GFGUF GGGGY GHGHA GIGIB "
    "GLGRL GMGMB GNGIN GPGLP GQGNQ GRGRC GSSGS GTGTM GUGUM GWGNB GYGUY HKHKG HMHMD HNHND HRHRV HTHTI HUHUN "
    "ICXIC IDIDN IEIRL ILISR IMIMN ININD IOIOT IQIRQ IRIRN ISISL ITITA JEJEY JMJAM JOJOR JPJPN KEKEN KGKGZ "
    "KHKHM KIKIR KMCOM KNKNA KPPRK KRKOR KWKWT KYCYM KZKAZ LALAO LBLBN LCLCA LILIE LKLKA LRLBR LSLSO LTLTU "
    "LULUX LVLVA LYLBY MAMAR MCMCO MDMDA MEMNE MFMAF MGMDG MHMHL MKMKD MLMLI MMMMR MNMNG MOMAC MPMNP MQMTQ "
    "MRMRT MSMSR MTMLT MUMUS MVMDV MWMWI MXMEX MYMYS MZMOZ NANAM NCNCL NENER NFNFK NGNGA NINIC NLNLD NONOR "
    "NPNPL NRNRU NUNIU NZNZL OMOMN PAPAN PEPER PFPYF PGPNG PHPHL PKPAK PLPOL PMSPM PNPCN PRPRI PSPSE PTPRT "
    "PWPLW PYPRY QAQAT REREU ROROU RSSRB RURUS RWRWA SASAU SBSLB SCSYC SDSDN SESWE SGSGP SHSHN SISVN SJSJM "
    "SKSVK SLSLE SMSMR SNSEN SOSOM SRSUR SSSSD STSTP SVSLV SXSXM SYSYR SZSWZ TCTCA TDTCD TFATF TGTGO THTHA "
    "TJTJK TKTKL TLTLS TMTKM TNTUN TOTON TRTUR TTTTO TVTUV TWTWN TZTZA UAUKR UGUGA UMUMI USUSA UYURY UZUZB "
    "VAVAT VCVCT VEVEN VGVGB VIVIR VNVNM VUVUT WFWLF WSWSM XKXKK YEYEM YTMYT ZAZAF ZMZMB ZWZWE";

std::string RegionCode3(const std::string& code) {
  for (size_t at = 0; at + 5 <= Regions.size(); at += 6)
    if (Regions.substr(at, 2) == code) return std::string(Regions.substr(at + 2, 3));
  return {};
}

std::string FirstLine(const std::string& file) {
  std::string line;
  std::ifstream stream(file);
  std::getline(stream, line);
  return line;
}

std::string Processor() {
  std::ifstream file("/proc/cpuinfo");
  for (std::string line; std::getline(file, line);)
    if (line.starts_with("model name") || line.starts_with("Hardware"))
      if (const size_t value = line.find(": "); value != std::string::npos) return line.substr(value + 2);
  return QSysInfo::currentCpuArchitecture().toStdString();
}

double Battery() {
  for (const char* name : {"BAT0", "BAT1", "battery"}) {
    const std::string charge = FirstLine(std::string("/sys/class/power_supply/") + name + "/capacity");
    if (!charge.empty()) return std::atoi(charge.c_str()) / 100.0;
  }
  return -1;
}

std::string OwnAddress() {
  for (const auto& address : QNetworkInterface::allAddresses())
    if (address.protocol() == QAbstractSocket::IPv4Protocol && !address.isLoopback() && !address.isLinkLocal())
      return address.toString().toStdString();
  return {};
}

void ReadLocale(const QLocale& system, DeviceFacts& facts) {
  const bool isKnown = system.language() != QLocale::C;
  const QLocale locale = isKnown ? system : QLocale(QLocale::English, QLocale::UnitedStates);
  facts.Language = QLocale::languageToCode(locale.language(), QLocale::ISO639Part1).toStdString();
  facts.LanguageCode3 = QLocale::languageToCode(locale.language(), QLocale::ISO639Part2T).toStdString();
  facts.LanguageName = QLocale::languageToString(locale.language()).toStdString();
  facts.Region = QLocale::territoryToCode(locale.territory()).toStdString();
  facts.RegionCode3 = RegionCode3(facts.Region);
  facts.RegionName = QLocale::territoryToString(locale.territory()).toStdString();
}

DeviceFacts ReadFacts() {
  DeviceFacts facts;
  facts.Model = FirstLine("/sys/devices/virtual/dmi/id/product_name");
  if (facts.Model.empty()) facts.Model = QSysInfo::currentCpuArchitecture().toStdString();
  facts.Name = QSysInfo::machineHostName().toStdString();
  facts.System = QSysInfo::prettyProductName().toStdString();
  facts.Processor = Processor();
  facts.MemoryMegabytes = int(int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20);
  facts.Battery = Battery();
#if defined(Q_OS_ANDROID)
  facts.Kind = "Handheld", facts.Platform = "Android";
#elif defined(Q_OS_IOS)
  facts.Kind = "Handheld", facts.Platform = "iOS";
#elif defined(Q_OS_WASM)
  facts.Kind = "Desktop", facts.Platform = "WebGL";
#else
  facts.Kind = "Desktop", facts.Platform = "Linux";
#endif
  if (const auto* screen = qobject_cast<QGuiApplication*>(qApp) ? QGuiApplication::primaryScreen() : nullptr) {
    facts.Pixels = screen->size() * screen->devicePixelRatio();
    facts.DotsPerInch = screen->physicalDotsPerInch();
  }
  facts.AppId = App::Current().Setting("app-id");
  facts.AppVersion = App::Current().Setting("app-version");
  facts.EngineVersion = qVersion();
  return facts;
}

engine::Reach CurrentReach(const QNetworkInformation& network) {
  if (network.reachability() == QNetworkInformation::Reachability::Disconnected) return engine::Reach::None;
  return network.transportMedium() == QNetworkInformation::TransportMedium::Cellular ? engine::Reach::MobileData
                                                                                     : engine::Reach::LocalNetwork;
}

}  // namespace

Device::Device() : m_facts(ReadFacts()) {
  if (App::Current().Options().Sandbox) {
    ReadLocale(QLocale(QLocale::English, QLocale::UnitedStates), m_facts);  // the same on every machine
    return;
  }
  ReadLocale(QLocale::system(), m_facts);
  // Players change the language in the system's settings, and come back.
  Get<System>().OnFocus(this, [this](bool hasFocus) {
    if (hasFocus) ReadLocale(QLocale::system(), m_facts);
  });
  m_facts.Address = OwnAddress();
  // The libraries that know the network take a while to load.
  if (App::Current().Setting("needs-network") != "no")
    QThreadPool::globalInstance()->start([] { QNetworkInformation::availableBackends(); });
}

// At the first question.
void Device::FollowNetwork() {
  if (std::exchange(m_followsNetwork, true) || App::Current().Options().Sandbox) return;
  if (App::Current().Setting("needs-network") == "no") return;
  if (!QNetworkInformation::loadBackendByFeatures(QNetworkInformation::Feature::Reachability)) return;
  auto* network = QNetworkInformation::instance();
  m_reach = CurrentReach(*network);
  const auto update = [this, network] { SetReach(CurrentReach(*network)); };
  QObject::connect(network, &QNetworkInformation::reachabilityChanged, &m_connection, update);
  QObject::connect(network, &QNetworkInformation::transportMediumChanged, &m_connection, update);
}

std::string Device::Id() {
  if (!m_id.empty()) return m_id;
  const auto& options = App::Current().Options();
  const QByteArray machine = options.Sandbox ? QByteArray() : QSysInfo::machineUniqueId();
  if (!machine.isEmpty()) {
    // The machine's own number is nobody else's business, and two folders are two devices.
    QCryptographicHash hash(QCryptographicHash::Sha256);
    hash.addData(machine);
    hash.addData(QByteArray::fromStdString(options.DataFolder.string()));
    return m_id = hash.result().toHex().left(32).toStdString();
  }
  auto& secrets = Get<Secrets>();
  if (!secrets.IsReady()) return {};  // a new one would take the place of the one in the keyring
  if (!secrets.Has(IdName)) secrets.Set(IdName, QUuid::createUuid().toString(QUuid::Id128).toStdString());
  return m_id = secrets.Get(IdName);
}

engine::Reach Device::Reach() {
  FollowNetwork();
  return m_reach;
}

void Device::OnReach(Owner* owner, std::function<void(engine::Reach)> action) {
  FollowNetwork();
  m_onReach.Add(owner, std::move(action));
}

std::string Device::ReachName() {
  switch (Reach()) {
    case engine::Reach::None:
      return "NotReachable";
    case engine::Reach::MobileData:
      return "ReachableViaCarrierDataNetwork";
    case engine::Reach::LocalNetwork:
      break;
  }
  return "ReachableViaLocalAreaNetwork";
}

void Device::SetReach(engine::Reach reach) {
  if (std::exchange(m_reach, reach) != reach) m_onReach(reach);
}

}  // namespace engine
