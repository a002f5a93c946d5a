#include "localportal/liveops/content.h"

#include <google/protobuf/text_format.h>

#include <QtCore/QDir>
#include <algorithm>
#include <functional>

#include "engine/packed.h"
#include "localportal/bingo/bank.h"
#include "localportal/blackjack/blackjack.h"
#include "localportal/http.h"
#include "localportal/liveops/wheels.h"
#include "localportal/people/residents.h"
#include "localportal/store/payments.h"
#include "localportal/tables/hosts.h"
#include "localportal/tables/tables.h"

namespace localportal {

using namespace quillongames::api::liveops;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using LobbyGame = quillongames::api::liveops::Game;

namespace {

constexpr const char* Folder = "liveops/";
constexpr std::string_view OwnAddress = "portal:";

// Turns the content that is the same for everybody into one player's.
class Filler {
 public:
  Filler(Portal& portal, const Account& player, const LiveOpsContent& whole)
      : m_address(portal.Get<Http>().Address()),
        m_bonuses(portal.Get<Bonuses>()),
        m_payments(portal.Get<Payments>()),
        m_player(player.Id),
        m_chips(player.Chips + portal.Get<Tables>().StakedBy(player.Id) + portal.Get<Blackjack>().StakedBy(player) +
                portal.Get<BingoBank>().StakedBy(player.Id)),
        m_isInvited(m_bonuses.HasAnsweredInvitationToday(m_player)) {
    whole.Each<ShowProgressiveBonus>([this](const auto& calendar) {
      const auto days = m_bonuses.Of(m_player, BonusOf(calendar.button().callback_request()));
      m_isFirstDay = days.Total == days.Claimed;
    });
    m_hasJustCome = portal.Get<Residents>().AreAwake() && !m_bonuses.HasClaimedBefore(m_player);
  }

  void Fill(Message& message) {
    Prepare<Operations>(message, [this](auto& operations) { LeaveOutWhatIsClaimed(operations); });
    Prepare<ShowRoulette>(message, [this](auto& wheel) { Draw(wheel); });
    Prepare<ShowSuperDailyBonus>(message, [this](auto& wheel) { DressAndDraw(wheel); });
    Prepare<Payments::Pack>(message, [this](auto& pack) { m_payments.Sign(pack, m_player); });
    Prepare<ShowProgressiveBonus>(message, [this](auto& calendar) { MarkDay(calendar); });
    Prepare<VideoAdsPopup>(message, [this](auto& videos) { CountWatched(videos); });
    Prepare<LobbyElement>(message, [](auto& tile) {
      if (tile.has_game() && !tile.has_op()) *tile.mutable_op()->mutable_open_game()->mutable_game() = tile.game();
    });
    Prepare<BottomBarElement>(message, [this](auto& element) {
      if (element.title_key() == "HOURLY_BONUS") SetTimer(*element.mutable_behaviour(), "hourly");
    });
    Prepare<ShowDailyBonusTimer>(
        message, [this](auto& shown) { SetTimer(*shown.mutable_timer()->mutable_behaviour(), "wheel"); });
    Prepare<Button>(message, [this](auto& button) {
      const auto bonus = BonusOf(button.callback_request());
      if (button.behaviour().has_recurrent_timer() && !bonus.empty()) SetTimer(*button.mutable_behaviour(), bonus);
    });
    Prepare<ShowLeaderboard>(message, [](auto& rankings) {
      if (rankings.prefixes().empty())
        for (const auto& [game, kind] : GameKind::All())
          if (!kind.IsMiniGame) rankings.add_prefixes(game);
    });
    Prepare<CallbackRequest>(message, [this](auto& request) { Sign(request); });
    Prepare<Operation::MetaInfo>(message, [](auto& info) {
      if (info.has_until() && info.until().seconds() == 0) info.mutable_until()->set_seconds(Bonuses::Midnight());
    });
    FillParts(message);
  }

 private:
  template <class Wanted, class Change>
  static void Prepare(Message& message, Change change) {
    if (message.GetDescriptor() == Wanted::descriptor()) change(static_cast<Wanted&>(message));
  }

