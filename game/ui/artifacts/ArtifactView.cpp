/*
 * Shows the player's artifacts as a field of cells with the chosen one in detail above, and lets
 * the player equip, upgrade and summon. The choice lives in _nowPropId: opening the page, a tap on
 * a cell and a refresh all set it through UpdatePropTopUI, and the use and upgrade buttons look
 * the record up again by it. Events keep the crystals, the cells and the details current.
 */
#include "game/ui/artifacts/ArtifactView.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/core/tools/BigIntegerTool.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/artifacts/PropItem.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ArtifactView);

namespace UIModule {

using GameModule::PropManager;

namespace {

// Nothing is checked here, so the player's data must be loaded before the page is opened or
// refreshed.
const DataModule::PlayerArtifactData& Record() {
  return *DataModule::DataManager::newUserData->playerArtifactData;
}

}  // namespace

void ArtifactView::OnCreated() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::PropItemClick, this, &ArtifactView::UpdatePropTopUI);
  events.StartListening(Events::UpdateCrystalNum, this, &ArtifactView::OnUpdateCrystalNum);
  events.StartListening(Events::UpdateAllPropItemUI, this, [this] {
    // A hidden page can pass this over, since Show fills the cells and the details anew anyway.
    if (IsShowing()) RefreshPropElementsAndTopUI();
  });
}

engine::Task<> ArtifactView::Show(PanelArgs args) {
  OnUpdateCrystalNum();
  UpdatePropElements();
  // Each opening starts again from the equipped artifact, whatever was chosen the last time.
  UpdatePropTopUI(Record().userEquipPropID);
  ScrollRectPropScroll()->SetPosition({0, 1});
  co_await ArtifactViewComponents::Show(args);
}

void ArtifactView::OnUpdateCrystalNum() {
  LabelTxtCrystalNum()->SetText(
      ToolModule::BigIntegerTool::ToShortString(GameModule::UserResourcesManager::Instance().Crystal()));
}

void ArtifactView::UpdatePropElements() {
  // A copy on purpose: the partition below would otherwise reorder the player's own record. It
  // moves owned ones to the front and keeps the order within both halves.
  auto all = Record().userPropDataList;
  std::ranges::stable_partition(all, [](const auto& artifact) { return artifact->IsUnlock(); });
  UIFramework::FillCells<PropItem>(ObjectBotContent(), all, [](PropItem& cell, const auto& artifact) {
    cell.UpdateInfo({artifact});
    cell.Object().SetName("PropItem" + artifact->infoId);
  });
  // Filling the cells does not tell them which one is chosen, so the light is set afterwards.
  SyncPropItemLight();
}

void ArtifactView::SyncPropItemLight() {
  const std::string& chosen = _nowPropId.empty() ? Record().userEquipPropID : _nowPropId;
  for (PropItem* cell : ObjectBotContent()->AllBelow<PropItem>(true)) cell->UpdateSelectedLight(chosen);
}

void ArtifactView::RefreshPropElementsAndTopUI() {
  UpdatePropElements();
  // The choice survives a refresh as long as its id still finds a record; otherwise the equipped
  // artifact takes its place.
  UpdatePropTopUI(PropManager::Instance().GetPropData(_nowPropId) ? _nowPropId : Record().userEquipPropID);
}

