#include "slots/machine/slots_machine_controller.h"

#include "content/game_utils.h"
#include "core/event_bus.h"
#include "core/storage/player_pref_service.h"
#include "engine/ask.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "quillongames/api/liveops/operation.pb.h"
#include "shell/loading/loading_tip_data.h"
#include "shell/texts/text_table.h"
#include "slots/bar/visit.h"
#include "slots/lobby/slots_lobby_controller.h"
#include "slots/platform/account.h"
#include "slots/platform/current_tracking.h"
#include "slots/platform/slots_floor.h"
#include "slots/web/web_slot_controller.h"
#include "telemetry/triggers/slots_action_triggerer.h"

namespace slots {

using shell::operator""_text;

constexpr const char* LeftHanded = "RotateBetPanel";
constexpr double TIMEOUT_SLOTS_INIT = 30;

void SlotsMachineController::Begin() {
  Get<CurrentTracking>().Begin();
  Get<Visit>().Begin(this);
  m_tip = QString::fromStdString(shell::LoadingTipData::GetRandomTip(quillongames::api::liveops::GAME_TYPE_SLOTS));
  auto& preferences = Get<core::PlayerPrefService>();
  m_isLeftHanded = preferences.GetFloat(LeftHanded) > 0.5f;
  OnToggle("BTN_LeftHand", [this, &preferences](bool isLeft) {
    preferences.SetFloat(LeftHanded, isLeft ? 1 : 0);
    preferences.Save();
    Set(m_isLeftHanded, isLeft);
  });
  On("BTN_Machines", [this] { Get<SlotsFloor>().GoTo(SlotsFloor::Lobby); });
  Load();
}

void SlotsMachineController::Update(double) {
  if (!m_machine) return;
  ShowLoaded(m_machine->Loaded());
  if (m_machine->Loaded() >= MachineController::KnownAt) m_givingUp.Stop();  // the rest depends on files alone
}

// The platform repeats its calls for minutes.
engine::Routine SlotsMachineController::GiveUp() {
  co_await engine::RealSeconds(TIMEOUT_SLOTS_INIT);
  qCritical("[SlotMachine] Nobody answers");
  CloseGame("LOADER_CONNECTION_PROBLEMS_DESCRIPTION"_text, "LOADER_CONNECTION_PROBLEMS_TITLE"_text);
}

engine::Routine SlotsMachineController::Load() {
  m_givingUp = GiveUp();
  Get<SlotsFloor>().TakeStep();  // whoever left before its machine stood plays for nothing now
  int wanted = std::exchange(Get<content::GameUtils>().AutoLoadMachineID, -1);
  if (wanted < 0) {
    auto* lobby = engine::Scenes::FindIn<SlotsLobbyController>(InScene());
    connect(lobby, &SlotsLobbyController::changed, this, [this, lobby] {
      if (lobby->IsShown()) m_givingUp.Stop();  // the player chooses
    });
    const auto chosen = co_await engine::Ask(*lobby, &SlotsLobbyController::Choose);
    if (!chosen)
      co_return CloseGame("LOADER_CONNECTION_PROBLEMS_DESCRIPTION"_text, "LOADER_CONNECTION_PROBLEMS_TITLE"_text);
    wanted = chosen.Data;
    m_givingUp = GiveUp();
  }
  Set(m_thumbnail, ThumbnailOf(wanted, "NewStyle"));
  co_await Get<Platform>().Ready();
  if (Get<login::KlavionService>().IsKalambaSlot(wanted)) co_return void(OpenPage(wanted));
  const auto opened = co_await engine::Ask(*m_machine, &MachineController::Open, wanted);
  m_givingUp.Stop();
  if (IsLeaving()) co_return;
  if (!opened) {
    qWarning("[SlotMachine] %s", opened.Error.c_str());
    if (opened.Code == engine::Status::Unimplemented)  // a newer app can show it
      co_return CloseGame("NOT_OPEN_YET"_text, "NOT_OPEN_YET_TITLE"_text);
    co_return CloseGame("ERROR_LOAD_BUNDLE"_text, "POPUP_ERROR_TITLE"_text);
  }
  Stand(wanted);
  Get<core::UiBus>().Send(portal::OnHideHUD{.hide = true});
  co_await GuideNewcomer();
  Get<Visit>().ShowNotices(this);
}

// Of a machine that another company plays. It lies over this scene, and goes with it.
engine::Routine SlotsMachineController::OpenPage(int gameId) {
  const login::SlotsGame game = *Get<login::KlavionService>().GameWith(gameId);
  AtEnd([] { Get<engine::Scenes>().Unload(WebSlotController::SceneName); });
  const auto opened = co_await engine::Answer<engine::Nothing>([&](engine::Reply<engine::Nothing> reply) {
    Get<core::INavigationService>().Open<WebSlotController>(
        WebSlotController::SceneName,
        {.Game = game, .Admitted = {this, [this](const auto&) { m_givingUp.Stop(); }}, .Opened = std::move(reply)});
  });
  m_givingUp.Stop();
  if (!opened) co_return CloseGame("ERROR_LOAD_BUNDLE"_text, "POPUP_ERROR_TITLE"_text);
  Stand(gameId);
  ShowBar(true);  // its page hides the buttons of this scene
}

// The statistics know its bets by its name.
void SlotsMachineController::Stand(int gameId) {
  Get<telemetry::SlotsActionTriggerer>().SetSlotOpened(std::to_string(gameId));
  AtEnd([] { Get<telemetry::SlotsActionTriggerer>().SetSlotOpened({}); });
  Get<CurrentTracking>().End();
  TellReady(portal::GameIds::SlotsMachine);
}

// Three times a hand shows the button.
engine::Routine SlotsMachineController::GuideNewcomer() {
  if (m_machine->IsPlaying()) co_return;  // free spins wait here: it is no newcomer
  const int64_t chips = m_machine->Now().Chips;
  const auto guided = co_await engine::Ask(m_guided, &GuidedSpins::Begin, m_machine->Now().Id);
  if (!guided || !guided.Data) co_return;
  // Whoever didn't wait for the answer plays with real chips.
  if (m_machine->IsPlaying() || m_machine->Now().Chips != chips) co_return m_guided.Forget();
  AtEnd([this] { m_guided.Leave(); });
  Get<core::UiBus>().Send(portal::OnShowSlotsTutorial{true});
  m_machine->Guide(&m_guided);
  for (int spin = 1; m_guided.Has(); ++spin) {
    Set(m_guidedTo, spin);
    co_await engine::Until([this] { return m_machine->IsPlaying(); });
    Set(m_guidedTo, 0);
    co_await engine::Until([this] { return !m_machine->IsPlaying(); });
  }
  m_guided.Finish();
  m_machine->Guide(nullptr);
  Get<core::UiBus>().Send(portal::OnShowSlotsTutorial{false});
}

const char* SlotsMachineController::ReasonToStay() const {
  if (m_guided.IsPending()) return "SLOTS_LEAVE_GUIDED"_text;
  return m_machine && m_machine->IsTurning() ? "SLOTS_LEAVE"_text : nullptr;  // what they have won is paid
}

}  // namespace slots
