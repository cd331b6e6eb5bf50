/*
 * Draws one artifact of the collection from a shared record and follows events from then on.
 * UpdateInfo takes the record and UpdateUI exchanges it for what ArtifactLook::Live returns before
 * drawing, so the later handlers read that one. A tap lights nothing by itself: it raises
 * PropItemClick with the artifact's id, and UpdateSelectedLight, which listens for it, compares
 * the id with its own record.
 */
#include "game/ui/artifacts/PropItem.h"

#include <algorithm>

#include "engine/tween/SceneTweens.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/ui/artifacts/ArtifactLook.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, PropItem);

namespace UIModule {

void PropItem::OnCreated() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::CardPanelPropShow, this, &PropItem::Hop);
  events.StartListening(Events::CardPanelUnitsShow, this, [this] { _se.Kill(); });
  events.StartListening(Events::PropItemClick, this, &PropItem::UpdateSelectedLight);
  events.StartListening(Events::PropHideLight, this, [this] { ObjectImgLight()->SetActive(false); });
  events.StartListening(Events::UpdateSomeThingPropItemUI, this, [this](const engine::EventArgument& id) {
    const std::string* changed = id.As<std::string>();
    // False leaves the light alone: a changed record must not put the equipped mark in place of
    // the player's choice.
    if (_data && changed && *changed == _data->infoId) UpdateUI(false);
  });
}

void PropItem::UpdateInfo(const PanelArgs& args) {
  _data = ArtifactLook::FromArgs(args);
  UpdateUI(true);
}

void PropItem::UpdateUI(bool refreshLight) {
  _data = ArtifactLook::Live(_data);
  // Without a record the cell keeps what it last drew, and a tap raises nothing.
  if (!_data) return;
  constexpr int kLegacyMost = 10;
  const bool owned = _data->IsUnlock();
  const auto& row = _data->GetInfo();
  const int count = _data->Count(), need = GameModule::PropManager::LegacyPrice(*_data).copies;
  if (refreshLight) ObjectImgLight()->SetActive(_data->isEquip);
  ShowPicture(ImageImgIcon(), row.iconPath).Forget();
  ShowPicture(ImageBG(), DataModule::IGlobalAssetsInfo::CardFrame(row.RareLevel())).Forget();
  ObjectImgFrontBlackBg()->SetActive(!owned);
  LabelTxtLevel()->SetText(owned ? GetLocalization("HeroCardPanel_Level") + " " + std::to_string(_data->level)
                                 : GetLocalization("HeroCardPanel_Locked"));
  ObjectImgProcessBG()->SetActive(owned);
  ArtifactLook::ShowShare(ImageImgProcess(), LabelTxtCardCount(), count, need, count >= need);
  // Enough copies are not sufficient: at level 10 the bar can be full, yet no arrow shows and Hop
  // has nothing to move.
  ObjectImgArrowHead()->SetActive(count >= need && _data->level < kLegacyMost);
}

void PropItem::Hop() {
  constexpr float kHop = 0.2f, kHeight = 10, kPause = 1;
  // Killed before the new one starts, or two sequences would pull at the same arrow.
  _se.Kill();
  engine::SceneObject* arrow = ObjectImgArrowHead();
  if (!arrow->ActiveSelf()) return;
  _se = engine::Sequence::Make(this)
            .Append(engine::MoveRectYTo(arrow, kHeight, kHop))
            .Append(engine::MoveRectYTo(arrow, 0, kHop))
            .AppendInterval(kPause);
  _se.SetLoops(-1, engine::TweenLoop::Yoyo);
}

void PropItem::UpdateSelectedLight(const std::string& selectedPropId) {
  ObjectImgLight()->SetActive(_data && !selectedPropId.empty() && _data->infoId == selectedPropId);
}

void PropItem::OnButtonExtendPropItemClicked() {
  PropItemComponents::OnButtonExtendPropItemClicked();
  if (_data) EventManager::Instance().TriggerEvent(Events::PropItemClick, _data->infoId);
}

}  // namespace UIModule
