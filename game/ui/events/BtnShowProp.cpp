/*
 * Paints the icon of the equipped prop, dims the button while artifacts are closed, and opens the
 * prop panel on a click. Show takes the equipped id from the player's data; later each
 * PropChangeEquip event hands a new id to the same UpdatePropUI.
 */
#include "game/ui/events/BtnShowProp.h"

#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArtifactData.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, BtnShowProp);

namespace UIModule {

void BtnShowProp::OnCreated() {
  EventManager::Instance().StartListening(Events::PropChangeEquip, this, &BtnShowProp::UpdatePropUI);
}

engine::Task<> BtnShowProp::Show(PanelArgs args) {
  co_await BtnShowPropComponents::Show(args);
  constexpr engine::Colour kOpen = engine::Colour::Rgb(0xffffff), kClosed = engine::Colour::Rgb(0x808080);
  UpdatePropUI(DataModule::DataManager::newUserData->playerArtifactData->userEquipPropID);
  const bool open = GameModule::ArenaProgressManager::Instance().ArtifactsIsUnLock() ||
                    GameModule::ArenaManager::Instance().GetArenaIsCollectAllTrophy(StrConstants::ArenaID::Arena1002);
  ObjectImgFrontBg()->SetActive(!open);
  LabelTxtBtnShowProp()->SetColour(open ? kOpen : kClosed);
}

void BtnShowProp::UpdatePropUI(const std::string& id) {
  // The listener also hears events while the button is hidden; those are dropped here, as the next
  // Show reads the equipped id again. An id without a row leaves the last icon standing.
  const auto* row = IsShowing() ? DataModule::DataManager::GlobalInfo->propInfoList.Find(id) : nullptr;
  if (row) ShowPicture(ImageImgPropIcon(), row->iconPath).Forget();
}

void BtnShowProp::OnButtonExtendBtnShowPropClicked() {
  // While locked, a click ends in a tip, before the base handler runs or a panel opens.
  if (!GameModule::ArenaProgressManager::Instance().ArtifactsIsUnLock()) {
    return TipManager::ShowTip(GetLocalization("TipPanel_PropUnLock"));
  }
  BtnShowPropComponents::OnButtonExtendBtnShowPropClicked();
  // The test chooses between the two new-art panels; the old art has just one.
  const bool newer = SDKModule::ABTestManager::Instance().NewArtifactsPlayIsBTest();
  OpenScreen(
      PathInArt(PanelPaths::PropFastPanel, newer ? PanelPaths::NewPropFastPanel : PanelPaths::NewOldPropFastPanel));
}

}  // namespace UIModule