  void FillParts(Message& message) {
    const auto* reflection = message.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    reflection->ListFields(message, &fields);
    for (const auto* field : fields) {
      if (field->cpp_type() == FieldDescriptor::CPPTYPE_STRING && !field->is_repeated()) {
        const std::string text = reflection->GetString(message, field);
        if (text.starts_with(OwnAddress))
          reflection->SetString(&message, field, m_address + text.substr(OwnAddress.size()));
      } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE) {
        if (!field->is_repeated())
          Fill(*reflection->MutableMessage(&message, field));
        else
          for (int i = 0; i < reflection->FieldSize(message, field); ++i)
            Fill(*reflection->MutableRepeatedMessage(&message, field, i));
      }
    }
  }

  static std::string BonusOf(const CallbackRequest& request) {
    GiveEconomicResources grant;
    for (const auto& action : request.actions())
      if (action.UnpackTo(&grant)) return grant.signature();
    return {};
  }

  // Whoever is here for the first day by the calendar is to find their way and play: nobody invites them to another
  // game, sells them a spin or asks for a rating yet. Among residents, where people play and nobody tries things out,
  // what brings players back begins the next day, too: the wheel and the calendar.
  bool IsForLater(const Operation& operation) const {
    if (m_hasJustCome && operation.has_show_roulette()) return true;
    if (!m_isFirstDay) return false;
    const auto& buttons = operation.show_popup().buttons();
    return operation.has_show_super_daily_bonus() || operation.has_show_app_rating_popup() ||
           std::ranges::any_of(buttons, [](const auto& button) { return button.operation().has_open_game(); });
  }

  // A video pays the stake of whoever has less.
  bool IsForThePoor(const Operation& operation) const {
    return operation.has_watch_video_to_play() &&
           m_chips >= operation.watch_video_to_play().economic_resource().amount();
  }

  // A gift or a wheel is there until it is claimed, an offer until it is bought that day; everything else shows its
  // countdown.
  bool IsClaimed(const Operation& operation) const {
    const auto& buttons =
        operation.has_show_roulette() ? operation.show_roulette().buttons() : operation.show_popup().buttons();
    return std::ranges::any_of(buttons, [this](const auto& button) {
      const auto bonus = BonusOf(button.callback_request());
      return (!bonus.empty() && m_bonuses.Of(m_player, bonus).Claimed > 0) ||
             (button.operation().has_purchase() &&
              m_payments.HasBoughtToday(m_player, button.operation().purchase().product().price_point()));
    });
  }

  // Offers are explained to those who have never bought anything, and there is one invitation a day at most.
  void LeaveOutWhatIsClaimed(Operations& operations) {
    auto& list = *operations.mutable_operations();
    for (int i = 0; i < list.size();) {
      const auto& buttons = list[i].show_popup().buttons();
      const bool isInvitation = !buttons.empty() && Bonuses::IsInvitation(BonusOf(buttons[0].callback_request()));
      if (IsForLater(list[i]) || IsForThePoor(list[i]) || IsClaimed(list[i]) || (isInvitation && m_isInvited) ||
          (list[i].show_feature().feature_id() == "OfferDialogScene" && m_payments.HasEverBought(m_player))) {
        list.DeleteSubrange(i, 1);
      } else {
        m_isInvited |= isInvitation;
        ++i;
      }
    }
  }

  // The same prize until it is claimed; the bigger, the rarer.
  void Draw(ShowRoulette& wheel) {
    if (wheel.buttons().empty() || wheel.values().empty()) return;
    const auto bonus = BonusOf(wheel.buttons(0).callback_request());
    const int before = m_bonuses.Of(m_player, bonus).Total;
    if (before == 0) wheel.set_title("Welcome");
    const int winner = SliceOf(wheel, before, m_player);
    wheel.set_winner_position(uint32_t(winner));
    SetAmount(*wheel.mutable_buttons(0)->mutable_callback_request(), wheel.values(winner).economic_resource().amount());
  }

