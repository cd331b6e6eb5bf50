// The city's opponents, and what the city gives to the player's main tower.
#include <algorithm>

#include "engine/task/Waits.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/SharedTexts.h"
#include "game/core/tools/FormulaTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalFormulaInfo.h"
#include "game/data/tables/GlobalMainCityBuildTalentInfo.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/meta/maincity/MainCityTileBehaviour.h"
#include "game/meta/maincity/UpgradeMainTowerManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::E_MainCityTileState;
using DataModule::PlayerMainCityData;
using StrConstants::MainCityPropertyIds;
using StrConstants::Other;
using StrConstants::PanelPaths;

static void SaveCity() {
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerMainCityData>();
}

// Coins come from a formula fed with the opponent's number, so they can differ from camp to camp.
// The diamonds' entry is taken as it is written, without evaluation, and is the same for each
// opponent.
RewardConfig HomelLandCtrlNew::TileReward(std::string_view enemyNumber) {
  RewardConfig rewards(CurrencyTransactionSceneType::maincity_upgrade);
  const auto& formulas = DataManager::GlobalInfo->formulaInfos;
  const auto coins =
      ToolModule::FormulaTool::EvaluateFormula(formulas.Get(Other::RewardCoinFormulasId).valueFormula, enemyNumber);
  for (const auto& [id, count] :
       {std::pair(StrConstants::ResourcesId::OutSideCoin, coins.ToString()),
        std::pair(StrConstants::ResourcesId::Diamond, formulas.Get(Other::RewardDiamondsId).valueFormula)}) {
    rewards.RewardAssetList.push_back(std::make_shared<RewardConfigSingle>(id, std::vector<std::string>{count}));
  }
  return rewards;
}

void HomelLandCtrlNew::TileChooseBattle() {
  const Tile* tile = _curClickTile.Get();
  if (!tile || !tile->data->enemyConfig) return;
  BattleContext context;
  context.GameType = GameType::PVE;
  context.showFoundEnemyPageOne = false;
  context.enemyDataCofig = tile->data->enemyConfig;
  // The number is copied into the callback, so the reward does not depend on which tile is
  // selected when the battle ends. A defeat yields a config without assets.
  context.rewardConfigCallBack = [number = tile->data->enemyNumber](bool isVictory) {
    SDKModule::ReportEventsManager::Instance().OnGameFinish(isVictory, 0, GameType::PVE);
    return isVictory ? TileReward(number) : RewardConfig(CurrencyTransactionSceneType::maincity_upgrade);
  };
  context.gameEndApplyRewardCallBack = [this](bool isVictory) { OnBattleEndDataUpdate(isVictory); };
  context.gameEndCallBack = [this](bool isVictory) { OnBattleEnd(isVictory).Forget(); };
  GameManager::Instance().StartBattle(std::move(context)).Forget();
}

void HomelLandCtrlNew::TileChooseRun() {
  _curClickTile = nullptr;
}

// The victory is saved here, apart from the scenes that OnBattleEnd plays, so that it holds even
// if those are never seen.
void HomelLandCtrlNew::OnBattleEndDataUpdate(bool isVictory) {
  if (!isVictory || !_curClickTile) return;
  _curClickTile->data->tileState = E_MainCityTileState::HadBuilt;
  SaveCity();
}

