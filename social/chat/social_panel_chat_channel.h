#pragma once
#include "rules/chat_channel.h"
#include "social/chat/social_panel_members_service.h"
#include "tables/chat/chat_feed.h"

namespace social {

// One channel of the chat platform, as the chat's drawer shows it: "rummy.ROOM_7", "rummy:01HX…".
class SocialPanelChatChannel : public tables::ChatFeed {
 public:
  static constexpr size_t FeedMaxMessages = 50;

  // The title is what players call it.
  SocialPanelChatChannel(std::string channelId, std::string title);
  ~SocialPanelChatChannel() override { EndLife(); }

  const std::string& ChannelId() const { return m_id; }
  void Send(const std::string& text, const std::string& to, engine::Reply<engine::Nothing> reply) override;
  void LeaveChannel() override;

  // Who is there, the player too.
  const std::vector<channel::Member>& Members() const { return m_members; }
  engine::Signal<bool> OnMembers;  // they have changed; whether the whole list has come anew

 private:
  using Line = tables::ChatMessageModel;

  void JoinChannel();
  void SetFeed();
  void GetParticipants();
  void Take(const channel::Message& message, bool isOld = false);
  void TakeEvent(const channel::Message& message);
  void BanUntil(int64_t time);
  // The line, and in whose conversation it stands; none if it is not for the player's eyes.
  std::optional<std::pair<std::string, Line>> Read(const channel::Message& message) const;
  void AddNews(const channel::Message& message, tables::Line says, Line::Tone tone);
  void AddNewsOf(const std::string& userId, const channel::Message& message, const char* plain, const char* withReason,
                 const std::string& reason);
  bool Knows(const std::string& messageId) const;
  void FindFaces();
  void FindNames();
  void Trim(tables::Conversation& conversation, bool isSeen) override;
  bool IsTable() const { return !rules::TableOfChannel(m_id).empty(); }
  std::string OwnKind() const;

  const std::string m_id, m_title;
  std::vector<channel::Member> m_members;
  std::map<std::string, std::optional<channel::Member>> m_moves;  // who came or went while the list was on its way
  std::set<std::string> m_unknown;                                // whose face has been asked for
  double m_heardUntil = 0;  // before the line was lost: a history goes further back than what is kept
  bool m_isLoaded = false, m_isListing = false, m_isWatcherTold = false, m_isLeft = false;
};

}  // namespace social
