#pragma once
#include "localportal/accounts/accounts.h"
#include "localportal/bazaar/figures.h"
#include "localportal/bazaar/stock.h"
#include "quillongames/api/bazaar/bazaar.pb.h"

namespace localportal {

// The shop for figures: what is sold, what each player owns, and what they wear. A player has an outfit for each
// gender.
class Bazaar {
 public:
  explicit Bazaar(Portal& portal);

  quillongames::api::bazaar::Catalog Catalogue(const std::string& gender);
  quillongames::api::bazaar::State StateOf(const Account& who);
  // Puts on what the pictures show, and takes the chips for what is new.
  Answer<quillongames::api::bazaar::SaveUserStateResponse> Save(
      const Account& who, const quillongames::api::bazaar::SaveUserStateRequest& request);

  const Stock& Goods() const { return m_stock; }
  // "boy" or "girl"; empty if the player hasn't said.
  static std::string GenderOf(const Account& who);
  // Draws the player's figure as far as the waist, on any thread: a newcomer's until they have saved another. Null
  // without a gender.
  std::function<QImage()> BustOf(const Account& who);
  // Another for each outfit.
  std::string LookOf(const Account& who);

 private:
  Clothes WornBy(const Account& who);
  std::map<int64_t, std::vector<std::string>> OwnedBy(const Account& who);
  bool MayHave(const rules::outfit::Worn& one) const;

  Portal& m_portal;
  Accounts& m_accounts;
  Database& m_database;
  Stock m_stock;
  const std::shared_ptr<Busts> m_busts = std::make_shared<Busts>();
};

}  // namespace localportal
