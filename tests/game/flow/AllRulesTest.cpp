// Whole battles of all cards, with either way of walking and under either talent system.
#include "engine/base/Log.h"
#include "game/battle/flow/BattleRecord.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/devtools/StandInPlayer.h"
#include "game/meta/cards/CardTalentV3EnemyService.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/LegacyEnemyTalents.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "tests/game/units/UnitKit.h"
#include "tests/kit/Flags.h"

namespace {

using namespace kit;

constexpr std::size_t kDrawn = 7;

// The gold mine, and the next cards of the table.
DataModule::EnemyBattleDataCofig SideWith(std::size_t firstCard, const std::string& artifact) {
  constexpr int kLevel = 10;
  const auto& cards = DataModule::DataManager::GlobalInfo->heroCardInfos;
  DataModule::EnemyBattleDataCofig side;
  side.enemyPropId = artifact;
  side.attackLevel = side.hpLevel = side.difficultLevel = 3 * kLevel;
  side.battleCardIDList = {std::string(BattleDeck::GoldMineId)};
  for (std::size_t i = firstCard; side.battleCardIDList.size() <= kDrawn; ++i) {
    const std::string& id = cards[i % cards.size()].id;
    if (id != BattleDeck::GoldMineId) side.battleCardIDList.push_back(id);
  }
  for (const std::string& card : side.battleCardIDList) side.cardLevelDic.Set(card, kLevel);
  if (TalentSystemRouter::Decided().IsBattleOverhaulV1()) {
    side.cardTalentProfileV3 = CardTalentV3Manager::Instance().EnemyService()->BuildEnemyTalentProfile(
        side.battleCardIDList, side.cardLevelDic, side.difficultLevel, "PVP", {});
  } else {
    LegacyEnemyTalents::Fill(side, [] { return 1; });
  }
  return side;
}

TEST(AllRules, EveryCardFightsToTheEnd) {
  ASSERT_TRUE(BoardWorld::Open());
  for (const char* rules :
       {R"({"PerformanceImproveV1": 1, "BattleOverhaulV1": 1, "NewArtifactsPlay": 1, "NewArtifactsPlayV2": 1})",
        R"({"PerformanceImproveV1": 1})", R"({"BattleOverhaulV1": 1, "NewArtifactsPlay": 1})", "{}"}) {
    SCOPED_TRACE(rules);
    const Flags flags(rules);
    BoardWorld world;
    const std::size_t cards = DataModule::DataManager::GlobalInfo->heroCardInfos.size();
    for (std::size_t first = 0, battles = 0; first < cards; first += kDrawn, ++battles) {
      BattleRecord battle;
      battle.dice = {1, 2, 3, battles};
      battle.arena = 15;
      battle.player = SideWith(first, std::to_string(3001 + battles));
      battle.enemy = SideWith(first + cards / 2, std::to_string(3012 - battles));
      battle.tower = {60, 3000, 15};
      std::string errors;
      const auto log = engine::Log::SetHandler([&](engine::LogLevel level, std::string_view text, auto...) {
        if (level >= engine::LogLevel::Error) errors += std::string(text) + "\n";
      });
      EXPECT_TRUE(battle.Fight(1 / 60.));
      engine::SceneObject* hand = engine::SceneObject::Create("Player");
      hand->Add<StandInPlayer>()->pause = 1;
      // Longer than the clock and its overtime.
      for (int second = 0; second < 400 && CoreGameManager::Gaming; ++second) world.Seconds(1);
      engine::Log::SetHandler(log);
      EXPECT_FALSE(CoreGameManager::Gaming);
      EXPECT_EQ(errors, "") << "first card " << first;
      engine::Destroy(hand);
      EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::OnGameOver, BattleResult{});
      world.Seconds(1);
    }
  }
}

}  // namespace
