// What the opponent would rather hide, for developers.
#include "engine/base/Text.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/core/tools/FormulaTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalTalentFormulasInfo.h"
#include "game/ui/battle/GamePanel.h"
#include "game/ui/framework/PanelCode.h"

namespace UIModule {

using DataModule::DataManager;
using GameModule::CheatManager;

// Brings the panel in line with the cheat switch. The opponent's details are closed either way, so
// they do not stay open once cheats are turned off.
void GamePanel::OnShowCheat() {
  const bool cheats = CheatManager::Instance().OpenBattleCheating();
  ButtonExtendImgRightProgress()->SetInteractable(cheats);
  ObjectCheat_ImgEnemyInfoBg()->SetActive(false);
  if (cheats && IsShowing() && UIManager::CanShow(PanelPaths::OutsiderCheatPanel)) {
    UIManager::Instance().ShowPanel(PanelPaths::OutsiderCheatPanel).Forget();
  }
}

void GamePanel::OnButtonExtendImgRightProgressClicked() {
  GamePanelComponents::OnButtonExtendImgRightProgressClicked();
  // The switch is asked again at the click itself, whatever state the button was left in.
  if (!CheatManager::Instance().OpenBattleCheating()) return;
  engine::SceneObject* info = ObjectCheat_ImgEnemyInfoBg();
  info->SetActive(!info->ActiveSelf());
  // Filled at each opening, so the figures are those of that moment.
  if (info->ActiveSelf()) UpdateEnemyCheatInfo();
}

void GamePanel::OnBtnCloseClicked() {
  GamePanelComponents::OnBtnCloseClicked();
  ObjectCheat_ImgEnemyInfoBg()->SetActive(false);
}

void GamePanel::UpdateEnemyCheatInfo() {
  // Indexed by the number behind opponent.Type(), so the order has to match that enum, and its
  // values must stay within 0 to 2.
  constexpr const char* kTypes[] = {"发育型", "赌博型", "进攻型"};
  const auto& opponent = GameModule::AIBehaviourManager::Instance();
  const auto& enemy = opponent.enemy;
  const auto& tables = *DataManager::GlobalInfo;
  LabelCheat_TxtEnemyLevel()->SetText(std::to_string(enemy.difficultLevel));
  LabelCheat_TxtAiType()->SetText(kTypes[static_cast<int>(opponent.Type())]);
  std::vector<std::string> cards;
  for (const std::string& id : enemy.battleCardIDList) {
    const auto* card = tables.heroCardInfos.Find(id);
    const int level = opponent.CardLevel(id);
    // Cards without a table row or with a level below 1 are left out. Cards A at level 3 and B at
    // level 2 are joined below as "A3__B2".
    if (card && level > 0) cards.push_back(GetLocalization(card->name) + std::to_string(level));
  }
  LabelCheat_TxtCardInfoDes1()->SetText(engine::Join(cards, "__"));
  const auto* artifact = tables.propInfoList.Find(enemy.enemyPropId);
  LabelCheat_TxtPropInfo()->SetText(
      artifact ? engine::Format("{0} {1}", GetLocalization(artifact->name), opponent.propLevel) : "");
  // Turns a level into the whole number that its talent formula yields. The first label below
  // gives the bare levels, the second the values of attack and health; cdLevel is printed as it
  // stands in both.
  const auto valueOf = [&](const char* id, int level) {
    return ToolModule::FormulaTool::EvaluateFormula(tables.talentFormulasInfoDic.Get(id).numFormulas, level).ToInt();
  };
  LabelCheat_TxtMainCityLevel()->SetText(
      engine::Format("攻击{0}_金币{1}_血量{2}", enemy.attackLevel, enemy.cdLevel, enemy.hpLevel));
  LabelCheat_TxtMainCityInfoNumber()->SetText(engine::Format(
      "攻击{0}_金币{1}/s_血量{2}", valueOf("1001", enemy.attackLevel), enemy.cdLevel, valueOf("1002", enemy.hpLevel)));
}

// The new art has no place for it.
void GamePanel::ApplyEnemyArtifactCheatVisibility() {
  // Both conditions must hold: the old art, and the developers' switch for the artifact.
  ObjectSkillItem_Enemy()->SetActive(!IsNewArt() && CheatManager::Instance().ShowEnemyArtifact());
}

}  // namespace UIModule
