#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "game/data/records/ArtifactPackConfigHelper.h"

namespace GameModule {

// What the packs of cards and artifacts hold, and what they hold next. The place of an entry is its slot: each purchase
// draws something else for it, while its count stays.
struct PackDraw {
  using PackConfig = DataModule::PackConfig;
  using Candidates = std::vector<std::string>;

  static const std::string& Pick(const Candidates& from);
  // Draws for one slot after the other among what `candidates` names for it and no earlier slot took. Where nothing is
  // left, the slot keeps what it had.
  static PackConfig Anew(const PackConfig& old,
                         const std::function<Candidates(int slot, const std::string& id)>& candidates);

  // A legendary card of a people, an epic and a rare one: none that was in it.
  static PackConfig OfPeople(const PackConfig& old, int people);
  // Under the older rules of artifacts.
  static PackConfig OfArtifacts(const PackConfig& old, std::string_view reward);
  // Three common cards.
  static PackConfig OfCommonCards(const PackConfig& old);
  // Another card of the same people and rarity for each.
  static PackConfig OfAllPeoples(const PackConfig& old);

  // "1013:10;1004:20", and back. Entries without an id or a count are passed over.
  static std::string Write(const PackConfig& content);
  static PackConfig Read(std::string_view reward);
};

}  // namespace GameModule