  // Its prize, too, is drawn already. The dress follows the season, and on a season's last day it says so.
  void DressAndDraw(ShowSuperDailyBonus& wheel) {
    if (wheel.show_roulette().values().empty()) return;
    wheel.mutable_show_roulette()->set_winner_position(uint32_t(m_payments.SliceOf(m_player, wheel)));
    const auto season = SeasonAt(Database::Now());
    wheel.set_skin(season.Dress);
    if (!season.EndsAt) return;
    wheel.mutable_ends_at()->set_seconds(season.EndsAt);
    wheel.set_last_chance(season.EndsAt == Bonuses::Midnight());
  }

  void MarkDay(ShowProgressiveBonus& calendar) {
    if (calendar.steps().empty()) return;
    const auto bonus = BonusOf(calendar.button().callback_request());
    const int today = m_bonuses.Of(m_player, bonus).Total % calendar.steps_size();
    for (int i = 0; i < calendar.steps_size(); ++i) calendar.mutable_steps(i)->set_step(uint32_t(i + 1));
    calendar.mutable_steps(today)->set_current(true);
    SetAmount(*calendar.mutable_button()->mutable_callback_request(),
              calendar.steps(today).economic_resource().amount());
  }

  void CountWatched(VideoAdsPopup& videos) {
    const int steps = videos.stage_rewards_size();
    const int watched = m_bonuses.Of(m_player, "videos").Claimed;
    videos.set_stage(uint32_t(watched));
    videos.set_last_stage(uint32_t(steps));
    videos.mutable_recurrent_timer()->mutable_frequency()->set_seconds(Bonuses::PeriodOf("videos"));
    videos.mutable_recurrent_timer()->mutable_remaining()->set_seconds(Bonuses::Midnight() - Database::Now());
    if (watched >= steps) return;
    GiveEconomicResources grant;
    videos.stage_rewards(watched).UnpackTo(grant.mutable_resource());
    grant.set_signature("videos");
    videos.mutable_collect_button()->mutable_callback_request()->add_actions()->PackFrom(grant);
  }

  void SetTimer(Behaviour& behaviour, const std::string& bonus) {
    auto& timer = *behaviour.mutable_recurrent_timer();
    timer.mutable_frequency()->set_seconds(Bonuses::PeriodOf(bonus));
    const bool isForLater = m_hasJustCome && (bonus == "wheel" || bonus == "calendar");
    timer.mutable_remaining()->set_seconds(isForLater ? Bonuses::Midnight() - Database::Now()
                                                      : m_bonuses.Of(m_player, bonus).SecondsLeft);
  }

  static void SetAmount(CallbackRequest& request, int64_t amount) {
    for (auto& action : *request.mutable_actions()) {
      GiveEconomicResources grant;
      if (!action.UnpackTo(&grant)) continue;
      grant.mutable_resource()->set_amount(amount);
      action.PackFrom(grant);
    }
  }

  void Sign(CallbackRequest& request) {
    for (auto& action : *request.mutable_actions()) {
      GiveEconomicResources grant;
      if (!action.UnpackTo(&grant)) continue;
      const std::string bonus = grant.signature();
      m_bonuses.Sign(grant, m_player, bonus);
      action.PackFrom(grant);
    }
  }

  const std::string m_address;
  Bonuses& m_bonuses;
  Payments& m_payments;
  const int64_t m_player, m_chips;  // with what lies on tables, in an open hand and at bingo
  bool m_isFirstDay = false, m_hasJustCome = false;
  bool m_isInvited;  // to another game, today
};

// In small letters, without what separates words.
std::string Plain(const std::string& name) {
  std::string plain;
  for (const char letter : name)
    if (letter != '_' && letter != ' ') plain += char(std::tolower(static_cast<unsigned char>(letter)));
  return plain;
}

}  // namespace

