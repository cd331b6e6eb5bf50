/*
 * Draws the city's title, its progress to the next one, its three values and the running idle
 * time. UpdateUI redraws all but the time; it runs on the talent and city level events, and
 * UpgradeMainTowerPanel calls it when its page is shown. The time changes without an event, so
 * OnTick writes it. Everything is read from the player's city data on each call, and nothing is
 * kept here.
 */
#include "game/ui/city/NewMainCityItem.h"

#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Keys.h"
#include "game/core/constants/SharedTexts.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/data/tables/GlobalTalentFormulasInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/maincity/CityModes.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, NewMainCityItem);

namespace UIModule {

using DataModule::DataManager;
using StrConstants::MainCityPropertyIds;
using StrConstants::Other;

// The player's data must be loaded before this is called; there is no test for null.
static const DataModule::PlayerMainCityData& City() {
  return *DataManager::newUserData->playerMainCityData;
}

void NewMainCityItem::OnCreated() {
  EventManager& events = EventManager::Instance();
  // Both events change what is drawn here, so they share one handler.
  for (const auto& event : {Events::UpgradeTalent, Events::UpdateMainCityLevel}) {
    events.StartListening(event, this, &NewMainCityItem::UpdateUI);
  }
  events.StartListening(Events::CityOnSecondClick, this, &NewMainCityItem::OnSecondClick);
}

void NewMainCityItem::UpdateUI() {
  // The city's first form has neither titles nor idle rewards.
  for (engine::SceneObject* ofLand : {ObjectHead(), ObjectIdleInfos(), ObjectCityPass()}) {
    ofLand->SetActive(!GameModule::CityModes::FirstCity);
  }
  UpdateProperty();
  UpdateProgress();
}

void NewMainCityItem::UpdateProperty() {
  const auto& worth = City().playerTalentNew;
  LabelTxtAtkNumNew()->SetText(std::to_string(worth.Get(MainCityPropertyIds::ZhuChengAtk)));
  LabelTxtHpNumNew()->SetText(std::to_string(worth.Get(MainCityPropertyIds::ZhuChengHp)));
  LabelTxtOutPutNumNew()->SetText(std::to_string(worth.Get(MainCityPropertyIds::ZhuChengCD)));
  const auto& what = DataManager::GlobalInfo->talentFormulasInfoDic;
  // The same ids find the value in the player's data and the row that describes it, so a label and
  // its number must use the same id.
  const std::pair<engine::Label*, std::string_view> names[] = {{LabelTxtAtkDes(), MainCityPropertyIds::ZhuChengAtk},
                                                               {LabelTxtHpDes(), MainCityPropertyIds::ZhuChengHp},
                                                               {LabelTxtOutPutDes(), MainCityPropertyIds::ZhuChengCD}};
  for (const auto& [label, id] : names) label->SetTerm(what.Get(id).des);
}

void NewMainCityItem::UpdateProgress() {
  const auto* title = City().Title();
  // Without a title the labels and the bar stay as they are.
  if (!title) return;
  LabelTxtCurTitleLvDes()->SetText("Lv." + std::to_string(title->titleLevel) + " " + GetLocalization(title->nameKey));
  ShowPicture(ImageAvatar(), engine::Format(Other::NewMainCityAvatar, title->titleLevel)).Forget();
  auto* progress = ImageImgProgressNew();
  // A fill that still runs from the last update would go on moving the bar, even after it has been
  // set to full below.
  engine::Tween::KillTarget(progress);
  // Titles are numbered in a row, so the next one has the id plus one. None found means that the
  // last title is reached: the bar is full and the text says so.
  const auto* next = DataManager::GlobalInfo->mainCityTitleInfos.Find(std::to_string(ToInt(title->id) + 1));
  if (!next) {
    progress->SetFill(1);
    return LabelTxtLevelNewDes()->SetText(Other::Max);
  }
  // Both numbers count from the current title's threshold, not from zero. With thresholds of 10
  // and 25 and 16 tiles unlocked, the text gets 6 and 15 and the bar goes to 0.4. The next
  // threshold must be the higher one, since need is the divisor.
  const int have = City().unLockTileNum - title->hexLevel, need = next->hexLevel - title->hexLevel;
  LabelTxtLevelNewDes()->SetText(engine::Format(Other::ProgressNum, have, need));
  engine::Tween::To(progress, engine::Image::kFill, {static_cast<float>(have) / static_cast<float>(need)}, 0.5f)
      .SetEase(engine::Ease::OutBounce);
}

void NewMainCityItem::OnTick() {
  // The page is always active, and the others need not be drawn anew for it.
  if (!GameModule::MetaGameManager::Instance().CurrentIdIsMainTower()) return;
  if (const auto timer = TimeModule::TimeManager::Instance().GetTimer(StrConstants::TimerKeys::MainCityIdleTimer)) {
    // Uses the same format number as MainCityIdleRewardPanel, so the time reads alike in both.
    // Without a timer the label keeps its last text.
    LabelIdleTime()->SetText(timer->GetFormattedElapsedTime(5));
  }
}

void NewMainCityItem::OnButtonExtendIdleInfosClicked() {
  NewMainCityItemComponents::OnButtonExtendIdleInfosClicked();
  OpenScreen(PathInArt(PanelPaths::MainCityIdleRewardPanel, PanelPaths::NewMainCityIdleRewardPanel));
}

// On the tab that is shown. The island has no pass.
void NewMainCityItem::OnSecondClick() {
  // The event comes whether or not the pass button is visible, so hiding the button in UpdateUI
  // isn't enough and the first city is ruled out here again. The feature must be unlocked too, as
  // for the page itself.
  if (!GameModule::CityModes::FirstCity &&
      GameModule::FeatureUnlockManager::Instance().IsUnlock(StrConstants::FeatureId::Fief, false)) {
    // Goes through the button's own handler, so a second tap on the tab does the same as a tap on
    // the pass.
    OnButtonExtendCityPassClicked();
  }
}

}  // namespace UIModule
