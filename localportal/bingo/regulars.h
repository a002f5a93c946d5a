#pragma once
#include <QtGui/QImage>
#include <string>
#include <vector>

#include "localportal/portal.h"
#include "rules/bingo_messages.h"
#include "rules/chance.h"

namespace localportal {

// Who fills a hall besides players and residents: a name and a face, but no account and no profile.
struct BingoRegulars {
  static std::vector<rules::bingo::Player> Some(Portal& portal, int count, rules::Chance& chance);
  // The picture that the portal serves for this id; none if it is nobody's.
  static QImage FaceOf(const std::string& id);
};

// Where a player's picture lies, as bingo's messages tell it.
rules::bingo::Avatar BingoAvatar(Portal& portal, const std::string& hash);

}  // namespace localportal
