#pragma once
#include "marketplace/catalogue.h"

namespace marketplace {

// A difference between what I wear and what I try on.
struct Change {
  enum class Kind { Buy, Wear, TakeOff, Skin };
  Kind What;
  Worn Thing;  // none for the skin, which is only a colour
  bool operator==(const Change&) const = default;
};

// What I own, what I wear, and what I have chosen since. All else that the shop shows follows from that: what I try on,
// the basket, and what it costs.
class Dressing {
 public:
  Dressing(std::shared_ptr<const Catalogue> catalogue, const wire::State& told);

  // Whoever chooses a thing sees it: what would hide it comes off, and is back when the thing is dropped. What I don't
  // own and can't see any more isn't bought.
  void Choose(const Thing& thing, const std::string& colour);
  void Choose(const rules::outfit::Costume& costume);
  // What was chosen from another catalogue, as far as this one has it.
  void ChooseLike(const Dressing& other);
  void ChooseSkin(const std::string& colour);
  // From now on all things of this kind are shown in this colour; one that I try on changes, too.
  void ChooseColour(const std::string& kind, const std::string& colour);
  // Takes off what I try on: what I wear is back, or comes off itself.
  void TakeOff(const std::string& kind);
  // The same for a whole costume. The skin stays as I have chosen it.
  void TakeOff(const rules::outfit::Costume& costume);
  void Undo(const Change& change);
  void UndoAll();
  // What I have tried on is mine, and I wear it.
  void Save();

  std::vector<Worn> Tried() const;
  const std::vector<Worn>& Wears() const { return m_worn; }
  std::vector<Worn> TriedWith(const rules::outfit::Costume& costume) const;
  std::vector<Change> Changes() const;
  rules::outfit::Bill Price(int64_t time) const;
  // What is still to be paid for it, and what it would cost without offers.
  rules::outfit::Bill PriceOf(const rules::outfit::Costume& costume, int64_t time) const;

  bool Owns(const Worn& one) const;
  bool Owns(const rules::outfit::Costume& costume) const;
  bool IsTried(const Worn& one) const;
  bool IsTried(const rules::outfit::Costume& costume) const;
  // Whether it may come off: all that isn't worn yet does.
  bool ComesOff(const Worn& one) const;
  // The colour in which the shop shows a thing.
  std::string ColourOf(const Thing& thing) const;
  const std::string& Skin() const { return m_skin; }
  // All that I own, in each colour.
  std::vector<Worn> Wardrobe() const;

 private:
  struct Choice {
    std::string Kind;
    Worn Thing;     // none: nothing
    int Batch = 0;  // of a costume, whose pieces leave each other alone
  };
  // Of a costume, in the colour that choosing it gives.
  Worn AsChosen(const Worn& piece) const;
  std::vector<const Choice*> Counting() const;
  std::map<std::string, Worn> TriedByKind() const;
  void Forget(const std::string& kind);
  void UndoClothes();
  const Worn* WornOf(const std::string& kind) const;

  std::shared_ptr<const Catalogue> m_catalogue;
  std::vector<Worn> m_worn;
  std::map<int64_t, std::vector<std::string>> m_owned;  // colours
  std::string m_wornSkin, m_skin;
  std::vector<Choice> m_choices;  // the newest last, one of a kind
  std::map<std::string, std::string> m_shades;
};

}  // namespace marketplace
