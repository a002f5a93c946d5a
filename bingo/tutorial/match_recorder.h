#pragma once
#include <string>
#include <vector>

#include "bingo/bingo_service.h"
#include "core/described.h"
#include "engine/latest.h"

namespace bingo {

// What the server has told, and how many seconds after the first of its match.
struct BaseResponseTime {
  std::string tid, from, type, raw;
  double secondsDelay = 0;
  FIELDS(tid, from, type, raw, secondsDelay)
};
struct MatchResponseData {
  std::vector<BaseResponseTime> listResponseTime;
  FIELDS(listResponseTime)
};

// For testers: the console's `bingorecord` writes the next whole match of the room into a file, and `bingoplay` plays
// it again, for whoever has nothing at stake. Nothing is paid.
class MatchRecorder : public engine::Service {
 public:
  MatchRecorder();
  bool IsPlaying() const { return m_playing.IsRunning(); }

 private:
  bool Record();
  bool Play(const std::string& file);
  void Take(std::string_view type, std::string frame);
  void Write(const std::string& match);
  engine::Routine PlayOn(MatchResponseData match);
  void End();
  // Whose match it was and where is filled in when it is played.
  static std::string Replaced(std::string frame, bool isForPlayer);

  MatchResponseData m_match;
  double m_began = 0;
  bool m_isRecording = false, m_isWhole = false;
  engine::Latest m_playing;
};

}  // namespace bingo
