/*
 * Shows a grid of portraits or banners and puts a tapped one to use at once. Show reads the type
 * from its arguments, fills ids_ and sets up the list, whose items find their picture and mark by
 * id. OnItemClicked makes the change, tells other views by event, and then redraws the preview and
 * the list. The panel keeps no choice of its own: Selected reads it from the record each time.
 */
#include "game/ui/lobby/DecorationSwitchPanel.h"

#include <algorithm>

#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/backend/services/game/PlayerCustomizationManager.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalBannerInfo.h"
#include "game/data/tables/GlobalDanInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/progression/SkinManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, DecorationSwitchPanel);

namespace UIModule {

using DataModule::DataManager;
using DataModule::PlayerCustomizationData;
using StrConstants::UIEvents;

namespace {

// The player's data must be loaded before anything here runs, since the record is dereferenced at
// once.
PlayerCustomizationData& Looks() {
  return *DataManager::newUserData->playerCustomizationData;
}

}  // namespace

void DecorationSwitchPanel::OnCreated() {
  SetTweenRoot(ObjectContents());
}

const std::string& DecorationSwitchPanel::Selected() const {
  // The method returns a reference, so the case without skin data needs a string that outlives the
  // call.
  static const std::string none;
  if (!IsBanner()) return Looks().HeadShotID;
  return Looks().playerSkinData ? Looks().playerSkinData->UseBanner : none;
}

std::string DecorationSwitchPanel::PictureOf(const std::string& id) const {
  if (IsBanner()) {
    const auto* banner = DataManager::GlobalInfo->GlobalBannerInfos.Find(id);
    // An id that the table lacks gives an empty path, as it does for portraits below.
    return banner ? banner->BannerPath() : std::string();
  }
  const auto* card = DataManager::GlobalInfo->heroCardDic.Find(id);
  return card ? card->IconSpritePath(-2) : std::string();
}

engine::Task<> DecorationSwitchPanel::Show(PanelArgs args) {
  co_await DecorationSwitchPanelComponents::Show(args);
  _panelType = args.Get<int>(0, 1) == 0 ? DecorationSwitchPanelType::Avatar : DecorationSwitchPanelType::BattleFlag;
  ids_.clear();
  if (!IsBanner()) {
    ids_ = DataManager::GlobalInfo->HeadShotIDS;
  } else if (Looks().playerSkinData) {
    ids_ = Looks().playerSkinData->HaveBanner;
  }
  LabelTitle()->SetTerm(IsBanner() ? "DecorationSwitchPanelTitle_2" : "DecorationSwitchPanelTitle_1");
  LabelName()->SetText(Looks().playerName);
  ShowPreview();
  ShowPlayer();
  constexpr int kPerRow = 4;
  constexpr float kRow = 230, kMost = 4 * kRow;
  // Rounds up: 9 ids give (9 + 3) / 4 = 3 rows, a height of 690. The clamp keeps one row's height
  // even without ids, and stops at four rows, 920.
  const auto rows = static_cast<float>((ids_.size() + kPerRow - 1) / kPerRow);
  ObjectItems()->SetRectSize({ObjectItems()->RectSize().x, std::clamp(rows * kRow, kRow, kMost)});
  LoopListItems()->Init(static_cast<int>(ids_.size()), [this](int index) {
    const std::string& id = ids_[static_cast<std::size_t>(index)];
    engine::SceneObject* item = LoopListItems()->New("DecorationItem");
    ShowPicture(item->Find("Picture")->Get<engine::Image>(), PictureOf(id)).Forget();
    item->Find("Pitchon")->SetActive(id == Selected());
    auto& clicks = item->Get<UIAnim::ButtonExtend>()->OnClick();
    // Cleared first, so that an item used again doesn't keep the handler for its former id.
    clicks.Clear();
    // The id is captured by value, so the handler doesn't depend on ids_ staying as it is.
    clicks.Add(this, [this, id] { OnItemClicked(id); });
    return item;
  });
  LoopListItems()->JumpTo(0);
}

void DecorationSwitchPanel::OnItemClicked(const std::string& id) {
  // A tap on the present choice ends here and costs no save and no events.
  if (id.empty() || id == Selected()) return;
  EventManager& events = EventManager::Instance();
  if (IsBanner()) {
    // Written before the event goes out, since ChangeBannerEvent carries no id and its listeners
    // have to look the banner up.
    Looks().playerSkinData->UseBanner = id;
    SDKModule::CloudSaveManager::Instance().SaveData<PlayerCustomizationData>();
    events.TriggerEvent(Events::ChangeBannerEvent);
  } else {
    GameModule::PlayerCustomizationManager::Instance().ChangeHeadShot(id);
    // Carries the id, so the open profile can draw the new portrait without reading the record.
    events.TriggerEvent(UIEvents::OnImgHeadShotItemImgHeadShotItemClicked, id);
    events.TriggerEvent(Events::UpdatePlayerNameUI);
    GameModule::BFLeaderboardManager::Instance().UpdatePlayerProfile("", nullptr, nullptr);
  }
  ShowPreview();
  LoopListItems()->Refresh();
}

void DecorationSwitchPanel::ShowPreview() {
  GameModule::SkinManager::Instance().LoadBanner(ImageBattleFlag());
  // With an id that the table lacks, the former picture stays.
  if (const auto* card = DataManager::GlobalInfo->heroCardDic.Find(Looks().HeadShotID)) {
    ShowPicture(ImageProfilePicture(), card->IconSpritePath(-2)).Forget();
  }
}

void DecorationSwitchPanel::ShowPlayer() {
  if (!ObjectPlayerInfo()) return;
  const auto& ranks = DataManager::GlobalInfo->danInfos;
  const int number = DataManager::newUserData->playerArenaData->DanNum;
  // DanNum counts from 1 and the table from 0. The clamp holds it in range: with 10 ranks, 0 gives
  // entry 0 and 12 gives entry 9.
  const auto& rank = ranks[static_cast<std::size_t>(std::clamp(number, 1, static_cast<int>(ranks.size())) - 1)];
  ShowPicture(ImageImgBotDanIcon(), rank.iconPath()).Forget();
  LabelTxtBotDanName()->SetTerm(rank.danName);
  LabelTxtBotTrophyNum()->SetText(GameModule::UserResourcesManager::Instance().Trophy().ToString());
  const auto* artifact =
      DataManager::GlobalInfo->propInfoDic.Find(DataManager::newUserData->playerArtifactData->userEquipPropID);
  ObjectPlayerProp()->SetActive(artifact);
  if (!artifact) return;
  ShowPicture(ImageImgPlayerPropIcon(), artifact->iconPath).Forget();
  LabelTxtPlayerPropName()->SetTerm(artifact->name);
}

}  // namespace UIModule
