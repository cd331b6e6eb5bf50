// What a deck is worth in battle, as one number: the part of HeroCardManager that screens show before a fight.
#include <cmath>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/core/tools/FormulaTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalentV3PowerService.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/cards/TalentSystemRouter.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::RareLevel;
using DataModule::UserHeroCardData;

namespace {

// Of a talent, by its colour.
constexpr float kBlue = 0.2f, kPurple = 0.4f, kGold = 0.8f;

// Evaluates the table's formulas at the card's level. A plain building with attack 100 and 500 hit
// points is worth 100 + 0.8 * 500 = 500.
float GetCardBasePower(const UserHeroCardData& card) {
  const DataModule::GlobalInfo& tables = *DataManager::GlobalInfo;
  const auto& row = tables.heroCardInfos.Get(card.id);
  const auto& building = tables.architectureInfos.Get(row.architecturdID);
  const auto figure = [&](const std::string& formula) {
    return static_cast<float>(ToolModule::FormulaTool::EvaluateFormula(formula, card.level).ToInt());
  };
  // A barracks counts by its unit instead, and its own attack is left out. Unit hit points 200,
  // attack 50 and speed 10 with 500 for the building give 100 + 50 + 400 + 2 = 552.
  if (row.type != "barracks") return figure(building.attack) + 0.8f * figure(building.hp);
  const auto& unit = tables.roleInfos.Get(building.roleID);
  return 0.5f * figure(unit.hp) + figure(unit.attack) + 0.8f * figure(building.hp) + 0.2f * unit.moveSpeed;
}

// The synergies in which the card takes part.
float GetFetterProfessionWeight(const BattleDeck& deck, const UserHeroCardData& card) {
  // Indexed by synergy level, which has to stay within 0 to 3. An attack way without cards gives
  // (0 - 1) / 2, which C++ rounds towards zero, so the index does not turn negative.
  constexpr float kOfLevel[] = {0, 0.2f, 0.7f, 1};
  const auto& row = DataManager::GlobalInfo->heroCardInfos.Get(card.id);
  const int faction = deck.Level(ToolModule::StringTool::ToEnum<DataModule::CardFettersType>(row.cardFetters));
  const int way = deck.Level(ToolModule::StringTool::ToEnum<DataModule::AtkWayType>(row.atkType));
  // The 1 is the weight of a card without synergies, and the total reaches 3 at most. Four cards
  // of the faction give level 2 and three of the attack way level 1, so the weight is 0.7 + 1 +
  // 0.2 = 1.9.
  return kOfLevel[faction] + 1 + kOfLevel[way];
}

float OlderTalentCoefficient(const std::vector<int>& talents) {
  // One slot for each rarity value. Only SR, SSR and SSSR are read below, so other talents add
  // nothing: two SR, one SSR and one SSSR make 0.4 + 0.4 + 0.8 = 1.6.
  int counts[6] = {};
  for (const int id : talents) ++counts[static_cast<int>(CardTalent_2Manager::GetTalenRareLevel(id))];
  return static_cast<float>(counts[static_cast<int>(RareLevel::SSSR)]) * kGold +
         (static_cast<float>(counts[static_cast<int>(RareLevel::SSR)]) * kPurple +
          static_cast<float>(counts[static_cast<int>(RareLevel::SR)]) * kBlue);
}

}  // namespace

// Adds up the cards one by one. A card id in getSingleCardCP limits the sum to that card, whose
// weight still comes from the synergies of the whole deck.
int HeroCardManager::GetCardDeckCP(const Cards& cardDatas, const LegacyTalents& allCardUnLockTalentId,
                                   std::string_view getSingleCardCP, const TalentProfiles* enemyTalentProfileV3) const {
  const bool isV3 = TalentSystemRouter::Decided().IsBattleOverhaulV1();
  const CardTalentV3PowerService* service = CardTalentV3Manager::Instance().PowerService();
  // The newer system cannot count talents without its service, so the result is 0 and an error in
  // the log; the older one goes on without it.
  if (isV3 && !service) {
    engine::Log::Error("[HeroCardManager] BattleOverhaulV1 战力计算已中止：CardTalentV3PowerService 尚未初始化。");
    return 0;
  }
  std::vector<std::string> ids;
  // Every card goes in, even those skipped below, because the gold mine and the others still count
  // towards synergies.
  for (const auto& card : cardDatas) ids.push_back(card->id);
  const BattleDeck deck(ids);
  int power = 0;
  for (const auto& card : cardDatas) {
    if (card->id == BattleDeck::GoldMineId || (!getSingleCardCP.empty() && card->id != getSingleCardCP)) continue;
    const float base = GetCardBasePower(*card), weight = GetFetterProfessionWeight(deck, *card);
    if (!isV3) {
      const auto* talents = allCardUnLockTalentId.Find(card->id);
      // In the older system a card without talents has the coefficient 0 and adds nothing. Each
      // card is rounded up by itself, so two of 100.2 make 202 and not 201.
      power += static_cast<int>(std::ceil(base * (talents ? OlderTalentCoefficient(*talents) : 0) * weight));
      continue;
    }
    auto talents =
        enemyTalentProfileV3 ? service->TryGetEnemyTalentCounts(card->id, *enemyTalentProfileV3) : std::nullopt;
    // Reached with no enemy profile, or with one that has no counts for this card; the card's own
    // data decides then.
    if (!talents) talents = service->TryGetPlayerTalentCounts(*card);
    if (!talents) {
      engine::Log::Error(
          engine::Format("[HeroCardManager] 解析 BattleOverhaulV1 天赋计数失败：cardId={0}。", card->id));
      engine::Log::Error(
          engine::Format("[HeroCardManager] BattleOverhaulV1 战力计算失败：singleCard={0}，cardCount={1}。",
                         getSingleCardCP.empty() ? "<deck>" : getSingleCardCP, cardDatas.size()));
      // One card that cannot be resolved voids the whole number, including what was added so far,
      // so no partial sum is shown.
      return 0;
    }
    const float coefficient = static_cast<float>(talents->blue) * kBlue +
                              static_cast<float>(talents->purple) * kPurple + static_cast<float>(talents->gold) * kGold;
    // Without talents a card keeps what it is worth by itself.
    const int own = static_cast<int>(std::ceil(weight * (coefficient > 0 ? base * coefficient : base)));
    engine::Log::Info(
        engine::Format("[HeroCardManager] V3 战力计算：cardId={0}，blueCount={1}，purpleCount={2}，"
                       "goldCount={3}，unlockedTalentIds={4}，basePower={5}，"
                       "talentCoefficient={6}，finalPower={7}",
                       card->id, talents->blue, talents->purple, talents->gold, engine::Join(talents->talentIds, ","),
                       base, coefficient, own));
    power += own;
  }
  return power;
}

}  // namespace GameModule
