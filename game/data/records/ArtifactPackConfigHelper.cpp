/*
 * Builds the content of an artifact pack from its reward template, its present content and the
 * table of artifacts. The text is first parsed into artifacts and extras; then Rebuild fills one
 * slot for each wanted rarity, and the results are joined into one ordered map. The public
 * functions differ mainly in two switches of Rebuild: whether slots are drawn at random and
 * whether present artifacts may stay.
 */
#include "game/data/records/ArtifactPackConfigHelper.h"

#include "engine/base/Dice.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/data/tables/GlobalPropInfo.h"

namespace DataModule {

namespace {

using Helper = ArtifactPackConfigHelper;
using Entries = std::vector<Helper::RewardEntry>;

// The first entry of an id counts.
PackConfig BuildOrderedDictionary(const Entries& artifactEntries, const Entries& extraEntries) {
  // Artifacts go in first and so come before the extras. Entries without an id are dropped.
  PackConfig config;
  for (const Entries* entries : {&artifactEntries, &extraEntries}) {
    for (const auto& [id, count] : *entries) {
      if (!id.empty()) config.TryAdd(id, count);
    }
  }
  return config;
}

// Fills the slots one after the other.
class Rebuild {
 public:
  // Keeps a reference, so the table must outlive this object. The used ids are never cleared, so
  // each object serves a single From.
  explicit Rebuild(const RowList<GlobalPropInfo>& artifacts) : table_(artifacts) {}
  // Draws instead of taking the first that fits.
  bool random = false;
  bool keepCurrentSlots = false;

  PackConfig From(const PackConfig& current, std::string_view reward) {
    Entries templateArtifacts, templateExtras, currentArtifacts, currentExtras;
    Helper::ParseRewardTemplate(reward, templateArtifacts, templateExtras);
    // Present content carries no kind, so being in the table is what makes an id an artifact here;
    // in the template the word "Prop" decides.
    for (const auto& [id, count] : current) {
      (table_.Find(id) ? currentArtifacts : currentExtras).push_back({id, count});
    }
    Entries artifacts;
    // The longer list decides, up to three: two planned and three present artifacts give three
    // slots, five present ones still three.
    const std::size_t slots = std::min(std::size(Helper::DesiredArtifactRareLevels),
                                       std::max(templateArtifacts.size(), currentArtifacts.size()));
    for (std::size_t slot = 0; slot < slots; ++slot) {
      const auto* now = slot < currentArtifacts.size() ? &currentArtifacts[slot] : nullptr;
      const auto* planned = slot < templateArtifacts.size() ? &templateArtifacts[slot] : nullptr;
      const std::string id = Select(Helper::DesiredArtifactRareLevels[slot], now && keepCurrentSlots ? now->Id : "",
                                    planned ? planned->Id : "");
      if (id.empty()) continue;
      // The count belongs to the slot, not the artifact: a new artifact takes over the present
      // count. One of the two entries exists for every slot, so the 0 is never reached.
      artifacts.push_back({id, now ? now->Count : planned ? planned->Count : 0});
      used_.push_back(id);
    }
    // Extras are not mixed: the present ones stay whole, and the template's serve only when there
    // are none.
    return BuildOrderedDictionary(artifacts, currentExtras.empty() ? templateExtras : currentExtras);
  }

 private:
  bool IsUsable(const std::string& id) const { return table_.Find(id) && std::ranges::find(used_, id) == used_.end(); }
  bool IsValid(const std::string& id, std::string_view rareLevel) const {
    return IsUsable(id) && table_.Find(id)->rareLevel == rareLevel;
  }
  // Rarity comes first: the preferred id, the planned one, then any unused artifact of that rarity
  // in the table. A random draw goes straight to the table.
  std::string Select(std::string_view rareLevel, const std::string& preferred, const std::string& planned) const {
    if (!random) {
      if (IsValid(preferred, rareLevel)) return preferred;
      if (IsValid(planned, rareLevel)) return planned;
    }
    std::vector<std::string> candidates;
    for (const GlobalPropInfo& info : table_) {
      if (IsValid(info.id, rareLevel)) candidates.push_back(info.id);
    }
    if (!candidates.empty()) {
      const int at = random ? engine::Dice::Shared().Range(0, static_cast<int>(candidates.size())) : 0;
      return candidates[static_cast<std::size_t>(at)];
    }
    // No unused artifact has this rarity, so one of another rarity may fill the slot. If neither
    // id is usable, the empty result leaves the slot out.
    if (IsUsable(preferred)) return preferred;
    return IsUsable(planned) ? planned : std::string();
  }

  const RowList<GlobalPropInfo>& table_;
  std::vector<std::string> used_;
};

}  // namespace

// Appends to both lists without clearing them. "Prop:a,2;Coin:b,50;Prop:c" gives artifact a with 2
// and extra b with 50; the last piece has no count and is skipped.
void Helper::ParseRewardTemplate(std::string_view reward, Entries& artifactEntries, Entries& extraEntries) {
  if (reward.empty()) return;
  for (const std::string_view piece : engine::Split(reward, ';')) {
    const std::size_t colon = piece.find(':');
    if (colon == piece.npos || colon + 1 == piece.size()) continue;
    const std::vector<std::string_view> parts = engine::Split(piece.substr(colon + 1), ',');
    const auto count = parts.size() < 2 ? std::nullopt : engine::ParsePlainInt(parts[1]);
    if (!count) continue;
    (engine::EqualIgnoringCase(piece.substr(0, colon), "Prop") ? artifactEntries : extraEntries)
        .push_back({std::string(parts[0]), *count});
  }
}

PackConfig Helper::BuildConfigFromRewardTemplate(std::string_view reward) {
  Entries artifacts, extras;
  ParseRewardTemplate(reward, artifacts, extras);
  return BuildOrderedDictionary(artifacts, extras);
}

// With no present content, ids and counts come from the template, and a planned artifact of the
// wrong rarity is replaced by the first fitting one in the table.
PackConfig Helper::BuildInitialBGroupConfig(std::string_view reward, const RowList<GlobalPropInfo>& propInfoList) {
  return Rebuild(propInfoList).From({}, reward);
}

PackConfig Helper::BuildRefreshedArtifactConfig(const PackConfig& currentConfig, std::string_view reward,
                                                const RowList<GlobalPropInfo>& propInfoList) {
  Rebuild rebuild(propInfoList);
  rebuild.random = true;
  return rebuild.From(currentConfig, reward);
}

bool Helper::NormalizeBGroupConfigInPlace(PackConfig& currentConfig, std::string_view reward,
                                          const RowList<GlobalPropInfo>& propInfoList) {
  // An empty pack stays empty instead of being filled from the template.
  if (currentConfig.empty()) return false;
  Rebuild rebuild(propInfoList);
  rebuild.keepCurrentSlots = true;
  PackConfig normal = rebuild.From(currentConfig, reward);
  // Reports a change only when the content really differs, so running it on a pack already in
  // order leaves it untouched.
  if (normal == currentConfig) return false;
  currentConfig = std::move(normal);
  return true;
}

}  // namespace DataModule
