#pragma once
#include <QtCore/QVariant>
#include <optional>
#include <string>
#include <string_view>

#include "friends/presence_session.h"
#include "shell/notices/toast.h"
#include "shell/texts/text_table.h"

// What the social screens have in common.
namespace social {

using shell::operator""_text;

// A room as players read it, in their own language if the app knows it: bingo's rooms by their ids, the portal's own by
// names such as "friends". What somebody has named stays; where nothing tells that it is private, only its capitals do.
std::string NameOfRoom(const std::string& id, const std::string& name, std::optional<bool> isPrivate = {});

// Where a picture lies in a size: the portal's addresses have "{size}" in its place.
std::string PictureOf(std::string address, std::string_view size);

// A player as QML shows them: id, name, avatar.
QVariantMap FaceOf(const friends::Person& person);

// Tells in a notice how something ended; {0} in its text is the player whom it is about.
void Tell(const char* key, bool isGood, const std::string& name = {});
template <class T>
void Tell(const engine::Result<T>& answer, const char* done, const char* refused, const std::string& name = {}) {
  Tell(answer ? done : shell::WhyNot(answer, refused), answer.Ok, name);
}

// Takes down what the player has done: "feature.friends.open".
void TrackDeed(const std::string& action);

}  // namespace social
