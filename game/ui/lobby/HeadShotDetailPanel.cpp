/*
 * Fills the profile with the player's name, portrait, banner, rank and battle figures, and opens
 * the choice of portraits or banners. Show reads them from the player's data; later changes of
 * portrait and banner arrive by the two events that OnCreated listens to. The name goes the other
 * way: it stays in the input field until the closing animation ends, and OnHideAnimationComplete
 * hands it on. In the old art the portraits open inside this panel, in the new one in
 * DecorationSwitchPanel.
 */
#include "game/ui/lobby/HeadShotDetailPanel.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/backend/services/game/PlayerCustomizationManager.h"
#include "game/core/constants/Keys.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/core/tools/FontTool.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalDanInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/progression/SkinManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/bindings/HeadTipsComponents.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/Cells.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/AvatarItem.h"
#include "game/ui/lobby/DecorationSwitchPanel.h"
#include "game/ui/lobby/ImgHeadShotItem.h"

PANEL_CLASS(UIModule, HeadShotDetailPanel);

namespace UIModule {

using DataModule::DataManager;
using StrConstants::LocTermKeys;
using StrConstants::UIEvents;

void HeadShotDetailPanel::OnCreated() {
  SetTweenRoot(ObjectImgBg());
  EventManager& events = EventManager::Instance();
  // ImgHeadShotItem and DecorationSwitchPanel both send this event with the id, so one handler
  // serves both arts.
  events.StartListening(UIEvents::OnImgHeadShotItemImgHeadShotItemClicked, this, &HeadShotDetailPanel::HeadShotClick);
  events.StartListening(Events::ChangeBannerEvent, this, &HeadShotDetailPanel::RefreshBannerByPlayerData);
}

engine::Task<> HeadShotDetailPanel::Show(PanelArgs args) {
  // The way to the shop leads past the portraits, too, and leaves them open.
  if (auto* portraits = ObjectHeadTips()) portraits->SetActive(false);
  co_await HeadShotDetailPanelComponents::Show(std::move(args));
  ToolModule::FontTool::SetSystemFontFallbackForInputField(*InputFieldNameInput());
  InputFieldNameInput()->SetText(DataManager::newUserData->playerCustomizationData->playerName);
  ShowRank();
  // Takes the same way as a choice made later, so the portrait is drawn in one place.
  HeadShotClick(DataManager::newUserData->playerCustomizationData->HeadShotID);
  RefreshBannerByPlayerData();
  UpdateBasicDataText();
}

void HeadShotDetailPanel::HeadShotClick(const std::string& id) {
  // An empty id leaves the portrait as it is.
  if (!id.empty()) AvatarItemAvatarItem()->InitAvatarItem(id, false);
}

void HeadShotDetailPanel::RefreshBannerByPlayerData() {
  GameModule::SkinManager::Instance().LoadBanner(ImageBanner());
}

void HeadShotDetailPanel::ShowRank() {
  const auto& ranks = DataManager::GlobalInfo->danInfos;
  const int last = static_cast<int>(ranks.size()) - 1;
  // DanNum counts from 1, so taken as an index it already points to the next rank. With 10 ranks
  // and DanNum 3, ranks[2] is shown and ranks[3] gives the trophies needed. At DanNum 10, min(10,
  // 9) stays on the last rank.
  const int next = std::clamp(DataManager::newUserData->playerArenaData->DanNum, 1, last + 1);
  const auto& rank = ranks[static_cast<std::size_t>(next - 1)];
  const int needed = ranks[static_cast<std::size_t>(std::min(next, last))].trophyRequire;
  const engine::BigInt trophies = GameModule::UserResourcesManager::Instance().Trophy();
  ShowPicture(ImageImgDanIcon(), rank.iconPath()).Forget();
  LabelRank()->SetTerm(rank.danName);
  LabelTxtTrophyNum()->SetText(engine::Format("{0}/{1}", trophies.ToString(), needed));
  // A requirement below 1 leaves the bar empty instead of dividing by zero. Otherwise 150 trophies
  // of 200 fill it to 0.75.
  ImageImgProgress()->SetFill(needed < 1 ? 0 : static_cast<float>(trophies.ToInt()) / static_cast<float>(needed));
}

void HeadShotDetailPanel::UpdateBasicDataText() {
  const DataModule::PlayerCoreData& core = *DataManager::newUserData->playerCoreData;
  const int games = core.PlayerGameCount, won = core.WonGameCount;
  // Without games the rate is 0, not a division by zero. The cast to int below cuts off the
  // fraction: 2 wins in 3 games show as 66%.
  const float rate = games == 0 ? 0 : static_cast<float>(won) / static_cast<float>(games) * 100;
  const auto& cards = GameModule::HeroCardManager::Instance();
  // The order of the rows is the order of the tiles. The value is a string of its own, because the
  // formatted texts are temporaries that a view would outlive.
  const struct {
    std::string_view name;
    std::string value;
    const char* sign;
  } facts[] = {{LocTermKeys::HeadShotDetailPanel_Victoriest, std::to_string(won), "icon/crown"},
               {LocTermKeys::HeadShotDetailPanel_Failures, std::to_string(games - won), "icon/cracked-shield"},
               {LocTermKeys::HeadShotDetailPanel_TotalSessions, std::to_string(games), "icon/battle"},
               {LocTermKeys::HeadShotDetailPanel_WinRate, std::to_string(static_cast<int>(rate)) + "%", "icon/target"},
               {LocTermKeys::HeadShotDetailPanel_TheHighestTrophy, core.TheHighestTrophy.ToString(), "icon/trophy"},
               {LocTermKeys::HeadShotDetailPanel_CollectedCards,
                engine::Format("{0}/{1}", cards.GetAllUnlockCardCount(), cards.GetAllCardCount()), "icon/cards"}};
  // The loop takes its count from the tiles and uses it for facts too, so there must not be more
  // tiles than facts.
  const auto tiles = UIFramework::ShowChildren(ObjectBasicDataBg(), std::size(facts));
  for (std::size_t i = 0; i < tiles.size(); ++i) {
    tiles[i]->Find("Name")->Get<engine::Label>()->SetTerm(std::string(facts[i].name));
    tiles[i]->Find("Value")->Get<engine::Label>()->SetText(facts[i].value);
    tiles[i]->Find("Sign")->Get<engine::Image>()->SetPicture(facts[i].sign);
  }
}

void HeadShotDetailPanel::OnHideAnimationComplete() {
  const std::string& name = InputFieldNameInput()->GetText();
  // A blank name is answered with a tip. The stored name stays, and the event below isn't sent.
  if (engine::IsBlank(name)) return TipManager::ShowTip(GetLocalization(LocTermKeys::TipPanel_NameNoEmpty));
  // An unchanged name isn't handed on again, but the event goes out all the same.
  if (name != DataManager::newUserData->playerCustomizationData->playerName) {
    GameModule::PlayerCustomizationManager::Instance().ChangeName(name);
  }
  EventManager::Instance().TriggerEvent(Events::UpdatePlayerNameUI);
}

// What there is to choose from opens under the finger: a double click would choose it.
static engine::Task<> IgnoreDoubleClick() {
  constexpr float kSeconds = 0.4f;
  // The hold is a local of the coroutine, so it lasts through the wait while the caller goes on
  // and opens the choice.
  GameModule::MaskManager::Hold mask(StrConstants::MaskPanelKeys::DefaultMaskKey);
  co_await engine::Seconds(kSeconds);
  mask.HideImmediately();
}

void HeadShotDetailPanel::OnButtonExtendChangeAvatarClicked() {
  HeadShotDetailPanelComponents::OnButtonExtendChangeAvatarClicked();
  IgnoreDoubleClick().Forget();
  if (!IsNewArt()) return OpenHead();
  UIManager::Instance()
      .ShowPanel(PanelPaths::DecorationSwitchPanel, {static_cast<int>(DecorationSwitchPanelType::Avatar)})
      .Forget();
}

void HeadShotDetailPanel::OpenHead() {
  const auto& tables = *DataManager::GlobalInfo;
  std::vector<std::string> ids;
  for (const auto& card : tables.heroCardInfos) {
    // Going through the cards and not through HeadShotIDS puts the portraits in the order of the
    // card table, and leaves out an id that has no card.
    if (std::ranges::find(tables.HeadShotIDS, card.id) != tables.HeadShotIDS.end()) ids.push_back(card.id);
  }
  const std::string& chosen = DataManager::newUserData->playerCustomizationData->HeadShotID;
  UIFramework::FillCells<ImgHeadShotItem>(HeadTipsHeadTips()->ObjectContentHeadShot(), ids,
                                          [&](ImgHeadShotItem& cell, const std::string& id) {
                                            // InitIcon has to come first, since UpdateEff compares
                                            // with the ID that it stores.
                                            cell.InitIcon(id);
                                            cell.UpdateEff(chosen);
                                          });
  HeadTipsHeadTips()->Show({}).Forget();
}

void HeadShotDetailPanel::OnButtonExtendChangeBannerClicked() {
  HeadShotDetailPanelComponents::OnButtonExtendChangeBannerClicked();
  IgnoreDoubleClick().Forget();
  // Either path gets the type's number, 1 for BattleFlag, which DecorationSwitchPanel::Show reads
  // as banners.
  UIManager::Instance()
      .ShowPanel(PathInArt(PanelPaths::BannerPanel, PanelPaths::DecorationSwitchPanel),
                 {static_cast<int>(DecorationSwitchPanelType::BattleFlag)})
      .Forget();
}

}  // namespace UIModule
