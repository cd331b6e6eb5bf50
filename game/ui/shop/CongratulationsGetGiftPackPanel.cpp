/*
 * Draws a reward as tiles of cards or artifacts, and for the newcomers' pack also shows two
 * resources that then fly to their counters. Show finds the reward text, splits it at ';' and
 * hands the entries to InstantiateUI, whose answer helps decide whether ShowResources runs. _info
 * has to be set before that, because the tiles read it to decide on the rarity label.
 */
#include "game/ui/shop/CongratulationsGetGiftPackPanel.h"

#include "engine/base/Text.h"
#include "game/core/constants/Keys.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/meta/shop/ShopManager.h"
#include "game/ui/framework/CollectTweenManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/shop/ImgIAPCardItem.h"
#include "game/ui/shop/ShopGoods.h"

PANEL_CLASS(UIModule, CongratulationsGetGiftPackPanel);

namespace UIModule {

using StrConstants::IApId;

engine::Task<> CongratulationsGetGiftPackPanel::Show(PanelArgs args) {
  co_await CongratulationsGetGiftPackPanelComponents::Show(args);
  using Row = const DataModule::GlobalShopInfo*;
  LabelTxtCongratulations()->SetTerm("CongratulationsGet");
  ObjectImgResRoot()->SetActive(false);
  _info = args.Has<Row>(0) ? args.Get<Row>(0) : nullptr;
  if (!_info) {
    // Without a row the first argument is itself the single entry, drawn as a card with no copy
    // taken off.
    InstantiateUI({args.Text(0)}, {}, false);
    co_return;
  }
  const bool isCustom = _info->reward() == "Custom", less = args.Get<bool>(1);
  const std::string reward = isCustom ? GameModule::ShopManager::Instance().RewardPartsCustom() : _info->reward();
  std::vector<std::string> parts;
  for (const auto& part : engine::Split(reward, ';')) parts.emplace_back(part);
  const bool artifacts = _info->priceValue == IApId::ArtifactPack || _info->priceValue == IApId::ArtifactCustomPack;
  const bool oneLess[] = {less && args.Get<bool>(2), less && args.Get<bool>(3), less && args.Get<bool>(4)};
  // InstantiateUI stands first in the condition because it also draws the tiles; behind another
  // test it would be skipped for most packs.
  if (InstantiateUI(parts, oneLess, artifacts) && !isCustom && _info->priceValue == IApId::NewbiewPack) {
    ShowResources(parts);
  }
}

bool CongratulationsGetGiftPackPanel::InstantiateUI(const std::vector<std::string>& parts, const bool (&oneLess)[3],
                                                    bool isArtifact) {
  std::vector<std::pair<std::string, bool>> shown;
  for (std::size_t i = 0; i < parts.size(); ++i) {
    // The first letter alone picks the entries. The flags go by the place in the whole pack: a
    // card standing second takes oneLess[1], even if it becomes the first tile.
    if (parts[i].starts_with(isArtifact ? 'P' : 'C')) shown.emplace_back(parts[i], i < 3 && oneLess[i]);
  }
  UIFramework::FillCells<ImgIAPCardItem>(ObjectRewardRoot(), shown, [&](ImgIAPCardItem& tile, const auto& one) {
    // The order matters: Init writes the number, so it must already know of the copy less, and it
    // hides the rarity label that ShowRareLevel turns on.
    tile.ShowRewardCardNumDecreaseOne(one.second);
    tile.Init(one.first, isArtifact);
    tile.ShowCardName(isArtifact);
    tile.ShowGoldLight();
    if (!_info || _info->priceValue != IApId::NewbiewPack) tile.ShowRareLevel();
  });
  return shown.size() < parts.size();
}

// Second and third of the pack for newcomers.
void CongratulationsGetGiftPackPanel::ShowResources(const std::vector<std::string>& parts) {
  if (parts.size() < 3) return;
  ObjectImgResRoot()->SetActive(true);
  LabelTxtRes1Num()->SetText(ShopGoods(parts[1]).count);
  LabelTxtRes2Num()->SetText(ShopGoods(parts[2]).count);
  LabelTxtRes1Name()->SetTerm("ShopPanel_Gems");
  LabelTxtRes2Name()->SetTerm("ShopPanel_Wood");
  RewardFlyCollectAnimation(parts).Forget();
}

engine::Task<> CongratulationsGetGiftPackPanel::RewardFlyCollectAnimation(std::vector<std::string> parts) {
  auto& flights = ToolModule::CollectTweenManager::Instance();
  // Relies on the three entries that ShowResources has checked for; the entry at 0 does not fly.
  const ShopGoods first(parts[1]), second(parts[2]);
  flights.ShowCollectTween(first.id, ObjectImgRes1()->Position(), ToInt(first.count));
  flights.ShowCollectTween(second.id, ObjectImgRes2()->Position(), ToInt(second.count));
  co_await engine::Seconds(1);
  EventManager::Instance().TriggerEvent(Events::WoodNoUpdateUI, true);
  EventManager::Instance().TriggerEvent(Events::GemNoUpdateUI, true);
}

}  // namespace UIModule
