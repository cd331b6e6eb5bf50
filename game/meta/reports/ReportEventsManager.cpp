#include "game/meta/reports/ReportEventsManager.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/StringTool.h"

namespace SDKModule {

// There is nobody on a desktop to report to: the log has them all.
void ReportEventsManager::UnlockedUnitEvent() {
  engine::Log::Info("event custom unlocked_unit");
}
void ReportEventsManager::UnitUpgradeEvent() {
  engine::Log::Info("event custom unit_upgrade");
}
void ReportEventsManager::ArenaUnLockRbi(int arenas) {
  engine::Log::Info(engine::Format("attribute custom_unlock_arena {0}", arenas));
}
void ReportEventsManager::AppOpenEvent() {
  engine::Log::Info("event custom app_open");
}
void ReportEventsManager::ShopOpenedEvent(int arenas) {
  engine::Log::Info(engine::Format("event custom shop_opened {0}", arenas));
}
void ReportEventsManager::DanUpGradeRbi() {
  engine::Log::Info("event design RankPromoted");
}
void ReportEventsManager::CardCollection() {
  engine::Log::Info("event custom card_collection");
}
void ReportEventsManager::OnGameStart(GameModule::GameType gameType) {
  engine::Log::Info(engine::Format("event game_start {0}", static_cast<int>(gameType)));
}
void ReportEventsManager::OnGameFinish(bool levelComplete, GameModule::GameType gameType) {
  engine::Log::Info(
      engine::Format("event game_finish {0} {1}", static_cast<int>(gameType), levelComplete ? "won" : "lost"));
}
void ReportEventsManager::ChangeNameRbi() {
  engine::Log::Info("event design ChangeName");
}
void ReportEventsManager::BattleEndRbi(bool isVictory, int playerLevels, int enemyLevels, std::string_view arena) {
  // By the eight cards of a full deck.
  constexpr double kShare = 0.125;
  constexpr int kArenas = 1000;
  engine::Log::Info(engine::Format("event design BattleCompleted:{0}:{1}:{2}:{3}", isVictory ? "Win" : "Lose",
                                   playerLevels * kShare, enemyLevels * kShare,
                                   ToolModule::StringTool::ToInt(arena) - kArenas));
}
void ReportEventsManager::GetNewCardRbi(const std::string& cardID) {
  engine::Log::Info("event design CardUnlock " + cardID);
}
void ReportEventsManager::ItemTransaction(std::string_view resId, bool earn, std::string_view placement, int num,
                                          std::string_view currencyUsed) {
  using StrConstants::ResourcesId;
  for (const auto& [id, currency] :
       {std::pair(ResourcesId::OutSideCoin, "coins"), std::pair(ResourcesId::Diamond, "gems"),
        std::pair(ResourcesId::Wood, "woods"), std::pair(ResourcesId::Crystal, "crystals"),
        std::pair(ResourcesId::AbilityStone, "skillstones")}) {
    if (resId != id) continue;
    engine::Log::Info(engine::Format("event item {0} {1} {2} at {3}, paid with {4}", currency,
                                     earn ? "earned" : "spent", num, placement, currencyUsed));
  }
}
void ReportEventsManager::ShardsItemTransaction(bool earn, std::string_view placement, int num,
                                                std::string_view currencyUsed) {
  if (num < 1) return;
  engine::Log::Info(engine::Format("event item shards {0} {1} at {2}, paid with {3}", earn ? "earned" : "spent", num,
                                   placement, currencyUsed));
}

}  // namespace SDKModule