void ArtifactView::UpdatePropTopUI(const std::string& id) {
  constexpr int kLegacyMost = 10;
  // The id may be a reference to _nowPropId itself, as after the use button; assigning a string to
  // itself leaves it unchanged.
  _nowPropId = id;
  const PropManager& props = PropManager::Instance();
  const auto artifact = props.GetPropData(id);
  if (!artifact) return;
  SyncPropItemLight();
  const auto& row = artifact->GetInfo();
  const bool owned = artifact->IsUnlock();
  // An artifact at level 0 is described as level 1 with 2 as the next, and at 10 both are 10. The
  // raw level is used further down to hide the parts about the next level from 10 on.
  const int level = std::max(artifact->level, 1), next = std::min(level + 1, kLegacyMost);
  const auto [copies, crystals] = PropManager::LegacyPrice(*artifact);
  ShowPicture(ImageImgPropIcon(), row.iconPath).Forget();
  // The title's picture is numbered from the rarity: 2 gives "bmp_BF_dj_5.png".
  ShowPicture(ImageImgPropTitleBg(), engine::Format("04MetaGameBundle/Sprites/bmp_BF_dj_{0}.png", 3 + row.RareLevel()))
      .Forget();
  PopIcon(artifact->isEquip);
  ObjectBtnUse()->SetActive(owned && !artifact->isEquip);
  ObjectTxtUsing()->SetActive(owned && artifact->isEquip);
  ObjectBtnUpgrade()->SetActive(owned && !artifact->IsMaxLevel());
  for (engine::SceneObject* ofNext : {ObjectTxtNextLevelPropDes(), ObjectNextBack(), ObjectImgGreenHead()}) {
    ofNext->SetActive(artifact->level < kLegacyMost);
  }
  LabelTxtPropName()->SetTerm(row.name);
  const int count = artifact->Count();
  // Green here means enough copies; the crystals are shown apart and do not count towards it.
  ArtifactLook::ShowShare(ImageImgPropProgress(), LabelTxtPropProgress(), count, copies, count >= copies);
  LabelTxtNowLevel()->SetText(engine::Format("Lv.{0}", level));
  LabelTxtNextLevel()->SetText(engine::Format("Lv.{0}", next));
  // This page describes artifacts without stars, hence the 0.
  LabelTxtNowLevelPropDes()->SetText(props.GetPropDes(row, level, 0));
  LabelTxtNextLevelPropDes()->SetText(props.GetPropDes(row, next, 0));
  LabelTxtUpgradeRequireNum()->SetText(engine::Format("X{0}", crystals));
}

void ArtifactView::PopIcon(bool floats) {
  constexpr float kSmall = 0.2f, kPop = 0.2f, kHeight = 30, kRise = 0.8f;
  engine::SceneObject* icon = ObjectImgPropIcon();
  // The float of an equipped artifact never ends by itself, so it has to be killed before another
  // is shown. Place and size are then reset, as the kill may leave the icon anywhere on its way.
  engine::Tween::KillTarget(icon);
  icon->SetRectPosition({});
  icon->SetLocalScale(kSmall);
  engine::ScaleTo(icon, 1, kPop).SetEase(engine::Ease::OutBack);
  if (!floats) return;
  engine::MoveRectYTo(icon, kHeight, kRise).SetEase(engine::Ease::InOutSine).SetLoops(-1, engine::TweenLoop::Yoyo);
}

void ArtifactView::OnButtonExtendBtnUseClicked() {
  ArtifactViewComponents::OnButtonExtendBtnUseClicked();
  const auto artifact = PropManager::Instance().GetPropData(_nowPropId);
  if (!artifact || !artifact->IsUnlock()) return;
  PropManager::Instance().EquipArtifact(*artifact);
  // Equipping changes which buttons fit, so the details are painted again at once; the icon also
  // starts to float.
  UpdatePropTopUI(_nowPropId);
}

void ArtifactView::OnButtonExtendBtnUpgradeClicked() {
  ArtifactViewComponents::OnButtonExtendBtnUpgradeClicked();
  const auto artifact = PropManager::Instance().GetPropData(_nowPropId);
  // The page hears of the new level by itself.
  if (!artifact || !PropManager::Instance().LegacyUpgrade(*artifact)) return;
  // Comes only after an upgrade that went through; a refused one returns above without light or
  // sound.
  ArtifactLook::ShowUpgradeEffect(ImageImgPropIcon(), artifact->GetRareLevel());
  GameModule::AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::UpgradeCard);
}

void ArtifactView::OnButtonExtendSummonBtnClicked() {
  ArtifactViewComponents::OnButtonExtendSummonBtnClicked();
  PropManager::Instance().ShowSummonPanel().Forget();
}

}  // namespace UIModule
