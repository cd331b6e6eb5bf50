/*
 * Fills a row of cells with the traits of one artifact, each cell opening at a level of its own,
 * and leads from a tap on a filled cell to the forge.
 */
#include "game/ui/artifacts/ForgelItem.h"

#include "engine/base/Format.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/data/records/UserPropData.h"
#include "game/data/tables/GlobalArtifactsForgeInfo.h"
#include "game/ui/artifacts/ArtifactLook.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ForgelItem);

namespace UIModule {

void ForgelItem::FillList(engine::SceneObject* cells, const std::shared_ptr<DataModule::UserPropData>& record) {
  std::size_t place = 0;
  for (ForgelItem* cell : cells->AllBelow<ForgelItem>(true)) {
    // A cell's place decides both its trait and its level: the first takes traitList[0] and opens
    // at level 10, the second traitList[1] and level 20. Cells beyond the list get an empty id.
    // The place is raised only in the call below, after it has been used as an index.
    const std::string trait = place < record->traitList.size() ? record->traitList[place] : "";
    cell->Init(record, trait, 10 * static_cast<int>(++place));
  }
}

void ForgelItem::Init(std::shared_ptr<DataModule::UserPropData> record, std::string traitId, int unlockLevel) {
  _userData = std::move(record);
  _currentTraitId = std::move(traitId);
  _unlockLevel = unlockLevel;
  // There are three states: below the level a lock with the level, at the level but without a
  // trait the level alone, and with both the trait's icon.
  const bool isOpen = _userData && _userData->level >= unlockLevel;
  isFilled_ = isOpen && !_currentTraitId.empty();
  LabelUnlockLevel()->SetText(engine::Format("Lv.{0}", unlockLevel));
  ObjectUnlockLevel()->SetActive(!isFilled_);
  Objectlock()->SetActive(!isOpen);
  ObjectForgelIcon()->SetActive(isFilled_);
  const auto* trait = isFilled_ ? GameModule::PropManager::Instance().GetArtifactTraitConfig(_currentTraitId) : nullptr;
  ShowPicture(ImageForgelItem(), ArtifactLook::TraitGround(trait ? trait->Quality : 0)).Forget();
  if (trait) ShowPicture(ImageForgelIcon(), trait->iconPath).Forget();
}

void ForgelItem::OnButtonExtendForgelItemClicked() {
  ForgelItemComponents::OnButtonExtendForgelItemClicked();
  // A filled cell has a record for certain, since isFilled_ requires one.
  if (isFilled_) ArtifactLook::OpenForge(_userData, _currentTraitId, _unlockLevel);
}

}  // namespace UIModule