const LobbyGame* LiveOpsContent::GameNamed(const std::string& name) const {
  const std::string wanted = Plain(name);
  const auto isId = [&](const LobbyGame& game) { return Plain(game.internal_id()) == wanted; };
  const auto isType = [&](const LobbyGame& game) { return Plain(TypeName(game.game_type())) == wanted; };
  const auto begins = [&](const LobbyGame& game) { return Plain(TypeName(game.game_type())).starts_with(wanted); };
  for (const auto& fits : std::initializer_list<std::function<bool(const LobbyGame&)>>{isId, isType, begins})
    if (const auto found = std::ranges::find_if(m_games, fits); !wanted.empty() && found != m_games.end())
      return &*found;
  return nullptr;
}

void LiveOpsContent::EachWithin(const Message& whole, const google::protobuf::Descriptor& type,
                                const std::function<void(const Message&)>& take) {
  if (whole.GetDescriptor() == &type) return take(whole);
  const auto* reflection = whole.GetReflection();
  std::vector<const FieldDescriptor*> fields;
  reflection->ListFields(whole, &fields);
  for (const auto* field : fields) {
    if (field->cpp_type() != FieldDescriptor::CPPTYPE_MESSAGE) continue;
    if (!field->is_repeated())
      EachWithin(reflection->GetMessage(whole, field), type, take);
    else
      for (int i = 0; i < reflection->FieldSize(whole, field); ++i)
        EachWithin(reflection->GetRepeatedMessage(whole, field, i), type, take);
  }
}

void LiveOpsContent::Set(std::vector<Liveops> content) {
  m_content = std::move(content);
  m_games.clear();
  Each<LobbyGame>([this](const LobbyGame& game) { m_games.push_back(game); });
  // A table game need not be named there, if it is called like its type.
  for (const auto& [id, _] : GameKind::All()) {
    auto type = GAME_TYPE_INVALID;
    if (GameNamed(id) || !GameType_Parse("GAME_TYPE_" + QString::fromStdString(id).toUpper().toStdString(), &type))
      continue;
    auto& game = m_games.emplace_back();
    game.set_game_type(type);
    game.set_internal_id(id);
  }
}

std::string LiveOpsContent::TypeName(GameType type) {
  const std::string full = GameType_Name(type);  // GAME_TYPE_POKER_TEXAS_HOLDEM
  std::string name;
  for (size_t i = std::string_view("GAME_TYPE_").size(); i < full.size(); ++i)
    if (full[i] != '_') name += full[i - 1] == '_' ? full[i] : char(std::tolower(full[i]));
  return name;
}

LiveOpsContent::LiveOpsContent(Portal& portal) : m_portal(portal) {
  std::vector<Liveops> content;
  const QDir folder(QStringLiteral(":/packed/") + QLatin1String(Folder));
  for (const auto& name : folder.entryList({QStringLiteral("*.textproto")}, QDir::Files, QDir::Name)) {
    const auto text = engine::Packed::Read(Folder + name.toStdString());
    if (!google::protobuf::TextFormat::ParseFromString(text.Data, &content.emplace_back()))
      throw std::runtime_error(name.toStdString() + " cannot be read; the log tells the line");
  }
  Set(std::move(content));
}

std::vector<Liveops> LiveOpsContent::For(const Account& player) {
  auto content = m_content;
  Filler filler(m_portal, player, *this);
  for (auto& record : content) filler.Fill(record);
  return content;
}

Liveops LiveOpsContent::For(const Account& player, const std::string& decisionPoint) {
  Liveops content;
  for (const auto& record : m_content)
    for (const auto& entry : record.ops()) {
      if (entry.key() == decisionPoint) *content.add_ops() = entry;
      // After a video the ladder of the lobby comes again, one step further.
      if (decisionPoint != "AfterVideoAd") continue;
      for (const auto& operation : entry.value().operations())
        if (operation.show_lobby().main_lobby().has_video_ads()) {
          auto& after = *content.add_ops();
          after.set_key(decisionPoint);
          *after.mutable_value()->add_operations()->mutable_show_video_ad_popup()->mutable_video_ads() =
              operation.show_lobby().main_lobby().video_ads();
        }
    }
  Filler(m_portal, player, *this).Fill(content);
  return content;
}

}  // namespace localportal
