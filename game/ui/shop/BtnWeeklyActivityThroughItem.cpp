/*
 * Shows the current week's hero in the shop, with the time left and, where the layout has room,
 * the rewards of the next weekly pack. UpdateInfo asks the weekly manager for the hero's id, looks
 * him up in the card table and picks his picture by the type stored in the player's weekly record.
 * It runs after showing and again at the Monday event, so the cell follows the new week by itself.
 * A tap switches to the battle panel and then opens the event's own panels.
 */
#include "game/ui/shop/BtnWeeklyActivityThroughItem.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/records/UserWeeklyActivityData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, BtnWeeklyActivityThroughItem);

namespace UIModule {

using DataModule::DataManager;
using GameModule::WeeklyCardActivityManager;

// Monday brings the next hero, also while the shop is open.
void BtnWeeklyActivityThroughItem::OnCreated() {
  // The arguments play no part in choosing the hero, so an empty set is enough here.
  EventManager::Instance().StartListening(Events::TimeToMonDayZero, this, [this] { UpdateInfo({}); });
}

engine::Task<> BtnWeeklyActivityThroughItem::Show(PanelArgs args) {
  co_await BtnWeeklyActivityThroughItemComponents::Show(args);
  UpdateInfo(args);
}

void BtnWeeklyActivityThroughItem::UpdateInfo(const PanelArgs& args) {
  BtnWeeklyActivityThroughItemComponents::UpdateInfo(args);
  // Comes before the lookup, so the countdown is right even when the hero's row is not found and
  // the rest is skipped.
  ShowTimeLeft();
  const std::string id(WeeklyCardActivityManager::Instance().GetNowCycleCardID());
  const auto* hero = DataManager::GlobalInfo->heroCardInfos.Find(id);
  if (!hero) return;
  (LabelTxtName() ? LabelTxtName() : LabelTxtGiftPackName())->SetTerm(hero->name);
  // The description's label marks the layout that also has a place for rewards.
  if (LabelTxtCardDes()) {
    LabelTxtCardDes()->SetText(GetLocalization("GoldCardWeeklySystem_CardBuffTitle", GetLocalization(hero->name)));
    ShowRewards(id);
  }
  // Indexed by the number of the card type, so the order must follow that enumeration; type 4
  // takes "24".
  constexpr const char* kPictures[] = {"4", "5", "6", "7", "24"};
  const auto& week = DataManager::newUserData->playerCoreData->userWeeklyActivityData;
  // A player without a weekly record gets -1, which the range check below turns away together with
  // types beyond the table.
  const int type = week ? static_cast<int>(week->cycleCardType) : -1;
  if (type < 0 || type >= static_cast<int>(std::size(kPictures))) return;
  const std::string folder = "SpritesBundle/Dynamic/WeeklyCardActivity/bmp_BF_jkzt_";
  ShowPicture(ImageImgCardIcon(), folder + kPictures[type] + ".png").Forget();
}

// Those of the pack that the player would buy next; its third thing is the hero himself.
void BtnWeeklyActivityThroughItem::ShowRewards(const std::string& hero) {
  const auto products = WeeklyCardActivityManager::Instance().GetGiftPackIapInfo();
  const auto& packs = DataManager::newUserData->playerShopData->goldCardWeeklyGiftPackData;
  if (products.empty() || packs.empty()) return;
  const auto next = std::ranges::find(packs, false, [](const auto& pack) { return pack->IsPurchase; });
  // The first pack not yet bought, or the last one when none is left. With three packs and the
  // first bought the place is 1; with all three bought the search ends at 3 and is drawn back to
  // 2. The empty check above keeps size minus one from wrapping round.
  const std::size_t place = std::min<std::size_t>(next - packs.begin(), packs.size() - 1);
  if (place >= products.size()) return;
  std::vector<std::string> goods;
  const std::string reward = products[place]->reward();
  for (const auto& one : engine::Split(reward, ';')) goods.emplace_back(one);
  // Fewer than three things leave no third to replace; more are cut to three.
  if (goods.size() < 3) return;
  goods.resize(3);
  // What stands before the colon is replaced and the rest kept: "X:5" becomes the hero's id
  // followed by ":5". Without a colon the whole text is replaced, since the cut is held to the
  // text's length.
  goods[2] = hero + goods[2].substr(std::min(goods[2].find(':'), goods[2].size()));
  const GameModule::RewardConfig shown(engine::Join(goods, ";"),
                                       GameModule::CurrencyTransactionSceneType::shop_related);
  UIFramework::FillCells<RewardItemUI>(ObjectRewardRoot(), shown.RewardAssetList,
                                       [](RewardItemUI& cell, const auto& one) {
                                         cell.showPropDetails = false;
                                         cell.cardRewardUseCardArt = false;
                                         cell.UpdateInfo(one);
                                       });
}

// Layouts have either a bare time or one with a leading phrase; each label is filled if it is
// there.
void BtnWeeklyActivityThroughItem::ShowTimeLeft() {
  const auto& event = WeeklyCardActivityManager::Instance();
  if (LabelTxtTime()) LabelTxtTime()->SetText(event.GetMonDayCutDownStr());
  if (LabelTxtMondayCutDown()) {
    LabelTxtMondayCutDown()->SetText(GetLocalization("GoldCardWeeklySystem_EndsIn") + event.GetMonDayCutDownStr());
  }
}

void BtnWeeklyActivityThroughItem::OnButtonExtendBtnWeeklyActivityThroughItemClicked() {
  BtnWeeklyActivityThroughItemComponents::OnButtonExtendBtnWeeklyActivityThroughItemClicked();
  // The battle panel is requested before the event's panels, so that they are opened after the
  // change away from the shop.
  GameModule::MetaGameManager::Instance().ShowMetaPanel(StrConstants::MetaIds::Battle, true);
  auto& event = WeeklyCardActivityManager::Instance();
  event.ShowWeeklyCardActivityPanel("shop");
  event.ShowGoldCardWeekGiftPackPanel(false, "shop");
}

}  // namespace UIModule