// The lobby is not back yet, and opens on the city.
engine::Task<> HomelLandCtrlNew::OnBattleEnd(bool isVictory) {
  // A reference of its own keeps hold of the tile through the waits below, as _curClickTile can be
  // cleared in the meantime.
  const engine::Ref<Tile> tile = _curClickTile;
  if (!tile) co_return;
  _isTileEvent = true;
  // Whoever left between the settlement and here has won all the same.
  if (tile->data->tileState != E_MainCityTileState::HadBuilt) co_return tile->CheckEvent(false, true);
  constexpr double kStep = 0.8;
  tile->CheckEvent(true, true);
  co_await engine::Until([this] { return page_.IsShown(); });
  // Enemy, building and panel go one after another, 0.8 seconds apart, counted from when the page
  // is shown.
  co_await engine::Seconds(kStep);
  tile->ScaleAndRemoveEnemy();
  co_await engine::Seconds(kStep);
  tile->ScaleAndRemoveBuild();
  co_await engine::Seconds(kStep);
  UIFramework::UIManager::HideIfShowing(
      StrConstants::PathInArt(PanelPaths::MainCityEventPanel, PanelPaths::NewMainCityEventPanel));
  tile->TileEventEnd();
  TileEventEnd();
  // The selection is cleared last. OnBattleEndDataUpdate and the start of this method still need
  // it.
  _curClickTile = nullptr;
}

// --- What the city gives

void HomelLandCtrlNew::UpdateMainCityTalent() {
  // The three values are set anew from the title, or to 0 without one, before the tiles add
  // theirs. With an attack of 10 from the title and two built tiles worth 5 each, the sum is 20;
  // without the reset a second run would count those tiles again.
  PlayerMainCityData& city = *DataManager::newUserData->playerMainCityData;
  auto& worth = city.playerTalentNew;
  const auto* title = city.Title();
  worth.Set(MainCityPropertyIds::ZhuChengAtk, title ? title->attack : 0);
  worth.Set(MainCityPropertyIds::ZhuChengHp, title ? title->hp : 0);
  worth.Set(MainCityPropertyIds::ZhuChengCD, title ? title->gold : 0);
  for (const auto& tile : city.tileDatas) {
    // No event for a single tile here: the loop below reports each value once, when the sums are
    // complete.
    if (tile->tileState == E_MainCityTileState::HadBuilt) UpdateSoloTileTalent(tile->tileKey, false);
  }
  for (const auto& [id, value] : worth) UpgradeMainTowerManager::UpgradeTalent(id);
  ChechIdleTimerEndTime();
}

// Adds the tile's worth to the running sum without noting that it did so. Call it once for a newly
// built tile; a further call adds the same amount again.
void HomelLandCtrlNew::UpdateSoloTileTalent(std::string_view tileKey, bool triggerEvent) {
  const auto* talent = TalentOf(tileKey);
  // A type without an entry in the player's values is skipped, and so is a tile without a talent.
  int* worth = talent ? DataManager::newUserData->playerMainCityData->playerTalentNew.Find(talent->buildType) : nullptr;
  if (!worth) return;
  *worth += talent->talentNum;
  if (triggerEvent) UpgradeMainTowerManager::UpgradeTalent(talent->buildType);
}

const DataModule::GlobalMainCityBuildTalentInfo* HomelLandCtrlNew::TalentOf(std::string_view tileKey) {
  const auto* row = DataManager::GlobalInfo->tileInfoDic.Find(tileKey);
  if (!row) return nullptr;
  // A building fixed by the table takes precedence over what the player's own record says.
  if (!row->buildModelId.empty()) return TalentOfBuilding(row->buildModelId);
  // What the player has built there.
  for (const auto& tile : DataManager::newUserData->playerMainCityData->tileDatas) {
    if (tile->tileKey == tileKey) return TalentOfBuilding(tile->buildModelId);
  }
  return nullptr;
}

// Finds the first talent whose asset is this building.
const DataModule::GlobalMainCityBuildTalentInfo* HomelLandCtrlNew::TalentOfBuilding(std::string_view buildModelId) {
  const auto& talents = DataManager::GlobalInfo->mainCityTalentInfos;
  const auto found = std::ranges::find(talents, buildModelId,
                                       [](const auto& talent) -> std::string_view { return talent.assetInfoId; });
  // An empty id means that nothing is built. It gives null even if some row has an empty asset id
  // and would match.
  return found == talents.end() || buildModelId.empty() ? nullptr : &*found;
}

}  // namespace GameModule
