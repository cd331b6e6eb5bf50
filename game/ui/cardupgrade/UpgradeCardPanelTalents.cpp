// What a card has learnt and can learn, on its own page: the newer talents beside its figures, the older ones below.
#include <algorithm>

#include "engine/ui/Panels.h"
#include "engine/ui/TweenAnimation.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalentV3ProgressService.h"
#include "game/meta/cards/CardTalent_2Manager.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "game/ui/cardupgrade/CardPanel_NewUI_TalentItem.h"
#include "game/ui/cardupgrade/ImgTalentItem.h"
#include "game/ui/cardupgrade/PropertyTalentPages.h"
#include "game/ui/cardupgrade/UpgradeCardPanel.h"
#include "game/ui/framework/PanelCode.h"

namespace UIModule {

using GameModule::CardTalentV3Manager;
using GameModule::TalentSystemRouter;
using Entry = GameModule::TalentV3CardUnlockEntryConfig;

// --- Newer talents

void UpgradeCardPanel::RefreshTalentSection(bool keepPlace) {
  // The layout picks the system: without the paged scroll view the row of older talents is filled
  // instead, and keepPlace has no effect there.
  if (!HasTalentPages()) return RefreshOldTalentItems();
  const bool isV3 = TalentSystemRouter::Decided().IsBattleOverhaulV1();
  auto* progress = CardTalentV3Manager::Instance().ProgressService();
  if (!isV3 || !progress) return HideTalentSection();

  // An opponent's card skips the player's own progress, so its context stays empty and the learnt
  // ids come from the profile handed to the page.
  const auto context = IsEnemyCustom ? std::nullopt : progress->TryGetCardContext(_data->id);
  std::vector<std::string> unlocked, talents;
  const Entry* next = nullptr;
  if (context) {
    unlocked = context->progressData->unlockedEntryIds;
    // The cells below compare this pointer with their own entry by address, so it has to point at
    // the table's entry and not at a copy. Null matches no cell.
    next = progress->CanUnlockNext(*context) ? context->nextUnlockEntry : nullptr;
  } else if (const auto* profile = customCardTalentProfileV3 ? customCardTalentProfileV3->Find(_data->id) : nullptr) {
    // Some know only the talents, not where on the way they were learnt.
    unlocked = profile->unlockedEntryIds;
    talents = profile->unlockedTalentIdsCache;
  }
  const auto& entries = CardTalentV3Manager::Instance().GetCardUnlockEntries(_data->id);
  // The player's own card needs a context to be listed. An opponent's card without a profile is
  // still listed, with each cell locked.
  if (entries.empty() || (!IsEnemyCustom && !context)) return HideTalentSection();

  // Has to be set before ShowPage runs below, which reads it to start or stop the prompt.
  _currentCanUnlockNextTalent = next != nullptr;
  ObjectTalentBg()->SetActive(true);
  ObjectImgScrollPageBg()->SetActive(true);
  ScrollRectSvPropetryTalent()->SetHorizontal(true);
  const auto has = [](const std::vector<std::string>& ids, const std::string& id) {
    return std::ranges::find(ids, id) != ids.end();
  };
  int latest = 0, index = 0;
  UIFramework::FillCells<CardPanel_NewUI_TalentItem>(
      ObjectContentTalent(), entries, [&](CardPanel_NewUI_TalentItem& cell, const Entry* entry) {
        // Either match is enough, since a profile may know the talent but not the entry that
        // taught it.
        const bool isUnlocked = has(unlocked, entry->entryId) || has(talents, entry->talentId);
        cell.Init(entry, isUnlocked, entry == next, IsEnemyCustom);
        cell.SetRedDotVisible(entry == next);
        cell.SetInteractable(!IsEnemyCustom);
        // Ends as the place of the last learnt cell: with places 0, 1 and 2 learnt it is 2. For an
        // opponent it stays 0, so the list opens at its top.
        if (isUnlocked && !IsEnemyCustom) latest = index;
        ++index;
      });
  ShowPage(PropertyTalentPagesSvPropetryTalent()->IsShowingPropertyPage());
  if (!keepPlace) PositionTalentScrollToItem(latest);
}

void UpgradeCardPanel::HideTalentSection() {
  // Cleared along with the page, so that a later ShowPage does not start the prompt for a talent
  // that is no longer listed.
  _currentCanUnlockNextTalent = false;
  ObjectTalentBg()->SetActive(false);
  ObjectImgScrollPageBg()->SetActive(false);
  ScrollRectSvPropetryTalent()->SetHorizontal(false);
  PropertyTalentPagesSvPropetryTalent()->SnapPropertyTalentPage(true, true);
}

// In the middle of the view, as far as the list reaches.
void UpgradeCardPanel::PositionTalentScrollToItem(int index) {
  // The cells may just have been filled, so a layout pass must come before their sizes and
  // positions are read.
  engine::Panels::Layout();
  engine::ScrollRect& list = *ScrollRectSvTalent();
  const engine::SceneObject& content = *ObjectContentTalent();
  const float range = content.RectSize().y - list.Object().RectSize().y;
  list.Stop();
  // The content fits into the view, so there is nothing to scroll. Leaving here also keeps the
  // division below from meeting a zero range. A vertical position of 1 is the top, 0 the bottom.
  if (range <= 0) return list.SetPosition({0, 1});
  const engine::SceneObject& cell = *content.Child(index);
  // Distance from the content's upper edge down to the cell's upper edge, both taken in the
  // content's own space.
  const float top = content.LocalRect().Max().y - cell.LocalPosition().y - cell.LocalRect().Max().y;
  const float margin = std::max(0.f, (list.Object().RectSize().y - cell.RectSize().y) / 2);
  // With a view of 400, content of 1000 and a cell of 100, the range is 600 and the margin 150. A
  // cell 500 down gives 350 / 600, so the position is about 0.42. A cell 100 down would give -50,
  // which is clamped to 0 and leaves the list at its top.
  list.SetPosition({0, 1 - std::clamp(top - margin, 0.f, range) / range});
}

// The four images form two pairs that switch in opposite directions, so one image of each pair
// shows at a time.
void UpgradeCardPanel::ShowPage(bool showPropertyPage) {
  ObjectImgPage1Yellow()->SetActive(!showPropertyPage);
  ObjectImgPage1White()->SetActive(showPropertyPage);
  ObjectImgPage1Yellow1()->SetActive(showPropertyPage);
  ObjectImgPage1White1()->SetActive(!showPropertyPage);
  // Something waits on the other page.
  engine::TweenAnimation& prompt = *TweenAnimationPage2Bg();
  if (!showPropertyPage || !_currentCanUnlockNextTalent) return prompt.Stop();
  // Refreshes come here again while the prompt runs; asking first keeps them from starting it
  // over.
  if (!prompt.Playing()) prompt.Play();
}

void UpgradeCardPanel::OnButtonExtendPage1BgClicked() {
  UpgradeCardPanelComponents::OnButtonExtendPage1BgClicked();
  PropertyTalentPages& pages = *PropertyTalentPagesSvPropetryTalent();
  // A tap on the page that is already showing starts no new snap.
  if (!pages.IsShowingPropertyPage()) pages.SnapPropertyTalentPage(true, false);
}

void UpgradeCardPanel::OnButtonExtendPage2BgClicked() {
  UpgradeCardPanelComponents::OnButtonExtendPage2BgClicked();
  PropertyTalentPages& pages = *PropertyTalentPagesSvPropetryTalent();
  if (pages.IsShowingPropertyPage()) pages.SnapPropertyTalentPage(false, false);
}

// --- Older talents

void UpgradeCardPanel::RefreshOldTalentItems() {
  using Talent = std::shared_ptr<DataModule::Talent2Data>;
  DataModule::SharedList<DataModule::Talent2Data> talents;
  const auto& all = DataModule::DataManager::newUserData->playerCardData->UserHeroCardTalent2Data;
  const auto* own = all.Find(_data->id);
  // The slots come from the player's own records even for an opponent's card. If one of the
  // conditions fails the list stays empty, which also hides the background below.
  if (own && GameModule::CardTalent_2Manager::NewAbility2IsBTest() && !IsGoldMine()) talents = *own;
  ObjectImgOldAbilitiesBg()->SetActive(!talents.empty());
  UIFramework::FillCells<ImgTalentItem>(ObjectImgTalentBg(), talents, [&](ImgTalentItem& cell, const Talent& talent) {
    // The lessons look for the first one that can be raised.
    cell.Object().SetName(talent->talentIndex == 1 ? "ImgTalentItem_YinDao" : "ImgTalentItem");
    if (!IsEnemyCustom) return cell.Init(talent, _data);
    // Its levels have ids that follow each other; an opponent has one of them.
    const int base = ToInt(talent->baseId);
    // An opponent's card that came without ids counts as having learnt nothing, so its cells show
    // as locked.
    const std::vector<int> unlocked = customCardUnLockTalentId.value_or(std::vector<int>());
    // For a base id of 500 this tries 500, 501 and 502 and shows the first one the opponent has.
    // If none matches, the cell shows the base id as locked.
    for (int id = base; id < base + 3; ++id) {
      if (std::ranges::find(unlocked, id) != unlocked.end()) return cell.EnemyInit(true, std::to_string(id), _data->id);
    }
    cell.EnemyInit(false, talent->baseId, _data->id);
  });
}

// The older system tells of the card, the newer one of its id.
void UpgradeCardPanel::OnAbility2Upgrade(const engine::EventArgument& argument) {
  // The event can arrive while the page is not showing or holds no card, and then there is nothing
  // to redraw.
  if (!Object().ActiveInTree() || !_data) return;
  const auto* card = argument.As<DataModule::UserHeroCardData*>();
  if ((card ? std::string_view((*card)->id) : argument.Text()) != _data->id) return;
  UpdateCardCPUI();
  // News from the newer system keeps the list where the player scrolled it; news from the older
  // one moves it to the latest learnt talent. Without the paged layout the talent cells are not
  // refilled here.
  if (HasTalentPages()) RefreshTalentSection(!card);
}

void UpgradeCardPanel::OnBtnTalentBtnTalentClicked(engine::SceneObject* talent) {
  if (!talent || !_data) return;
  const std::size_t slots = ToolModule::StringTool::ToList(_data->GetInfo()->cardTalentConfig).size();
  // A talent outside the older row gets -1, which matches neither place below, so its bubble is
  // not mirrored.
  const int place = talent->Parent() == ObjectImgTalentBg() ? talent->SiblingIndex() : -1;
  // Places count from 0. The third cell is mirrored whatever the number of slots, the fourth when
  // the card's config lists exactly three.
  PlaceBubble(*talent, place == 2 || (place == 3 && slots == 3));
}

}  // namespace UIModule
