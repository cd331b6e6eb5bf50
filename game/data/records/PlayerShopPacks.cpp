// Packs hold what was once drawn for the player, while the tables go on changing under it.
#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/Keys.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/CycleHero.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalShopInfo.h"

namespace DataModule {

using StrConstants::IApId;
using ToolModule::StringTool::ToInt;

namespace {

// The reward text of the pack's row in the shop; empty without a row.
std::string_view TemplateOf(std::string_view product) {
  const auto& shop = DataManager::GlobalInfo->shopInfoList;
  const auto row = std::ranges::find(shop, product, [](const auto& info) { return std::string_view(info.priceValue); });
  return row == shop.end() ? std::string_view() : std::string_view(row->reward());
}

const std::string& Draw(const std::vector<std::string>& from) {
  return from[static_cast<std::size_t>(engine::Dice::Shared().Range(0, static_cast<int>(from.size())))];
}

// A people's cards of one rarity: "2:SSR".
std::string SlotOf(const GlobalHeroCardInfo& card) {
  return std::to_string(ToInt(card.cardFetters)) + ":" + card.rareLevel;
}

// One place of a pack: anything of a kind, or always the same thing, which is then a kind of its own.
struct Slot {
  std::string kind;
  int count = 0;
  bool isFixed = false;
};

// Tells whether the content of a pack has what its slots ask for, and draws it anew from the table if not. False when
// the table could not fill all slots; the content then stays as it was.
template <class Row, class KindOf>
bool Audit(PackConfig& content, const std::vector<Slot>& slots, const RowList<Row>& table, const KindOf& kindOf) {
  if (content.empty()) return true;
  std::vector<std::pair<std::string, int>> held, wanted;
  for (const auto& [id, count] : content) held.emplace_back(kindOf(id), count);
  for (const Slot& slot : slots) wanted.emplace_back(slot.kind, slot.count);
  std::ranges::sort(held);
  std::ranges::sort(wanted);
  if (held == wanted) return true;

  PackConfig drawn;
  for (const Slot& slot : slots) {
    std::vector<std::string> candidates;
    if (slot.isFixed) candidates.push_back(slot.kind);
    for (const Row& row : table) {
      if (!slot.isFixed && !drawn.Contains(row.id) && kindOf(row.id) == slot.kind) candidates.push_back(row.id);
    }
    if (!candidates.empty()) drawn.TryAdd(Draw(candidates), slot.count);
  }
  if (drawn.size() != slots.size()) return false;
  content = std::move(drawn);
  PlayerShopData::Save();
  return true;
}

}  // namespace

void PlayerShopData::ReplaceLostCards(CardFettersType fettersType, PackConfig& packConfig) {
  const auto& table = DataManager::GlobalInfo->heroCardInfos;
  const auto isThere = [&](const auto& entry) { return table.Find(entry.first) != nullptr; };
  if (std::ranges::all_of(packConfig, isThere)) return;
  constexpr std::string_view kRarities[] = {"SSSR", "SSR", "SR"};
  PackConfig repaired;
  for (const auto& [id, count] : packConfig) {
    const std::string_view rarity = kRarities[std::min<std::size_t>(repaired.size(), 2)];
    std::vector<std::string> candidates;
    for (const GlobalHeroCardInfo& card : table) {
      if (ToInt(card.cardFetters) == static_cast<int>(fettersType) && card.rareLevel == rarity &&
          !packConfig.Contains(card.id) && !repaired.Contains(card.id)) {
        candidates.push_back(card.id);
      }
    }
    repaired.TryAdd(table.Find(id) || candidates.empty() ? id : Draw(candidates), count);
  }
  packConfig = std::move(repaired);
  Save();
}

void PlayerShopData::NormalizeArtifactPackConfigForBGroup() {
  const std::string_view reward = TemplateOf(IApId::ArtifactPack);
  if (!SDKModule::ABTestManager::Instance().NewArtifactsPlayIsBTest() || reward.empty()) return;
  if (ArtifactPackConfigHelper::NormalizeBGroupConfigInPlace(userArtifactPackCofig, reward,
                                                             DataManager::GlobalInfo->propInfoList)) {
    Save();
  }
}

void PlayerShopData::AuditArtifactPackConfig() {
  const auto& table = DataManager::GlobalInfo->propInfoList;
  std::vector<ArtifactPackConfigHelper::RewardEntry> artifacts, extras;
  ArtifactPackConfigHelper::ParseRewardTemplate(TemplateOf(IApId::ArtifactPack), artifacts, extras);
  const auto kindOf = [&](const std::string& id) {
    const GlobalPropInfo* info = table.Find(id);
    return info ? info->rareLevel : id;
  };
  std::vector<Slot> slots;
  for (std::size_t i = 0; i < std::size(ArtifactPackConfigHelper::DesiredArtifactRareLevels); ++i) {
    const std::string rarity(ArtifactPackConfigHelper::DesiredArtifactRareLevels[i]);
    auto entry = std::ranges::find_if(artifacts, [&](const auto& each) { return kindOf(each.Id) == rarity; });
    // A template without this rarity means its artifacts in order.
    if (entry == artifacts.end() && i < artifacts.size()) entry = artifacts.begin() + static_cast<std::ptrdiff_t>(i);
    if (entry != artifacts.end() && entry->Count > 0) slots.push_back({rarity, entry->Count});
  }
  if (slots.empty()) return;
  for (const auto& [id, count] : extras) slots.push_back({id, count, true});
  if (!Audit(userArtifactPackCofig, slots, table, kindOf)) {
    engine::Log::Warning("[PlayerShopData] Artifact pack audit rebuild failed.");
  }
}

void PlayerShopData::AuditAllFetterPackConfig() {
  const auto& table = DataManager::GlobalInfo->heroCardInfos;
  // Empty for what may not be in the pack.
  const auto kindOf = [&](const std::string& id) {
    const GlobalHeroCardInfo* info = table.Find(id);
    return !info || CycleHero::IsOne(id) ? std::string() : SlotOf(*info);
  };
  std::vector<Slot> slots;
  for (const std::string_view piece : engine::Split(TemplateOf(IApId::AllFetterGiftPack), ';')) {
    const std::size_t colon = std::min(piece.find(':'), piece.size());
    const GlobalHeroCardInfo* info = table.Find(piece.substr(0, colon));
    const int count = ToInt(piece.substr(std::min(colon + 1, piece.size())));
    if (info && count > 0) slots.push_back({SlotOf(*info), count});
  }
  if (!slots.empty() && !Audit(userAllFetterPackCofig, slots, table, kindOf)) {
    engine::Log::Warning("[PlayerShopData] All fetter pack audit rebuild failed.");
  }
}

}  // namespace DataModule
