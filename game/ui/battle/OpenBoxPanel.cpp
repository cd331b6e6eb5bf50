#include "game/ui/battle/OpenBoxPanel.h"

#include "game/core/constants/ConfigIds.h"
#include "game/core/time/TimeManager.h"
#include "game/core/time/TimeSpanExtend.h"
#include "game/data/records/UserBoxData.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/RewardedVideo.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, OpenBoxPanel);

namespace UIModule {

using GameModule::BoxManager;
using GameModule::UserResourcesManager;
using StrConstants::ResourcesId;

engine::Task<> OpenBoxPanel::Show(PanelArgs args) {
  _data = args.Get<std::shared_ptr<DataModule::UserBoxData>>(0);
  const auto* row = _data ? _data->GetInfo() : nullptr;
  if (!row) co_return;
  constexpr int kArenas = 1000;
  acted_ = false;
  const bool runs = _data->isUnlockIng, free = !BoxManager::Instance().HasBoxUnLockIng();
  LabelTxtBoxName()->SetTerm(row->boxName);
  LabelTxtArena()->SetText(GetLocalization("MainReadyPanel_Arena") + " " +
                           std::to_string(ToInt(_data->arenaID) - kArenas));
  LabelTxtUnLockTime()->SetText(TimeUtili::GetTimeLocalizationStringByMinutes(BoxManager::UnlockMinutes(*_data)));
  ObjectBtnUnLock()->SetActive(!runs && free);
  ObjectBtnFeeDiamondToUnLock()->SetActive(runs || !free);
  ObjectBtnAd()->SetActive(runs && !_data->watchAD);
  LabelTxtLess()->SetText("-30" + GetLocalization("BoxPanel_Minutes"));
  ShowContents();
  ShowPrice();
  SkeletalBox()->SetKey(row->CloseSpinePath());
  SkeletalBox()->SetClip("dj");
  co_await OpenBoxPanelComponents::Show(args);
}

void OpenBoxPanel::ShowContents() {
  const auto groups = ToolModule::StringTool::ToList(_data->boxRewardCofig, ';');
  engine::SceneObject* cells[] = {ObjectCell1(), ObjectCell2(), ObjectCell3(),
                                  ObjectCell4(), ObjectCell5(), ObjectCell6()};
  for (engine::SceneObject* cell : cells) cell->SetActive(false);
  if (groups.size() < 2) return;
  const auto cards = ToolModule::StringTool::ToList(groups[0]), resources = ToolModule::StringTool::ToList(groups[1]);
  if (cards.size() < 4 || resources.size() < 2) return;
  const std::pair<const char*, std::string> holds[] = {{"20005", resources[0]}, {"20008", resources[1]},
                                                       {"20020", cards[0]},     {"20021", cards[1]},
                                                       {"20022", cards[2]},     {"20023", cards[3]}};
  for (std::size_t i = 0; i < std::size(cells); ++i) {
    const auto& [id, count] = holds[i];
    cells[i]->SetActive(true);
    cells[i]->Get<RewardItemUI>()->UpdateInfo(
        std::make_shared<GameModule::RewardConfigSingle>(id, std::vector<std::string>{count == "0" ? "0~1" : count}));
  }
}

void OpenBoxPanel::OnTick() {
  if (_data && IsShowing()) ShowPrice();
}

// It falls with the time that is left.
void OpenBoxPanel::ShowPrice() {
  const auto timer = TimeModule::TimeManager::Instance().GetTimer(_data->UnlockKey);
  requireKey =
      timer ? BoxManager::PriceFor(timer->GetRemainingTime().TotalSeconds()) : 2 * BoxManager::UnlockMinutes(*_data);
  LabelTxtDiamondNum()->SetText(std::to_string(requireKey));
}

bool OpenBoxPanel::Act() {
  return _data && !IsPlayTween() && !std::exchange(acted_, true);
}

void OpenBoxPanel::OnButtonExtendBtnUnLockClicked() {
  if (!Act()) return;
  OpenBoxPanelComponents::OnButtonExtendBtnUnLockClicked();
  BoxManager::Instance().StartOpenBox(_data);
  Hide();
}

void OpenBoxPanel::OnButtonExtendBtnFeeDiamondToUnLockClicked() {
  if (!Act()) return;
  OpenBoxPanelComponents::OnButtonExtendBtnFeeDiamondToUnLockClicked();
  Hide();
  if (!UserResourcesManager::Instance().Pay(ResourcesId::Diamond, requireKey,
                                            GameModule::CurrencyTransactionSceneType::open_cheast_battle)) {
    return;
  }
  // Its place in the lobby opens it.
  EventManager::Instance().TriggerEvent(Events::PayKeyToUnLockBox, _data);
}

void OpenBoxPanel::OnButtonExtendBtnAdClicked() {
  if (!Act()) return;
  OpenBoxPanelComponents::OnButtonExtendBtnAdClicked();
  Hide();
  UIFramework::WatchVideo("reduce_chest_unlocktime", [chest = _data] { BoxManager::Instance().ShortenByVideo(chest); });
}

void OpenBoxPanel::OnButtonExtendBtnCloseClicked() {
  OpenBoxPanelComponents::OnButtonExtendBtnCloseClicked();
  Hide();
}

void OpenBoxPanel::OnButtonExtendBgClicked() {
  OpenBoxPanelComponents::OnButtonExtendBgClicked();
  Hide();
}

}  // namespace UIModule
