/*
 * Draws a talent of a card and opens its upgrade popup on a tap. Init keeps the talent and its
 * card so that upgrade events can redraw the cell, while EnemyInit keeps no talent and draws once
 * from its arguments. Both end in UpdateUI.
 */
#include "game/ui/cardupgrade/ImgTalentItem.h"

#include "game/data/DataManager.h"
#include "game/data/tables/GlobalCardTalentInfo.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/GoldTalentVariantResolver.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ImgTalentItem);

namespace UIModule {

using GameModule::CardTalent_2Manager;

void ImgTalentItem::OnCreated() {
  for (const auto event : {Events::Ability2Upgrade, Events::CardUpgrade})
    EventManager::Instance().StartListening(event, this, &ImgTalentItem::UpgradeUpdateUI);
}

void ImgTalentItem::Init(Talent talent, Card card) {
  data = std::move(talent);
  cardData = std::move(card);
  UpgradeUpdateUI();
}

void ImgTalentItem::EnemyInit(bool isUnlock, const std::string& talentId, const std::string& cardId) {
  // Without data, upgrade events and taps pass this cell by, so they can't replace what is drawn
  // here.
  data = nullptr;
  UpdateUI(isUnlock, talentId, cardId);
}

void ImgTalentItem::UpgradeUpdateUI() {
  // Reads cardData unchecked, so Init must get a card along with each talent.
  if (data) UpdateUI(data->IsUnLock(), data->id, cardData->id);
}

void ImgTalentItem::UpdateUI(bool isUnlock, const std::string& talentId, const std::string& cardId) {
  ObjectImgLock()->SetActive(!isUnlock);
  ObjectImgBlack()->SetActive(!isUnlock);
  // The test for data comes first because the upgrade check dereferences both records; an
  // opponent's talent thus has no red dot.
  ObjectRedDot_UI()->SetActive(data && CardTalent_2Manager::NewAbility2IsBTest() &&
                               CardTalent_2Manager::Instance().GetTalentCanUpgrade(*data, *cardData));
  const auto shown = GameModule::GoldTalentVariantResolver::ResolveLegacyUiOverride(
      cardId, talentId, data ? data->baseId : std::string(), data ? data->level : 0);
  const auto& row = DataModule::DataManager::GlobalInfo->cardTalent2InfoDic.Get(talentId);
  // A variant's picture wins over the table's; an empty path means there is none.
  ShowPicture(ImageImgTalentIcon(), shown.IconPath.empty() ? row.talentIconPath : shown.IconPath).Forget();
}

void ImgTalentItem::OnButtonExtendImgTalentItemClicked() {
  if (!data || !CardTalent_2Manager::NewAbility2IsBTest()) return;
  ImgTalentItemComponents::OnButtonExtendImgTalentItemClicked();
  UIManager::Instance()
      .ShowPanel(IsNewArt() ? PanelPaths::UpgradeTalentPanelNewUI : PanelPaths::UpgradeTalentPanel, {data, cardData})
      .Forget();
}

}  // namespace UIModule
